import type { Maybe } from "#model/engine/maybe";
import type { OrderRequest, WorkingOrder } from "#model/engine/terminalOrders";
import { isMissing } from "#ui/kit/formatters";

/** A marketable order for what is left of a resting one; null when there is no price or nothing left. */
export function draftReplacement(order: WorkingOrder): OrderRequest | null {
  const { conditionId, side, action, bestTouchCents } = order;
  const size = order.remainingSize ?? (isMissing(order.size) ? null : subtract(order.size, order.filledSize));
  if (isMissing(bestTouchCents) || size === null || size <= 0) return null;
  const priceCents = crossToWholeCent(bestTouchCents, action === "buy");
  return { conditionId, side, action, priceCents, size, orderType: "FAK", confirmUsd: 0, paper: false };
}

/** Away from the user's favour: rounded the other way the order would miss the touch. */
function crossToWholeCent(touchCents: number, isBuy: boolean): number {
  // A touch of 46 may arrive as 46.00000000000001.
  const cents = dropFloatError(touchCents);
  return isBuy ? Math.ceil(cents) : Math.floor(cents);
}

function subtract(size: number, filledSize: Maybe<number>): number {
  return dropFloatError(size - (filledSize ?? 0));
}

function dropFloatError(value: number): number {
  return Number(value.toFixed(6));
}
