/*
 * Checks the perps market maker on two levels. The first tests call the pure functions for quotes,
 * scores, sizes and positions with numbers that can be worked out by hand. The others start a test
 * world, drive it through the same calls that a client makes, and move its clock by hand, so hours
 * of trading pass without waiting. Settings are changed in the middle of a test where a state
 * depends on what was traded before, which makes the order of steps matter there.
 */
import { expect, test } from "vitest";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import { startTestWorld, type TestWorld } from "../../testing/startTestWorld";
import { DAY_MS, MINUTE_MS } from "../../world/time";
import { createPerpsAccount } from "./perpsAccount";
import { flat, tradePosition } from "./perpsTrade";
import { planQuotes, scoreQuotes, sizeQuoteUsd } from "./quotePlan";

const live: Partial<AppConfig> = { accountMode: "live", perpsEnabled: true };

/**
 * Starts without a past, so that the fills a test sees are its own. The link has to succeed here,
 * as an unlinked engine doesn't trade.
 */
async function startQuoting(config: Partial<AppConfig> = {}): Promise<TestWorld> {
  const engine = startTestWorld({ pastDays: 0, config: { ...live, ...config } });
  expect(await engine.call("perpsLink", {})).toMatchObject({ ok: true });
  return engine;
}

// At a mid of 10,000 one basis point is 1, so the default quotes stand 3 bps away and the ladder
// adds a level at 3 + 5 = 8. A distance of 0 still stops at half the spread of 2. Being long by
// 150 moves both prices down by 2 and by 300 down by 4; a short of 400 moves them up by 4 as well,
// so the lean stops growing at the inventory limit.
test.each<[what: string, config: Partial<AppConfig>, positionUsd: number, prices: number[]]>([
  ["one quote a side", {}, 0, [9997, 10003]],
  ["a ladder", { perpsLevels: 2, perpsLevelStepBps: 5 }, 0, [9992, 9997, 10003, 10008]],
  ["joining the best price", { perpsQuoteBps: 0 }, 0, [9999, 10001]],
  ["leaning against a long position", {}, 150, [9995, 10001]],
  ["only selling at full inventory", {}, 300, [9999]],
  ["only buying when fully short", {}, -400, [10001]],
])("quotes: %s", (_, config, positionUsd, prices) => {
  const quotes = planQuotes({ ...defaultConfig, ...config }, { mid: 10_000, spreadBps: 2 }, positionUsd);
  // The comparing function is needed, because a plain sort compares numbers as text and would put
  // 10003 before 9997.
  expect(quotes.map(({ price }) => Math.round(price)).sort((a, b) => a - b)).toEqual(prices);
});

// $100 at the default distance counts fully and at 8 bps a quarter, so the ladder with both scores
// 100 + 25. At 30 bps nothing counts, and the largest size shows the ceiling.
test.each<[config: Partial<AppConfig>, score: number]>([
  [{}, 100],
  [{ perpsQuoteBps: 8 }, 25],
  [{ perpsLevels: 2, perpsLevelStepBps: 5 }, 125],
  [{ perpsQuoteBps: 30 }, 0],
  [{ perpsSizeUsd: 250_000 }, 100_000],
])("reward score of %j is %i", (config, score) => {
  expect(scoreQuotes({ ...defaultConfig, ...config })).toBe(score);
});

// The default limit is $300 on either side and a quote is $100. Holding 240 leaves room to buy 60;
// holding 295 leaves 5, which is too little for a quote, so the size becomes 0. Selling is
// measured from the other end: at -280 only 20 are left.
test.each([
  [true, 0, 100],
  [true, 240, 60],
  [true, 295, 0],
  [false, 295, 100],
  [false, -280, 20],
])("a quote fills the inventory and no more: buying is %s with $%i held", (isBuy, positionUsd, sizeUsd) => {
  expect(sizeQuoteUsd(defaultConfig, isBuy, positionUsd)).toBe(sizeUsd);
});

