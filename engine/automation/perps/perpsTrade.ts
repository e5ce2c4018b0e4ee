import { roundCents } from "../../money/dollars";

export interface PerpsTrade {
  tradeId: string;
  /** Milliseconds since the epoch */
  at: number;
  symbol: string;
  isBuy: boolean;
  isTaker: boolean;
  price: number;
  /** Dollars, like `feeUsd` and `pnlUsd` */
  notionalUsd: number;
  feeUsd: number;
  /** Realised by the part that closed a position, before the fee */
  pnlUsd: number;
}

export interface PerpsPosition {
  /** Signed: below 0 is short. */
  qty: number;
  entryPrice: number;
}

export const flat: PerpsPosition = { qty: 0, entryPrice: 0 };

/** Below this value in dollars a rest of a position is a rounding error. */
const SMALLEST_POSITION_USD = 0.01;

/** The position after buying (above 0) or selling, and what that realised. */
export function tradePosition(
  { qty, entryPrice }: PerpsPosition,
  tradedQty: number,
  price: number,
): { position: PerpsPosition; pnlUsd: number } {
  const nextQty = qty + tradedQty;
  const isAdding = qty === 0 || Math.sign(qty) === Math.sign(tradedQty);
  if (isAdding) {
    const entry = (qty * entryPrice + tradedQty * price) / nextQty;
    return { position: { qty: nextQty, entryPrice: entry }, pnlUsd: 0 };
  }
  const closedQty = Math.sign(qty) * Math.min(Math.abs(qty), Math.abs(tradedQty));
  const pnlUsd = roundCents(closedQty * (price - entryPrice));
  if (Math.abs(nextQty) * price < SMALLEST_POSITION_USD) return { position: flat, pnlUsd };
  const hasFlipped = Math.sign(nextQty) !== Math.sign(qty);
  return { position: { qty: nextQty, entryPrice: hasFlipped ? price : entryPrice }, pnlUsd };
}
