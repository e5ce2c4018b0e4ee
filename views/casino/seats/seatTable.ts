/*
 * Pairs each kind of play spot with the game played there and the view that shows it. `openSeat`
 * looks up the spot's kind in a table of openers, and the opener builds the game from the host
 * first and then the view around that game. The `seat` helper makes these openers, so a table row
 * only says how its two halves are built.
 */
import type { Matrix4 } from "three";
import { BarCounter, type Bartender } from "../games/BarCounter";
import { BlackjackGame } from "../games/blackjack/BlackjackGame";
import { type AgentStack, CashierDesk } from "../games/CashierDesk";
import { RouletteGame } from "../games/roulette/RouletteGame";
import type { CasinoContext, TableGameSession } from "../games/session";
import { SlotsGame } from "../games/slots/SlotsGame";
import { SportsbookDesk } from "../games/sportsbook/SportsbookDesk";
import type { PlaySpot, SpotKind } from "../plan/playSpots";
import { BlackjackSeat } from "./BlackjackSeat";
import { RouletteSeat } from "./RouletteSeat";
import { ScreenSeat } from "./ScreenSeat";
import type { SeatView } from "./SeatView";
import { SlotSeat } from "./SlotSeat";
import { SportsbookSeat } from "./SportsbookSeat";
import { barScreen } from "./screens/barScreen";
import { cashierScreen } from "./screens/cashierScreen";

/** What the games need of the casino around them. */
export interface SeatHost extends CasinoContext {
  slotFrame(machine: number): Matrix4;
  agentStacks(): readonly AgentStack[];
  bartenderAt(spot: PlaySpot): Bartender;
}

export interface Seat {
  readonly spot: PlaySpot;
  readonly game: TableGameSession;
  readonly rig: SeatView;
  /** There is small print to read, so the picture must be sharp. */
  readonly isCrisp: boolean;
}

type SeatOpener = (host: SeatHost, spot: PlaySpot) => Seat;

/**
 * Typed as a full record, so a new kind of spot doesn't compile until it has a row here.
 */
const SEATS: Record<SpotKind, SeatOpener> = {
  blackjack: seat({
    game: (host, spot) => new BlackjackGame(host, spot.table),
    rig: (game) => new BlackjackSeat(game),
  }),
  roulette: seat({
    game: (host) => new RouletteGame(host),
    rig: (game) => new RouletteSeat(game),
  }),
  slots: seat({
    game: (host, spot) => new SlotsGame(host, spot.table),
    rig: (game, spot, host) => new SlotSeat(game, host.slotFrame(spot.table)),
  }),
  sportsbook: seat({
    game: (host) => new SportsbookDesk(host),
    rig: (desk, spot) => new SportsbookSeat(desk, spot),
    isCrisp: true,
  }),
  cashier: seat({
    // Passed as a function, so the desk can ask for the stacks as they are at that moment instead
    // of keeping those from when the user sat down.
    game: (host) => new CashierDesk(host, () => host.agentStacks()),
    rig: (desk, spot) => new ScreenSeat(cashierScreen(desk), spot),
    isCrisp: true,
  }),
  bar: seat({
    game: (host, spot) => new BarCounter(host, host.bartenderAt(spot)),
    rig: (bar, spot) => new ScreenSeat(barScreen(bar), spot),
    isCrisp: true,
  }),
};

export function openSeat(host: SeatHost, spot: PlaySpot): Seat {
  return SEATS[spot.kind](host, spot);
}

/**
 * The type parameter ties the two halves of a row together: the view gets exactly the game class
 * its row creates. Outside, only the common `Seat` shape remains, which lets rows with different
 * games share one table.
 */
function seat<Game extends TableGameSession>(row: {
  game: (host: SeatHost, spot: PlaySpot) => Game;
  rig: (game: Game, spot: PlaySpot, host: SeatHost) => SeatView;
  isCrisp?: boolean;
}): SeatOpener {
  return (host, spot) => {
    // Each opening makes a new game. It must exist before the view, which is built on it.
    const game = row.game(host, spot);
    return { spot, game, rig: row.rig(game, spot, host), isCrisp: row.isCrisp ?? false };
  };
}