test("positions are averaged, closed and turned", () => {
  const bought = tradePosition(tradePosition(flat, 1, 100).position, 1, 110);
  expect(bought).toEqual({ position: { qty: 2, entryPrice: 105 }, pnlUsd: 0 });
  const reduced = tradePosition(bought.position, -1, 115);
  expect(reduced).toEqual({ position: { qty: 1, entryPrice: 105 }, pnlUsd: 10 });
  expect(tradePosition(reduced.position, -1, 100)).toEqual({ position: flat, pnlUsd: -5 });
  // Selling 3 while holding 1 closes that one at a loss of 5 and opens a short of 2. The new entry
  // is the price of this trade and not an average with the old 105.
  expect(tradePosition(reduced.position, -3, 100)).toEqual({
    position: { qty: -2, entryPrice: 100 },
    pnlUsd: -5,
  });
});

test("every state of a market comes up, and only a quoting one has orders on the book", async () => {
  const engine = await startQuoting({
    perpsSelectMode: "manual",
    perpsMarkets: ["btc-usd", "ZEC-USD", "NOPE"],
  });
  const { world, call, advance } = engine;
  const seen = new Set<string>();
  // Each look also checks that orders rest on the book exactly when the state is quoting, while
  // the desired quotes stay listed in the other states too.
  const look = async () => {
    const status = await call("perpsStatus", {});
    for (const { state, resting, desired } of status.markets ?? []) {
      seen.add(state);
      expect(resting.length > 0).toBe(state === "quoting");
      expect(desired.length).toBeGreaterThan(0);
    }
    return status;
  };
  const use = (changes: Partial<AppConfig>) => world.applyConfig({ ...world.config, ...changes });
  // States come up as the clock runs, so the loop ends as soon as four were seen and gives up
  // after 2500 x 5 s, about three and a half hours.
  for (let round = 0; round < 2500 && seen.size < 4; round += 1) {
    advance(5000);
    await look();
  }
  expect(seen).toEqual(new Set(["quoting", "pulled", "blocked", "error"]));

  use({ perpsMarkets: [] });
  const unticked = await call("perpsStatus", {});
  expect(unticked).toMatchObject({ trading: false, idleReason: "no market is selected" });
  expect(unticked.markets?.every(({ resting }) => resting.length === 0)).toBe(true);
  // A limit of $5 leaves less room than the smallest quote needs, so the market may not be in the
  // quoting state.
  use({ perpsMarkets: ["GOLD-USD"], perpsMaxInventoryUsd: 5 });
  const { markets: full } = await call("perpsStatus", {});
  expect(full?.filter(({ state }) => state === "quoting")).toEqual([]);
  // Puts the markets and the room back, as the next step needs fresh fills.
  use({ perpsMarkets: ["btc-usd", "ZEC-USD"], perpsMaxInventoryUsd: defaultConfig.perpsMaxInventoryUsd });

  // With so low a threshold, five slightly bad fills are enough to stop a market.
  use({ perpsMarkoutKillBps: 0.01, perpsMarkoutMinFills: 5 });
  for (let round = 0; round < 200 && !seen.has("killed"); round += 1) {
    advance(30_000);
    await look();
  }
  // A target of $1 is already passed by the volume of the loops above, so this step has to come
  // after them.
  use({ perpsDailyVolumeTargetUsd: 1 });
  expect(await look()).toMatchObject({ trading: false, haltReason: "today's volume target is reached" });
  use({ accountMode: "paper" });
  expect(await look()).toMatchObject({ trading: false, feed: { connected: false } });
  use({ perpsEnabled: false });
  await look();
  // Four states from the first loop and the killed one leave three for the reached target, paper
  // mode and the engine switched off. The count also fails if no market was ever killed.
  expect(seen.size).toBe(8);
});

