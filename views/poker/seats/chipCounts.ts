import { clamp } from "#model/values/clamp";
import { type ScoreRow, skillOf } from "./scoreBoards";
import { seatCall, type TableSeat } from "./tableSeats";

/** The stack of someone without a record. */
export const DEFAULT_STACK = 18;
export const MIN_STACK = 3;
export const MAX_STACK = 48;

export function personaStack({ right, n }: ScoreRow): number {
  return n > 0 ? Math.round(4 + (right / n) * 40) : DEFAULT_STACK;
}

export function forecasterStack({ forecaster }: TableSeat): number {
  return clamp(Math.round(DEFAULT_STACK + (skillOf(forecaster) ?? 0) * 60), MIN_STACK, MAX_STACK);
}

/** The further its fair value lies from the price, the more a forecaster bets. */
export function forecasterBet(seat: TableSeat | undefined, ticker: string): number {
  const call = seatCall(seat, ticker);
  const gapCents = call && call.mid !== null ? Math.abs(call.fair - call.mid) : 0;
  return 3 + Math.min(7, Math.round(gapCents / 2));
}
