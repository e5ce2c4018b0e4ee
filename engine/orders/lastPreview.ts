import type { OrderRequest } from "#model/engine/terminalOrders";
import type { World } from "../world/world";
import { readOrder } from "./readOrder";

/** Remembers the order that was priced last: its user may still confirm what was on offer then. */
export function createLastPreview(world: World) {
  let last = { order: "", at: 0 };
  const nameOrder = (order: Partial<OrderRequest> | undefined) => JSON.stringify(readOrder(world, order));
  return {
    note(order: Partial<OrderRequest> | undefined): void {
      last = { order: nameOrder(order), at: world.now() };
    },
    /** When this very order was priced; now, unless it was the last one. */
    pricedAt(order: Partial<OrderRequest> | undefined): number {
      return nameOrder(order) === last.order ? last.at : world.now();
    },
  };
}
