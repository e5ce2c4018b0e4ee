/*
 * Checks the rules that decide on an entry: the gates that skip a signal, the conditions that
 * block trading, the size and limit of an order, and the reset of the last scan. The tables share
 * one pattern: each row spreads its few changes over a base that passes, so that its result comes
 * from those changes alone. The gates, conditions and sizes are called directly with plain values.
 * The last test runs a whole engine, because the memory of skipped signals lives there.
 */
import { expect, test } from "vitest";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { DAY_MS, MINUTE_MS } from "../world/time";
import { findSkipReason } from "./entryGates";
import { drawSignal, type Signal } from "./signals";
import { planEntry, sizePosition } from "./sizePosition";
import { listTradingConditions, type TradingSituation } from "./tradingConditions";

const { world } = startTestWorld({ pastDays: 0 });
/**
 * A draw may come back empty; failing here stops the file at once and gives the spread below a
 * real signal.
 */
const drawn = drawSignal(world.seed, 4_000_000, world.markets) ?? expect.fail();
/**
 * Passes every gate under the default settings, as the first row of the table shows. It closes a
 * minute after its own time, so a limit in days can't catch it by accident.
 */
const good: Signal = {
  ...drawn,
  source: "whale",
  market: { ...drawn.market, category: "sports", closesAt: drawn.at + MINUTE_MS },
  priceCents: 60,
  edgePts: 8,
  confidence: 68,
};

// The first gate that blocks gives the reason, so a row must pass all the earlier ones. Two rows
// sit on a boundary: an edge of 8 fails "> 8", while a price of 60 meets "<= 60". That second row
// has an edge of 1 and still passes, because custom rules replace the number gates. A field
// without a figure, such as moonPhase, meets no rule.
test.each<[reason: string | null, signal: Partial<Signal>, config: Partial<AppConfig>]>([
  [null, {}, {}],
  ["source switched off", {}, { tradeWhales: false }],
  [null, { source: "momentum" }, { tradeWhales: false }],
  ["category not allowed", {}, { allowedCategories: [] }],
  ["category not allowed for this source", {}, { allowedWhaleCategories: ["crypto"] }],
  [null, {}, { allowedMomentumCategories: ["crypto"] }],
  [
    "resolves too late",
    { market: { ...good.market, closesAt: good.at + 9 * DAY_MS } },
    { maxResolutionDays: 7 },
  ],
  ["edge too small", { edgePts: 4.9 }, {}],
  ["confidence too low", {}, { minConfidenceWhale: 70 }],
  ["entry price too high", { priceCents: 86, confidence: 95 }, {}],
  ["custom rules not met", {}, { useRules: true, rules: [{ field: "edge", op: ">", value: 8 }] }],
  ["custom rules not met", {}, { useRules: true, rules: [] }],
  [null, { edgePts: 1 }, { useRules: true, rules: [{ field: "costCents", op: "<=", value: 60 }] }],
  ["custom rules not met", {}, { useRules: true, rules: [{ field: "moonPhase", op: ">", value: 0 }] }],
])("gate: %s", (reason, signal, config) => {
  expect(findSkipReason({ ...good, ...signal }, { ...defaultConfig, ...config })).toBe(reason);
});

/**
 * Blocks nothing under the default settings with trading on. Several rows set a limit to exactly a
 * number given here, such as 12 opened today or a lifetime loss of $80, to pin down that reaching
 * a limit already blocks.
 */
const situation: TradingSituation = {
  // A Wednesday.
  now: Date.UTC(2026, 2, 4, 3, 30),
  isLive: true,
  hasWallet: true,
  openCount: 3,
  openedToday: 12,
  exposureUsd: 90,
  balanceUsd: 1000,
  cashUsd: 900,
  todayPnlUsd: 5,
  hasLostDay: false,
  lifetimePnlUsd: -80,
  bankrollUsd: 1000,
};
/**
 * The start is later than the end, so the window runs across midnight. An offset of 60 minutes
 * turns 03:30 into 04:30, which is past the end.
 */
const nightHours = { tradingHoursEnabled: true, tradingHoursStart: "22:00", tradingHoursEnd: "04:00" };

