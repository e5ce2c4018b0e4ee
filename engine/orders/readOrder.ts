import type { OrderAction, OrderRequest } from "#model/engine/terminalOrders";
import type { ExchangeRequest } from "../money/exchangeOrder";
import type { World } from "../world/world";
import { type ManualAccount, tradingAccount } from "./tradingAccount";

/** A page's order as the exchange takes it: the price on the market's ticks, the size in hundredths. */
export function readOrder(world: World, order: Partial<OrderRequest> | undefined): ExchangeRequest {
  const { conditionId, side, action, priceCents, size, orderType, paper } = order ?? {};
  const request = {
    account: typeof paper === "boolean" ? accountOf(paper) : tradingAccount(world),
    origin: "manual",
    conditionId: String(conditionId ?? ""),
    side: side === "no" ? "no" : "yes",
    action: action === "sell" ? "sell" : "buy",
    orderType: orderType === "GTC" || orderType === "FOK" ? orderType : "FAK",
    size: Math.floor(readNumber(size) * 100 + 1e-6) / 100,
  } as const;
  const market = world.markets.find(request.conditionId);
  const tickCents = market ? world.markets.quote(market, request.side).tickCents : 0.1;
  return { ...request, priceCents: roundToTick(readNumber(priceCents), tickCents, request.action) };
}

/** Anything that is no number counts as 0, which no order may have. */
export function readNumber(value: unknown): number {
  return typeof value === "number" && Number.isFinite(value) ? value : 0;
}

function accountOf(isPaper: boolean): ManualAccount {
  return isPaper ? "paper" : "wallet";
}

/** Never to the trader's disadvantage: down for a buy, up for a sell. */
function roundToTick(priceCents: number, tickCents: number, action: OrderAction): number {
  const ticks = priceCents / tickCents;
  const whole = action === "buy" ? Math.floor(ticks + 1e-6) : Math.ceil(ticks - 1e-6);
  return Math.round(whole * tickCents * 10) / 10;
}
