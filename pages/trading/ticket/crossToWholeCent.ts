import type { OrderAction } from "#model/engine/terminalOrders";
import { dropFloatError } from "#model/values/dropFloatError";

/** A whole price that meets the best one: up for a buy, down for a sell. Rounded the other way, nothing would fill. */
export function crossToWholeCent(touchCents: number, action: OrderAction): number {
  // A touch of 46 may arrive as 46.00000000000001.
  const cents = dropFloatError(touchCents);
  return action === "buy" ? Math.ceil(cents) : Math.floor(cents);
}