test.each<[blocked: string[], config: Partial<AppConfig>, situation: Partial<TradingSituation>]>([
  [[], {}, {}],
  [["engine"], { enableTrading: false }, {}],
  [["wallet"], {}, { hasWallet: false }],
  [[], {}, { hasWallet: false, isLive: false }],
  [["signals"], { tradeWhales: false, tradeMomentum: false }, {}],
  [["signals"], { useRules: true }, {}],
  [["openCap"], { maxOpenPositions: 3 }, {}],
  [["dailyCap"], { maxDailyNewPositions: 12 }, {}],
  [[], { maxDailyNewPositions: 12, unlimitedDailyNewPositions: true }, {}],
  [["dailyStop"], {}, { hasLostDay: true }],
  [[], {}, { hasLostDay: true, isLive: false }],
  [["dailyStop"], { takeProfitOnDay: 5 }, {}],
  [["lifetimeStop"], {}, { lifetimePnlUsd: -500 }],
  [["lifetimeStop"], { lifetimeLossLimitUsd: 80 }, {}],
  [["exposure"], {}, { exposureUsd: 750 }],
  [["exposure"], {}, { cashUsd: 50 }],
  // Half past three on Wednesday still belongs to Tuesday's night.
  [[], { ...nightHours, tradingDays: ["tue"] }, {}],
  [["hours"], { ...nightHours, tradingDays: ["wed"] }, {}],
  [["hours"], { ...nightHours, tradingTimezoneOffsetMin: 60 }, {}],
])("blocked by %j with %j", (blocked, config, changes) => {
  // Trading is switched on before the row's own settings are spread, so a row can still switch it
  // off.
  const rows = listTradingConditions(
    { ...defaultConfig, enableTrading: true, ...config },
    { ...situation, ...changes },
  );
  // Compares the whole list of blocked ids, so a condition that blocks unexpectedly fails the row
  // too.
  expect(rows.filter(({ state }) => state !== "ok").map(({ id }) => id)).toEqual(blocked);
  expect(rows.every(({ state, reason }) => (state === "ok") === (reason === null))).toBe(true);
});

// At 50¢, $20 buys 40 contracts; 6 % is $60, which buys 100 under the $50 cap and 120 under one of
// $80. In the last row $2 would pay for 4 contracts, yet 0 is expected, which the main engine
// reads as too small to order.
test.each<[contracts: number, edgePts: number, config: Partial<AppConfig>]>([
  // 2 % of $1,000 at 50¢, and 6 %, which the $50 cap cuts.
  [40, 5, {}],
  [100, 20, {}],
  [120, 20, { hardMaxPositionUsd: 80 }],
  [5, 5, { sizingMode: "contracts" }],
  [12, 12.5, { sizingMode: "contracts" }],
  [5, 6, { sizingMode: "contracts", sizingBaseEdge: 30, sizingMaxEdge: 20 }],
  [0, 20, { hardMaxPositionUsd: 2 }],
])("%i contracts at an edge of %s with %j", (contracts, edgePts, config) => {
  expect(sizePosition({ ...defaultConfig, ...config }, edgePts, 50, 1000)).toBe(contracts);
});

// The offset is added to the ask: 30 + 2 gives 32, while 30 - 50 would be negative and is raised
// to 1. A market order goes up to 99 whatever the offset, and an unknown style ends at the same
// limit as limit_cross.
test.each<[limitCents: number, config: object]>([
  [32, { orderStyle: "limit_cross", crossSpreadFallbackOffset: 2 }],
  [1, { orderStyle: "limit_cross", crossSpreadFallbackOffset: -50 }],
  [99, { orderStyle: "market", crossSpreadFallbackOffset: -50 }],
  [32, { orderStyle: "iceberg", crossSpreadFallbackOffset: 2 }],
])("an entry at up to %d cents has a size that can be ordered: %o", (limitCents, changes) => {
  const config = { ...defaultConfig, ...changes };
  const entry = planEntry(config, 8, { midCents: 29.5, askCents: 30 }, 1000);
  expect(entry.limitCents).toBe(limitCents);
  expect(entry.contracts).toBeGreaterThan(0);
  // A contract costs at least 1¢, so the cap in cents is the largest count that it can pay for.
  expect(entry.contracts).toBeLessThanOrEqual(config.hardMaxPositionUsd * 100);
});

test.each<[after: string, act: (engine: TestWorld) => void]>([
  ["a change of settings", ({ world }) => world.applyConfig({ ...world.config, minEdgePtsWhale: 5 })],
  ["a deletion", ({ world }) => world.deleteRecords("history")],
])("after %s the last scan tells of no earlier reason", async (_, act) => {
  // Minimum edges of 50 make the number gate turn signals away, which fills the counts that the
  // reset has to clear.
  const config = { enableTrading: true, minEdgePtsWhale: 50, minEdgePtsMomentum: 50 };
  const engine = startTestWorld({ config, pastDays: 0 });
  engine.advance(2 * MINUTE_MS);
  expect((await engine.call("tradingStatus", {})).mainFilterCounts["edge too small"]).toBeGreaterThan(0);
  act(engine);
  // No time passes after the act, so no new signal can blur whether the old decisions are gone.
  expect(await engine.call("tradingStatus", {})).toMatchObject({ mainCandidates: 0 });
});