test("fills add up to the account; flattening leaves no position, and unlinking no quote", async () => {
  // Both limits are set to 0 so that neither halts the quoting during the hour.
  const { world, call, advance } = await startQuoting({ perpsDailyLossLimit: 0, perpsMarkoutKillBps: 0 });
  const startUsd = (await call("perpsStatus", {})).account?.equityUsd ?? 0;
  advance(60 * MINUTE_MS);
  const status = await call("perpsStatus", {});
  const fills = status.recentFills ?? [];
  expect(fills.length).toBeGreaterThan(10);
  const account = world.part(createPerpsAccount);
  // The profit of a trade doesn't include its fee, so the fee is taken off here.
  const realizedUsd = account.trades().reduce((sum, { pnlUsd, feeUsd }) => sum + pnlUsd - feeUsd, 0);
  expect(status.today?.netPnlUsd).toBeCloseTo(realizedUsd, 2);
  // Equity also holds the open position's gain. It must agree within 5 cents, the realized sum
  // above within half a cent.
  expect(status.account?.equityUsd).toBeCloseTo(startUsd + realizedUsd + account.unrealizedUsd(), 1);

  expect(await call("perpsFlatten", {})).toMatchObject({
    ok: true,
    message: expect.stringContaining("Closed"),
  });
  const closed = await call("perpsStatus", {});
  expect(closed.account).toMatchObject({ positionValueUsd: 0 });
  // The newest fill comes first. Flattening takes from the book, and such a fill gets no markout.
  expect(closed.recentFills?.[0]).toMatchObject({ taker: true, markoutBps: null });
  await call("perpsCancelAll", {});
  expect((await call("perpsStatus", {})).markets?.every(({ resting }) => resting.length === 0)).toBe(true);
  advance(5000);
  // Cancelling lasts only until the engine quotes again, five seconds later at most; unlinking is
  // what ends it.
  expect((await call("perpsStatus", {})).markets?.some(({ resting }) => resting.length > 0)).toBe(true);
  await call("perpsUnlink", {});
  expect(await call("perpsStatus", {})).toMatchObject({
    trading: false,
    account: null,
    link: { linked: false },
  });
});

test("a full reset forgets the record, not what the exchange holds", async () => {
  const { call, advance } = await startQuoting({ perpsDailyLossLimit: 0, perpsMarkoutKillBps: 0 });
  advance(60 * MINUTE_MS);
  const { account } = await call("perpsStatus", {});
  // Makes sure that something is held, or the comparison below would prove little. No time passes
  // between the two readings, so the whole account can be compared.
  expect(account?.positionValueUsd).toBeGreaterThan(0);
  await call("factoryReset", {});
  expect((await call("perpsStatus", {})).account).toEqual(account);
});

test.each<[leverage: number, where: string, config: Partial<AppConfig>]>([
  [2, "of the settings", { perpsLeverage: 2 }],
  [
    5,
    "that the market allows",
    { perpsLeverage: 40, perpsSelectMode: "manual", perpsMarkets: ["BRIGHTWATER-USD"] },
  ],
])("no more is held than the account carries at the leverage of %i %s", async (leverage, _, config) => {
  // Size and inventory are set far beyond what the account carries, which leaves the leverage as
  // the limit that binds. In the second case the market's 5 wins over the 40 of the settings.
  const { call, advance } = await startQuoting({
    ...config,
    perpsSizeUsd: 5000,
    perpsMaxInventoryUsd: 100_000,
    perpsDailyLossLimit: 0,
    perpsMarkoutKillBps: 0,
  });
  const held: number[] = [];
  for (let round = 0; round < 12; round += 1) {
    advance(10 * MINUTE_MS);
    const { account } = await call("perpsStatus", {});
    held.push((account?.positionValueUsd ?? 0) / (account?.equityUsd ?? 0));
  }
  // The lower bound shows that the limit was really approached. The upper one allows 5 %, since
  // price moves change the ratio after a fill: for a leverage of 2 the highest ratio lies between
  // 1 and 2.1.
  expect(Math.max(...held)).toBeGreaterThan(leverage / 2);
  expect(Math.max(...held)).toBeLessThan(leverage * 1.05);
});

test("the trading key is renewed while the engine runs with a wallet, and ends without", async () => {
  const { world, call, advance } = await startQuoting();
  // Writes the end of the key straight into the saved section, which spares the test from
  // advancing through days.
  const letKeyEndIn = (minutes: number) =>
    world.saved.section("perps", { keyEndsAt: 0 }).save({ keyEndsAt: world.now() + minutes * MINUTE_MS });
  const readLink = async () => (await call("perpsStatus", {})).link;
  letKeyEndIn(30);
  advance(11 * MINUTE_MS);
  expect(await readLink()).toMatchObject({ linked: true, renewError: null });
  expect(world.part(createPerpsAccount).keyLeftMs()).toBeGreaterThan(6 * DAY_MS);

  await call("clearCredentials", {});
  // Without a wallet the error shows at once. With 14 minutes left the key is still linked but
  // nothing rests on the book, and after 21 minutes in all it has expired and can't be linked
  // again.
  letKeyEndIn(20);
  expect(await readLink()).toMatchObject({
    linked: true,
    walletPresent: false,
    renewError: expect.any(String),
  });
  advance(6 * MINUTE_MS);
  expect((await call("perpsStatus", {})).markets?.flatMap(({ resting }) => resting)).toEqual([]);
  advance(15 * MINUTE_MS);
  expect(await readLink()).toMatchObject({ linked: false, expired: true });
  expect(await call("perpsLink", {})).toMatchObject({ ok: false });
});

