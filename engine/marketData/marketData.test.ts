/*
 * Checks the terminal's market requests end to end, through the same `call` that takes a request
 * name and its arguments. Most tests share one simulated world and compare replies with each other
 * instead of with fixed figures: a filtered list against the full one, a difference against its
 * two prices. The offline test starts a world of its own, so its setting and its watchlist entry
 * do not reach the others.
 */
import { expect, test } from "vitest";
import type { DiscoverColumn, DiscoverFilters, MarketListing } from "#model/engine/terminalMarkets";
import { startTestWorld } from "../testing/startTestWorld";

const { call } = startTestWorld({ pastDays: 0 });

// Each predicate restates its filter on the finished row. The fallbacks make a missing figure
// fail: a null price gives a distance of 50, and null hours give 9. The null bound in the last
// case must act as no bound.
test.each<[name: string, filters: DiscoverFilters, keeps: (row: MarketListing) => boolean]>([
  ["a category", { categories: ["weather", "tech"] }, ({ category }) => /weather|tech/.test(category ?? "")],
  ["a liquidity", { minLiquidityUsd: 20_000 }, (row) => (row.liquidityUsd ?? 0) >= 20_000],
  [
    "a price and a time",
    { minProbability: 40, maxProbability: 60, maxHoursToClose: 2, minHoursToClose: null },
    (row) => Math.abs((row.probability ?? 0) - 50) <= 10 && (row.hoursToClose ?? 9) <= 2,
  ],
])("discover keeps to %s, and counts what it could not judge", async (_, filters, keeps) => {
  // The unfiltered list is the yardstick. It asks for 500 rows, the most that a request returns,
  // so that the filtered list cannot hold a market missing here.
  const all = await call("terminalDiscover", { column: "volume", limit: 500, filters: {} });
  const found = await call("terminalDiscover", { column: "volume", limit: 500, filters });
  // Without this, a filter that rejects everything could pass with two empty lists.
  expect(found.rows.length).toBeGreaterThan(3);
  // Whole rows are compared, including hours and stamps that depend on the clock, so both requests
  // must see the same moment.
  expect(found.rows).toEqual(all.rows.filter(keeps));
  const unknown = all.rows.filter((row) => row.liquidityUsd === null).length;
  // Liquidity is the one filtered figure that can be null, so the other cases expect no skipped
  // market.
  expect(found.skippedForUnknown).toBe(filters.minLiquidityUsd ? unknown : 0);
  expect(found.excluded).toBe(filters.categories ? all.rows.length - found.rows.length : 0);
});

// Falling columns are negated, so one ascending check serves all three.
test.each<[column: DiscoverColumn, figure: (row: MarketListing) => number]>([
  ["closing", (row) => row.hoursToClose ?? 0],
  ["volume", (row) => -(row.volume24hUsd ?? 0)],
  ["volatility", (row) => -Math.abs(row.priceChange24h ?? row.priceChange1h ?? 0)],
])("the column %s is in order", async (column, figure) => {
  const figures = (await call("terminalDiscover", { column, limit: 40, filters: {} })).rows.map(figure);
  expect(figures).toEqual(figures.toSorted((a, b) => a - b));
  // Equal figures throughout would count as sorted, so the ends must differ.
  expect(figures.at(0)).not.toBe(figures.at(-1));
});

test("search finds words in any order, or one market by its id", async () => {
  // The words are in the reverse order of the titles and have spaces around them.
  const { rows } = await call("terminalSearch", { query: " above bitcoin ", limit: 5 });
  expect(rows.length).toBeGreaterThan(1);
  expect(rows.every(({ title }) => /Bitcoin.*above/.test(title))).toBe(true);
  const { conditionId } = rows[0] ?? expect.fail();
  // Matching against an array also fixes its length, so exactly one row may come back.
  expect((await call("terminalSearch", { query: conditionId, limit: 5 })).rows).toMatchObject([
    { conditionId },
  ]);
});

test("offline, everything goes blank and says why; the watchlist stays", async () => {
  const offline = startTestWorld({ pastDays: 0, config: { terminalOfflineMode: true } });
  const { conditionId, title } = offline.world.markets.listOpen()[0] ?? expect.fail();
  // One object serves all the requests below, each of which reads the fields it needs.
  const asked = { conditionId, side: "yes", interval: "1d", limit: 20 } as const;
  const why = expect.stringMatching(/^Offline mode is on/);

  expect(await offline.call("terminalDiscover", { column: "volume", limit: 9, filters: {} })).toMatchObject({
    rows: [],
    note: why,
  });
  expect(await offline.call("terminalMarket", asked)).toMatchObject({
    market: {
      title,
      probability: null,
      bid: null,
      unknowns: expect.arrayContaining([{ field: "bid", reason: why }]),
    },
  });
  expect(await offline.call("terminalBook", asked)).toMatchObject({ available: false, bids: [], note: why });
  // An empty chart is not called thin here, because the setting and not the market is the reason.
  expect(await offline.call("terminalHistory", asked)).toMatchObject({ points: [], thin: false, note: why });
  expect(await offline.call("terminalTape", asked)).toMatchObject({ trades: [], note: why });
  expect(await offline.call("terminalMicro", asked)).toMatchObject({ points: [], note: why });
  expect(await offline.call("terminalRelated", asked)).toMatchObject({ rows: [], note: why });
  expect(await offline.call("terminalResolution", asked)).toMatchObject({ score: null, scoreNote: why });
  expect(await offline.call("terminalCrossVenue", asked)).toMatchObject({ kalshi: null, note: why });
  const entry = { conditionId, title };
  // Starring has to work offline too, as the entry is written and read back without a provider.
  await offline.call("terminalWatchlist", { action: "add", ...entry });
  expect(await offline.call("terminalWatchlist", { action: "list" })).toEqual({ entries: [entry] });
  // Comes last on purpose: after all the requests above, still none may have been counted for a
  // provider.
  expect(await offline.call("terminalHealth", {})).toMatchObject({ offline: true, providers: [] });
});

test("the second venue has some of the questions, and a difference only where the match is strong", async () => {
  const { rows } = await call("terminalDiscover", { column: "volume", limit: 200, filters: {} });
  const matches = await Promise.all(
    rows.map(({ conditionId }) => call("terminalCrossVenue", { conditionId, interval: "1d" })),
  );
  const found = matches.filter(({ kalshi }) => kalshi !== null);
  // Enough markets must lack a counterpart for the check of the notes to cover both cases.
  expect(matches.length - found.length).toBeGreaterThan(20);
  expect(matches.every(({ kalshi, note }) => (kalshi === null) === (note !== null))).toBe(true);
  for (const { match, spreadCents, polymarket, kalshi, series } of found) {
    const differenceCents = (polymarket?.probability ?? 0) - (kalshi?.probability ?? 0);
    // Compared loosely because decimal cents are not exact in binary: 41.3 - 40 is slightly less
    // than 1.3.
    if (match?.confidence === "strong") expect(spreadCents).toBeCloseTo(differenceCents, 6);
    else expect(spreadCents).toBeNull();
    // The chart has to end on the same pair of prices that the reply shows as present.
    expect(series.at(-1)).toMatchObject({ p: polymarket?.probability, k: kalshi?.probability });
  }
  // Both sides and both confidences must occur, or the loop above would have left a branch
  // untried.
  expect(new Set(found.map(({ kalshi }) => kalshi?.side))).toEqual(new Set(["yes", "no"]));
  expect(new Set(found.map(({ match }) => match?.confidence))).toEqual(new Set(["strong", "possible"]));
});
