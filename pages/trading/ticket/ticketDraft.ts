import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderAction, OrderRequest, OrderType } from "#model/engine/terminalOrders";
import { clamp } from "#model/values/clamp";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { isMissing } from "#ui/kit/formatters";
import { quoteSide } from "../market/quoteSide";
import { crossTouch } from "./crossTouch";
import { defaultOrderType } from "./orderOptions";

/** What the user filled in, as typed. */
export interface TicketDraft {
  action: OrderAction;
  /** Null while it follows the market. */
  priceText: string | null;
  sizeText: string;
  orderType: OrderType;
}

export const emptyDraft: TicketDraft = {
  action: "buy",
  priceText: null,
  sizeText: "",
  orderType: defaultOrderType,
};

/** The price at which an order for this side meets another one, else the probability in whole cents. */
export function suggestPrice(market: MarketDetail, side: ContractSide, action: OrderAction): string {
  const { bid, ask, probability } = quoteSide(market, side);
  const touchCents = action === "buy" ? ask : bid;
  if (!isMissing(touchCents)) return String(crossTouch(touchCents, action));
  return isMissing(probability) ? "" : String(clamp(Math.round(probability), 1, 99));
}

/** Null while something is missing. Nothing is corrected: the engine says what it refuses. */
export function draftOrder(
  { action, sizeText, orderType }: TicketDraft,
  priceText: string,
  terms: Pick<OrderRequest, "conditionId" | "side" | "paper">,
): OrderRequest | null {
  const priceCents = readNumberField(priceText);
  const size = readNumberField(sizeText);
  if (priceCents === null || size === null) return null;
  const { conditionId, side, paper } = terms;
  return { conditionId, side, action, priceCents, size, orderType, confirmUsd: 0, paper };
}
