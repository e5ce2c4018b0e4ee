import type { OrderAction } from "#model/engine/terminalOrders";
import { clamp } from "#model/values/clamp";
import { dropFloatError } from "#model/values/dropFloatError";

/**
 * The next whole price that meets the best one: up for a buy, down for a sell. Rounded the other way, nothing would
 * fill. Below 1¢ and above 99¢ it is the best one itself.
 */
export function crossTouch(touchCents: number, action: OrderAction): number {
  // A touch of 46 may arrive as 46.00000000000001.
  const cents = dropFloatError(touchCents);
  // At 0¢ a sell would have no limit, and a buy at 100¢ none either.
  if (cents < 1 || cents > 99) return clamp(cents, 0.1, 99.9);
  return action === "buy" ? Math.ceil(cents) : Math.floor(cents);
}
