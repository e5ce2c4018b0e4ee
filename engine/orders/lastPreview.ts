import type { OrderRequest } from "#model/engine/terminalOrders";
import type { World } from "../world/world";
import { readOrder } from "./readOrder";

/** A page may price its ticket and a reprice by turns. */
const KEPT_PREVIEWS = 20;

/** Remembers when orders were priced last: their user may still confirm what was on offer then. */
export function createLastPreview(world: World) {
  let priced: { order: string; at: number }[] = [];
  const nameOrder = (order: Partial<OrderRequest> | undefined) => JSON.stringify(readOrder(world, order));
  return {
    note(order: Partial<OrderRequest> | undefined): void {
      priced = [...priced, { order: nameOrder(order), at: world.now() }].slice(-KEPT_PREVIEWS);
    },
    /** When this very order was priced; now, unless it was lately. */
    pricedAt(order: Partial<OrderRequest> | undefined): number {
      const name = nameOrder(order);
      return priced.findLast((preview) => preview.order === name)?.at ?? world.now();
    },
  };
}
