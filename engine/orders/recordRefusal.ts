import { draftOrder, type ExchangeOrder, type ExchangeRequest } from "../money/exchangeOrder";
import type { World } from "../world/world";

/** A refused attempt stays in the log, like every other one. */
export function recordRefusal(
  { exchange, now }: World,
  request: ExchangeRequest,
  reason: string,
): ExchangeOrder {
  const refused = { ...draftOrder(request, now()), status: "rejected", error: reason } as const;
  return exchange.record([refused])[0] as ExchangeOrder;
}
