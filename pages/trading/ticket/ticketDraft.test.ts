/*
 * Checks which price a ticket starts with and when a price already in the field is kept or
 * replaced. Each row gives quotes, a side and a partial draft, which run through `readNewestQuote`
 * and then `seedDraft`.
 */
import { expect, it } from "vitest";
import type { MarketDetail } from "#model/engine/terminalMarkets";
import { emptyDraft, readNewestQuote, seedDraft, type TicketDraft } from "./ticketDraft";

/**
 * Half cents show the direction of rounding: a purchase goes up from 37.5 to 38, a sale down from
 * 62.5 to 62. Bid and ask add up to 100, so the other side comes to the same numbers.
 */
const quoted = { bid: 62.5, ask: 37.5, probability: 50 };
const typed = { priceText: "12", seededFor: "buy" } as const;
/**
 * The text equals `priceText`, which marks the price as filled in rather than typed. `source`
 * names market and side.
 */
const filledIn = (source: string) => ({ ...typed, seededPrice: { text: "12", source } });

// `isHeld` keeps a filled-in price only while its source still matches.
it.each<[string, Partial<MarketDetail>, "yes" | "no", Partial<TicketDraft>, string, isHeld?: boolean]>([
  ["starts a purchase at the ask", quoted, "yes", {}, "38"],
  ["starts a purchase of the other side at what is left of the bid", quoted, "no", {}, "38"],
  ["starts a sale at the bid", quoted, "yes", { action: "sell" }, "62"],
  ["starts a sale of the other side at what is left of the ask", quoted, "no", { action: "sell" }, "62"],
  ["reaches an ask between two whole cents", { ask: 3.2 }, "yes", {}, "4"],
  ["falls back on the probability", { probability: 60 }, "no", {}, "40"],
  ["never starts below 1", { probability: 0.4 }, "yes", {}, "1"],
  ["never starts above 99", { probability: 99.7 }, "yes", {}, "99"],
  ["stays empty without any quote", {}, "yes", {}, ""],
  ["keeps a typed price", quoted, "no", typed, "12"],
  ["follows the market", quoted, "no", filledIn("0x1 no"), "38"],
  ["stands still while it is held", quoted, "no", filledIn("0x1 no"), "12", true],
  ["replaces one that was filled in for the other side", quoted, "no", filledIn("0x1 yes"), "38", true],
  ["replaces one that was filled in for another market", quoted, "no", filledIn("0x2 no"), "38", true],
  ["replaces it when the user turns to selling", quoted, "yes", { ...typed, action: "sell" }, "62"],
  ["replaces one that was typed before there were quotes", quoted, "yes", { priceText: "12" }, "38"],
])("the price %s", (_, quotes, side, draft, priceText, isHeld) => {
  // Quotes a row leaves out stay null.
  const market = { conditionId: "0x1", bid: null, ask: null, probability: null, ...quotes } as MarketDetail;
  const quote = readNewestQuote(market, side, null);
  expect(seedDraft({ ...emptyDraft, ...draft }, `0x1 ${side}`, quote, isHeld).priceText).toBe(priceText);
});
