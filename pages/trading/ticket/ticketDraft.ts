import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderAction, OrderPreview, OrderRequest, OrderType } from "#model/engine/terminalOrders";
import { clamp } from "#model/values/clamp";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { isMissing } from "#ui/kit/formatters";
import { complement, type SideQuote } from "../market/quoteSide";
import { crossToWholeCent } from "./crossToWholeCent";
import { defaultOrderType } from "./orderOptions";

/** What the user filled in, as typed. */
export interface TicketDraft {
  action: OrderAction;
  priceText: string;
  sizeText: string;
  orderType: OrderType;
  /** The action that the price was last filled in for. */
  seededFor: OrderAction | null;
  /** The price that the ticket filled in by itself; `source` names its market and side. */
  seededPrice: { text: string; source: string } | null;
}

export type SidePrices = Pick<SideQuote, "bid" | "ask" | "probability">;

export const emptyDraft: TicketDraft = {
  action: "buy",
  priceText: "",
  sizeText: "",
  orderType: defaultOrderType,
  seededFor: null,
  seededPrice: null,
};

/**
 * Fills an empty price in, and replaces it when the user switches between buy and sell. A price that nobody
 * touched follows the market unless it is held, and it never follows the user to another market or side, where it
 * would mean something else.
 */
export function seedDraft(
  draft: TicketDraft,
  source: string,
  quote: SidePrices,
  isHeld = false,
): TicketDraft {
  const isUntouched = draft.seededPrice?.text === draft.priceText;
  const isOutdated = isUntouched && (!isHeld || draft.seededPrice?.source !== source);
  if (draft.priceText !== "" && draft.seededFor === draft.action && !isOutdated) return draft;
  const priceCents = findStartingPrice(quote, draft.action);
  if (priceCents === null) return draft;
  const text = String(clamp(priceCents, 1, 99));
  const seeded = { ...draft, priceText: text, seededFor: draft.action, seededPrice: { text, source } };
  // A new but equal draft would make the ticket seed again, endlessly.
  return JSON.stringify(seeded) === JSON.stringify(draft) ? draft : seeded;
}

/** The draft after its order was sent, unless the user has typed another size since. */
export function clearSize(draft: TicketDraft, sentSize: number): TicketDraft {
  return readNumberField(draft.sizeText) === sentSize ? { ...draft, sizeText: "" } : draft;
}

/** Null while something is missing. Nothing is corrected: the engine says what it refuses. */
export function draftOrder(
  { action, priceText, sizeText, orderType }: TicketDraft,
  conditionId: string,
  side: ContractSide,
  paper: boolean,
): OrderRequest | null {
  const priceCents = readNumberField(priceText);
  const size = readNumberField(sizeText);
  if (priceCents === null || size === null) return null;
  return { conditionId, side, action, priceCents, size, orderType, confirmUsd: 0, paper };
}

/**
 * A side's prices. Those of a preview are newer than the market's: each change there leads to another preview. The last
 * one may still be of the market that was open before.
 */
export function readNewestQuote(
  market: MarketDetail,
  side: ContractSide,
  preview: OrderPreview | null,
): SidePrices {
  const { conditionId, bid, ask, probability } = market;
  const quote =
    side === "yes"
      ? { bid, ask, probability }
      : { bid: complement(ask), ask: complement(bid), probability: complement(probability) };
  if (preview?.conditionId !== conditionId || preview.side !== side) return quote;
  return { ...quote, bid: preview.bestBidCents ?? quote.bid, ask: preview.bestAskCents ?? quote.ask };
}

/** The whole price at which an order for this side meets another one, else the probability. */
function findStartingPrice({ bid, ask, probability }: SidePrices, action: OrderAction): number | null {
  const touchCents = action === "buy" ? ask : bid;
  if (!isMissing(touchCents)) return crossToWholeCent(touchCents, action);
  return isMissing(probability) ? null : Math.round(probability);
}