test("the board lists every market, some not read yet; the engine picks the best for its settings", async () => {
  const { world, call } = startTestWorld({
    config: { perpsCategories: ["crypto", "equity"], perpsMarketCount: 6 },
  });
  const board = await call("perpsBoard", {});
  expect(board.markets.length).toBeGreaterThan(20);
  expect(board.markets.some(({ midPrice }) => midPrice === null)).toBe(true);
  expect(board.markets.filter(({ closeOnly }) => closeOnly)).toHaveLength(1);
  expect(board.volumeCoverage).toBeLessThan(1);

  const picked = async () => {
    const markets = (await call("perpsStatus", {})).markets ?? [];
    const symbols = markets.filter(({ selected }) => selected).map(({ symbol }) => symbol);
    return board.markets.filter(({ symbol }) => symbols.includes(symbol));
  };
  const isBestBy = async (key: "estRewardUsd" | "avgDailyVolUsd") => {
    const chosen = await picked();
    // Comparing rows by identity works because picked filters the same board that was read once
    // above.
    const others = board.markets.filter((m) => !chosen.includes(m) && !m.closeOnly && m.category !== "index");
    const rest = others.filter((m) => m.category !== "commodity").map((market) => market[key] ?? 0);
    // The length has to be checked too: the minimum of an empty list is Infinity, which would
    // pass. Ties are allowed.
    return chosen.length === 6 && Math.min(...chosen.map((market) => market[key] ?? 0)) >= Math.max(...rest);
  };
  expect(await isBestBy("estRewardUsd")).toBe(true);
  world.applyConfig({ ...world.config, perpsSelectMode: "volume" });
  expect(await isBestBy("avgDailyVolUsd")).toBe(true);
});

test("a backtest runs each setting once over the same trades, and says that it is simulated", async () => {
  const { call } = startTestWorld({ pastDays: 0 });
  // These are 48 combinations, more than the 36 that are run, and the skew of 10 stands twice to
  // show that equal settings still get different names.
  const grid = { perpsQuoteBps: [1, 3, 5, 8], perpsSizeUsd: [100, 250, 500], perpsSkewBps: [2, 5, 10, 10] };
  const swept = await call("perpsBacktest", { days: 1, markets: ["BTC-USD", "LUMEN-USD"], grid });
  if (!swept.ok) throw new Error(swept.message);
  expect(new Set(swept.runs.map(({ name }) => name)).size).toBe(36);
  expect(swept.assumptions[0]).toContain("Simulated");
  const curves = swept.runs.flatMap(({ markets }) =>
    markets.map(({ equity }) => equity.map(([, usd]) => usd)),
  );
  // At least one curve must go clearly below and above zero, so the invented trades don't push
  // every result one way.
  expect(curves.some((curve) => Math.min(...curve) < -0.5 && Math.max(...curve) > 0.5)).toBe(true);
  for (const { totals, markets } of swept.runs) {
    const sumUsd = markets.reduce((sum, { netPerDayUsd }) => sum + netPerDayUsd, 0);
    expect(totals.netPerDayUsd).toBeCloseTo(sumUsd, 1);
  }

  const compared = await call("perpsBacktest", {
    variants: [{ name: "Wide", config: { perpsQuoteBps: 30 } }],
  });
  if (!compared.ok) throw new Error(compared.message);
  const [current, wide] = compared.runs;
  expect(current).toMatchObject({ name: "Current settings", config: {} });
  // Both runs meet the same trades, so the missing fills are due to the wider distance alone.
  expect(wide?.totals.fills).toBeLessThan((current?.totals.fills ?? 0) / 4);
  expect(await call("perpsBacktest", { markets: ["NOPE"] })).toMatchObject({ ok: false });
});
