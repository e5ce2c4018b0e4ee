/*
 * Holds the one save object that is changed in place and stored, and moves sportsbook data in both
 * directions. Snapshots replace the board; the open tickets name the markets to look up, and the
 * results that come back settle those tickets, credit chips and write to the log. Storage is
 * written once per batch of results, and only if a ticket changed.
 */
import type { Tone } from "../kit/hud/tones";
import type { ViewSnapshot } from "../kit/liveView";
import { defaultRng } from "../kit/random";
import { Shoe } from "./games/blackjack/Shoe";
import { creditChips, loadCasinoSave, persistCasinoSave } from "./games/casinoSave";
import { LOADING_BOARD, nextBoard } from "./games/sportsbook/board";
import {
  isOpenTicket,
  type MarketResult,
  type SportsbookTicket,
  settleSportsbookTicket,
} from "./games/sportsbook/tickets";
import { formatChips } from "./hud/chipTexts";
import { BLACKJACK_TABLES } from "./plan/furniture";

const MAX_MARKETS_READ = 10;

/** What outlasts a sitting: the save, the tables' shoes and the sportsbook's board. */
export class PlayState {
  readonly save = loadCasinoSave();
  board = LOADING_BOARD;
  /**
   * The last read taken in, compared by identity. It starts undefined, so a first read of null
   * still gets through.
   */
  #feed: ViewSnapshot["sportsbook"];
  readonly #shoes = BLACKJACK_TABLES.map(() => new Shoe(defaultRng));
  readonly #log: (text: string, tone: Tone) => void;

  constructor(log: (text: string, tone: Tone) => void) {
    this.#log = log;
  }

  readonly persist = (): void => persistCasinoSave(this.save);

  readonly shoe = (table: number): Shoe => this.#shoes[table] as Shoe;

  ingest({ sportsbook, isPractice }: Pick<ViewSnapshot, "sportsbook" | "isPractice">): void {
    // Every snapshot carries the last read again, and a new board repaints all the screens.
    if (sportsbook === undefined || (sportsbook === this.#feed && isPractice === this.board.isPractice))
      return;
    this.#feed = sportsbook;
    this.board = { ...nextBoard(this.board, sportsbook), isPractice };
  }

  marketsWanted(): string[] {
    // Repeats are dropped before the cut to ten, so several tickets on one market use one place.
    // Markets past the tenth get their turn once earlier tickets settle.
    const ids = this.save.tickets.filter(isOpenTicket).map(({ conditionId }) => conditionId);
    return [...new Set(ids)].slice(0, MAX_MARKETS_READ);
  }

  marketsRead(markets: readonly MarketResult[]): void {
    const { tickets } = this.save;
    let hasChanged = false;
    for (const [index, ticket] of tickets.entries()) {
      const market = markets.find(({ conditionId }) => conditionId === ticket.conditionId);
      const settled = settleSportsbookTicket(ticket, market);
      // An unchanged ticket comes back as the same object, which is what keeps a repeated result
      // from paying twice.
      if (settled === ticket) continue;
      tickets[index] = settled;
      creditChips(this, settled.paid);
      this.#log(settlementText(settled), settled.status === "won" ? "win" : "neutral");
      hasChanged = true;
    }
    if (hasChanged) this.persist();
  }
}

function settlementText({ status, label, paid }: SportsbookTicket): string {
  const line = `🎫 ticket ${status}: ${label}`;
  if (status === "won") return `${line} · +${formatChips(paid)} chips`;
  return status === "void" ? `${line} · stake back` : line;
}
