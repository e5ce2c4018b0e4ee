/*
 * Runs scoreForecasts on small made-up forecasts: long even series for the verdicts, one mixed
 * list whose figures can be worked out by hand, and an empty list.
 */
import { expect, test } from "vitest";
import type { ForecastRecord } from "#model/engine/ai";
import type { Complete } from "#model/engine/maybe";
import { scoreForecasts } from "./scoreForecasts";

/**
 * The market number sets both the id and the conditionId, so two calls with the same number give
 * two forecasts of one market.
 */
function forecast(market: number, changes: Partial<Complete<ForecastRecord>>): Complete<ForecastRecord> {
  return {
    id: market,
    createdAt: new Date(Date.UTC(2026, 0, 1, 0, market)).toISOString(),
    conditionId: `0x${market}`,
    title: null,
    agentId: "default",
    client: "Cursor",
    model: null,
    fairValueCents: 60,
    marketMidCents: 50,
    outcome: 1,
    ...changes,
  };
}

/** As many resolved markets as a verdict needs, all alike but for the outcome. */
const series = (fairs: [ifYes: number, ifNo: number], count = 30) =>
  Array.from({ length: count }, (_, market) =>
    forecast(market, { fairValueCents: fairs[market % 2] ?? 50, outcome: market % 2 === 0 ? 1 : 0 }),
  );

// Fair values of 70 and 30 err by 0.09 each time against 0.25 for a price of 50, so every
// difference is -0.16. With 60 throughout, the differences alternate between -0.09 and 0.11; their
// mean of 0.01 is well within two standard errors.
test.each([
  ["agent-better", "always nearer to what happened", series([70, 30])],
  ["market-better", "always further away", series([30, 70])],
  ["indistinguishable", "as often right as wrong", series([60, 60])],
  ["too-few", "one market short", series([70, 30], 29)],
])("%s when the agent is %s", (verdict, _, forecasts) => {
  const { overall, byAgent } = scoreForecasts(forecasts, 5);
  expect([overall.verdict, byAgent[0]?.verdict]).toEqual([verdict, verdict]);
});

test("a market counts once, and only where it had a price against that price", () => {
  const board = scoreForecasts(
    [
      forecast(1, { fairValueCents: 60 }),
      forecast(1, { fairValueCents: 80 }),
      forecast(2, { fairValueCents: 20, outcome: 0, marketMidCents: null, agentId: "scout" }),
      forecast(3, { outcome: null, client: "Codex" }),
    ],
    2,
  );
  expect(board).toMatchObject({ totalForecasts: 4, scoredMarkets: 2, pending: 1 });
  expect(board.overall.brierAgentPaired).toBeCloseTo((0.4 ** 2 + 0.2 ** 2) / 2, 9);
  // Market 1 brings the mean of 0.16 and 0.04, which is 0.1. Market 2 had no price, so its 0.04
  // counts here but not in the paired figure.
  expect(board.overall.brierAgent).toBeCloseTo((0.1 + 0.2 ** 2) / 2, 9);
  expect(board.overall).toMatchObject({ nPaired: 1, brierMarket: 0.25, diffSe: null });
  expect(board.overall.skill).toBeCloseTo(0.6, 9);
  expect(board.byAgent).toMatchObject([
    { agentId: "default", n: 1, total: 3, pending: 1, clients: ["Codex", "Cursor"] },
    { agentId: "scout", n: 1, nPaired: 0, brierMarket: null, skill: null },
  ]);
  // Buckets count forecasts, not markets, so market 1 shows up in two of them.
  expect(board.buckets.map(({ lo, n, hitRate }) => [lo, n, hitRate])).toEqual([
    [0.2, 1, 0],
    [0.6, 1, 1],
    [0.8, 1, 1],
  ]);
  // The unresolved forecast is listed too, and the order is that of the input turned round.
  expect(board.recent.map(({ conditionId }) => conditionId)).toEqual(["0x3", "0x2"]);
});

test("nothing forecast yet", () => {
  const { overall, byAgent, buckets } = scoreForecasts([], 40);
  expect(overall).toMatchObject({ verdict: "too-few", nPaired: 0, brierAgent: null, skill: null });
  expect([byAgent, buckets]).toEqual([[], []]);
});
