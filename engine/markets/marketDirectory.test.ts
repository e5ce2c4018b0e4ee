/*
 * Tests the market directory as a whole: supply, lookup by id, fairness of prices, races and coin
 * windows. Seed and clock are fixed, so each run sees the same markets. The bounds are therefore
 * checked against one particular world, and a change to the questions or the draws can shift the
 * counts.
 */
import { expect, test } from "vitest";
import { agentCategories } from "#model/agents/agentRecord";
import { RandomSource } from "../world/randomSource";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "../world/time";
import { practiceCoins } from "./coinPrices";
import { createMarketDirectory } from "./marketDirectory";

/**
 * Months count from 0, so this is 20 May.
 */
const NOW = Date.UTC(2026, 4, 20, 9, 41, 7);
const markets = createMarketDirectory(11, () => NOW);

test("at any moment there is enough to look at and to trade", () => {
  for (const at of [NOW, NOW + 3.3 * HOUR_MS, NOW + 400 * DAY_MS]) {
    const open = markets.listOpen(at);
    const sports = open.filter((market) => {
      const { bidCents, askCents } = markets.quote(market, "yes", at);
      // Leaves out markets that are nearly decided.
      return market.topic === "sports" && bidCents >= 3 && askCents <= 97;
    });
    expect(open.length).toBeGreaterThan(250);
    expect(new Set(open.map(({ category }) => category)).size).toBe(agentCategories.length);
    expect(new Set(open.map(({ conditionId }) => conditionId)).size).toBe(open.length);
    // `find` returns the first open market with a given ticker, so a repeated ticker would hide
    // the others.
    expect(new Set(open.map(({ ticker }) => ticker)).size).toBe(open.length);
    expect(sports.length).toBeGreaterThanOrEqual(35);
    expect(new Set(sports.map(({ eventSlug }) => eventSlug)).size).toBeGreaterThanOrEqual(18);
    const soon = open.filter(({ closesAt }) => closesAt - at < 3 * MINUTE_MS);
    expect(new Set(soon.map(({ category }) => category)).size).toBeGreaterThan(4);
  }
});

test("a market can be found by its id long after it closed, in a world that never listed it", () => {
  const longAgo = markets.listOpen(NOW - 200 * DAY_MS);
  // This directory has its own empty cache, so `find` must rebuild each market from its id alone.
  const elsewhere = createMarketDirectory(11, () => NOW);
  for (const market of longAgo.filter((_, index) => index % 17 === 0)) {
    // Each draw makes a new `chanceAt` function, which would never compare equal.
    const { chanceAt: _, ...facts } = market;
    expect(elsewhere.find(market.conditionId)).toMatchObject(facts);
    expect(["yes", "no"]).toContain(elsewhere.outcome(market));
  }
  const [market] = longAgo;
  // The last digit belongs to the masked round. Changing it points to another round, whose hash no
  // longer fits the id's first word.
  const otherDigit = market?.conditionId.endsWith("0") ? "1" : "0";
  expect(elsewhere.find(`${market?.conditionId.slice(0, -1)}${otherDigit}`)).toBeNull();
  expect(createMarketDirectory(12, () => NOW).find(market?.conditionId ?? "")).toBeNull();
});

test("prices are fair: markets quoted near a price end that way as often as it says", () => {
  const random = new RandomSource(5);
  const tallies = { low: { n: 0, wins: 0, cents: 0 }, high: { n: 0, wins: 0, cents: 0 } };
  for (let day = 0; day < 250; day += 1) {
    const at = NOW - day * DAY_MS - 13 * MINUTE_MS;
    for (const market of markets.pickEvent(random, at, at + MINUTE_MS, at + 600 * MINUTE_MS)) {
      const { midCents } = markets.quote(market, "yes", at);
      // Two tallies, because the legs of a race balance by themselves in one: their prices sum to
      // about 100 and one wins.
      const tally = midCents < 50 ? tallies.low : tallies.high;
      tally.n += 1;
      tally.cents += midCents;
      if (markets.outcome(market, market.closesAt) === "yes") tally.wins += 1;
    }
  }
  for (const { n, wins, cents } of Object.values(tallies)) {
    expect(n).toBeGreaterThan(60);
    // With an average quote of 30¢, between 18% and 42% of the markets must win.
    expect(Math.abs(wins / n - cents / n / 100)).toBeLessThan(0.12);
  }
});

test("exactly one leg of a race wins, and its prices add up on the way", () => {
  const legs = markets.listEvent(markets.listOpen().find(({ negRisk }) => negRisk) ?? expect.fail());
  const [first] = legs;
  const closesAt = first?.closesAt ?? 0;
  const sumAt = (at: number) => legs.reduce((sum, leg) => sum + leg.chanceAt(at), 0);
  // The last millisecond still uses the weighted shares; the close itself switches to a plain 1
  // and 0.
  for (const at of [first?.opensAt ?? 0, NOW, closesAt - 1, closesAt]) expect(sumAt(at)).toBeCloseTo(1, 9);
  expect(legs.filter((leg) => markets.outcome(leg, closesAt) === "yes")).toHaveLength(1);
});

test("an up-or-down window is decided by the coin's price", () => {
  for (const coin of practiceCoins) {
    // Twenty minutes back, a 15-minute window has closed at least five minutes ago, so `outcome`
    // cannot be null.
    const window = markets.cryptoWindow(coin, "15m", NOW - 20 * MINUTE_MS);
    // An unchanged price counts as up.
    const rose = markets.coinPriceUsd(coin, window.closesAt) >= markets.coinPriceUsd(coin, window.opensAt);
    expect(window.closesAt % (15 * MINUTE_MS)).toBe(0);
    expect(markets.outcome(window)).toBe(rose ? "yes" : "no");
  }
});
