import type { BookLevel } from "../../model/engine/terminalMarkets";
import type { OrderAction } from "../../model/engine/terminalOrders";

export interface OrderMatch {
  filledSize: number;
  avgCents: number | null;
  /** The last price that is touched. */
  worstCents: number | null;
}

/** Walks the levels that an order would take, best first, up to its limit. */
export function matchOrder(
  levels: readonly BookLevel[],
  order: { action: OrderAction; priceCents: number; size: number },
): OrderMatch {
  let filledSize = 0;
  let paidCents = 0;
  let worstCents: number | null = null;
  for (const level of levels) {
    const isWithinLimit =
      order.action === "buy" ? level.priceCents <= order.priceCents : level.priceCents >= order.priceCents;
    const size = Math.min(level.size, order.size - filledSize);
    if (!isWithinLimit || size <= 0) break;
    filledSize += size;
    paidCents += size * level.priceCents;
    worstCents = level.priceCents;
  }
  return { filledSize, avgCents: filledSize > 0 ? paidCents / filledSize : null, worstCents };
}
