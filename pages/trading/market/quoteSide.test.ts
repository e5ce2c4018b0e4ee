/*
 * Checks that quoteSide passes YES figures through and derives the NO figures from them.
 */
import { expect, it } from "vitest";
import type { MarketDetail, SourceStamp } from "#model/engine/terminalMarkets";
import { quoteSide } from "./quoteSide";

const stamp = (ageSec: number): SourceStamp => ({ source: "clob", ageSec, observedAt: "" });
const market = {
  probability: 61.25,
  bid: 64.15,
  ask: null,
  outcomes: ["Up", "Down"],
  sources: { bid: stamp(1), ask: stamp(2) },
} as MarketDetail;

it("quotes NO as the complement of YES", () => {
  expect(quoteSide(market, "yes")).toMatchObject({
    outcome: "Up",
    probability: 61.25,
    bid: 64.15,
    ask: null,
  });
  // The NO ask is 100 − 64.15 = 35.85, rounded to 35.9. The NO bid is null because the YES ask is,
  // and the stamps change places with the prices.
  expect(quoteSide(market, "no")).toEqual({
    outcome: "Down",
    probability: 38.8,
    bid: null,
    ask: 35.9,
    bidStamp: stamp(2),
    askStamp: stamp(1),
  });
  expect(quoteSide({ ...market, outcomes: undefined }, "no").outcome).toBe("NO");
});
