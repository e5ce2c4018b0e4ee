import type { Rng } from "../../kit/random";
import type { PlayingCard } from "./blackjack/cards";
import type { Shoe } from "./blackjack/Shoe";
import { type CasinoSave, creditChips, recordRound } from "./casinoSave";
import type { SportsbookBoard } from "./sportsbook/board";

/** A game from sitting down to standing up. Nothing of it lasts but what it wrote into the save. */
export interface TableGameSession {
  /** The line under the seat view. */
  hint(): string;
  /** Takes a physical key's code; true when the game has a use for it. */
  key(code: string): boolean;
  /** Takes the id of what was picked in the seat view. */
  click(id: string): void;
  /** +1 for a turn upwards. */
  wheel?(step: number): void;
  update(dt: number): void;
  /** Called once, on standing up. A stake in a round that hasn't settled is forfeited. */
  close?(): void;
}

/** A session's only way to the hall, the sound and the feed. */
export interface CasinoContext {
  readonly save: CasinoSave;
  readonly rng: Rng;
  persist(): void;
  shoe(table: number): Shoe;
  /** Shows exactly these cards on the felt; null lies face down. */
  bjCards(
    table: number,
    dealer: readonly (PlayingCard | null)[],
    hands: readonly (readonly PlayingCard[])[],
  ): void;
  dealerDeals(table: number): void;
  spinWheel(number: number, seconds: number): void;
  wheelBusy(): boolean;
  /** Lets the agents at the wheel bet on the same spin. */
  wheelJoin(number: number, seconds: number): void;
  spinSlot(machine: number, stops: readonly number[], seconds: number): void;
  slotWin(machine: number): void;
  board(): SportsbookBoard;
  brag(text: string): void;
}

export interface GameMessage {
  readonly text: string;
  readonly color: string;
  /** Seconds. */
  age: number;
}

export const MESSAGE_COLORS = {
  refusal: "#FCA5A5",
  win: "#4ADE80",
  loss: "#F87171",
  push: "#E5E7EB",
  ticket: "#C4B5FD",
} as const;

/** A net win of this many chips goes into the feed. */
export const BRAG_FROM_CHIPS = 500;

export function gameMessage(text: string, color: string): GameMessage {
  return { text, color, age: 0 };
}

export function notEnoughChips(): GameMessage {
  return gameMessage("Not enough chips", MESSAGE_COLORS.refusal);
}

export function netColor(net: number): string {
  if (net === 0) return MESSAGE_COLORS.push;
  return net > 0 ? MESSAGE_COLORS.win : MESSAGE_COLORS.loss;
}

/** Pays, books and stores a settled round. Returns its net result. */
export function payRound(context: CasinoContext, staked: number, returned: number): number {
  creditChips(context, returned);
  recordRound(context.save, staked, returned);
  context.persist();
  return returned - staked;
}
