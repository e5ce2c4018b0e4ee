/*
 * Checks the arithmetic of the summary on handmade bets, the helpers that find a start and sample
 * signals, and whole backtests called through a test world. Counts that follow from the calendar,
 * such as windows, are expected exactly. Results that hang on simulated prices are held to a range
 * or compared with another run. Several worlds start at a midnight, so that the days replayed are
 * whole ones.
 */
import { expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import type { Signal } from "../../bot/signals";
import { startTestWorld } from "../../testing/startTestWorld";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "../../world/time";
import { drawPastSignals } from "./backtestSignals";
import { describeData, findStart } from "./recordedPast";
import { type ReplayedTrade, summarizeTrades } from "./summarizeTrades";

/** Backtests begin at a midnight, so here they replay whole days. */
const midnight = Date.UTC(2026, 2, 4);

/**
 * A win comes to 10 × 20 / 100 - 0.05 = 1.95 dollars, a loss to -10 × 80 / 100 - 0.05 = -8.05. The
 * sums expected below are built from these two.
 */
function bet(hour: number, asset: string, isWon: boolean): ReplayedTrade {
  // Hours may run past 23: hour 25 is 01:00 of the next day.
  const closedAt = midnight + hour * HOUR_MS;
  return { closedAt, asset, contracts: 10, priceCents: 80, feeUsd: 0.05, isWon };
}

// The latest bet is handed over first, so the curve comes out right only if the summary sorts.
test("trades are added up by day, hour and coin, in the order of their closes", () => {
  const summary = summarizeTrades([
    bet(25, "ETH", true),
    bet(1, "BTC", true),
    bet(2, "BTC", false),
    bet(2, "ETH", false),
  ]);
  // Two wins and two losses make 3.9 - 16.1 = -12.2. The curve falls from its peak of 1.95 to
  // -14.15, a drawdown of 16.1. The two bets of hour 2 close together, so four trades make three
  // clusters. Hours 1 and 25 share an hour of the day but not a day.
  expect(summary).toMatchObject({
    n: 4,
    winRate: 0.5,
    totalPnlUsd: -12.2,
    maxDrawdownUsd: 16.1,
    nClusters: 3,
    byAsset: { BTC: { n: 2, wins: 1, pnlUsd: -6.1 }, ETH: { n: 2, wins: 1, pnlUsd: -6.1 } },
    byDay: [
      { day: "2026-03-04", n: 3, wins: 1, pnlUsd: -14.15 },
      { day: "2026-03-05", n: 1, wins: 1, pnlUsd: 1.95 },
    ],
    byHourUtc: [
      { hour: 1, n: 2, pnlUsd: 3.9 },
      { hour: 2, n: 2, pnlUsd: -16.1 },
    ],
  });
  // -1220 cents over 40 contracts.
  expect(summary.netEvCentsPerContract).toBeCloseTo(-30.5, 6);
  expect(summary.equity.map(({ value }) => value)).toEqual([1.95, -6.1, -14.15, -12.2]);
  // No trades must not lead to a division by zero, and a t-statistic needs at least two clusters.
  expect(summarizeTrades([])).toMatchObject({ n: 0, tStat: null, equity: [] });
});

test("the curve ends at the total, also where bets cost parts of a cent", () => {
  // Ten wins of 0.945 come first, then ten losses of 4.055: 9.45 - 40.55 = -31.1. Were each bet
  // rounded to cents before adding, the drawdown would be 40.5 or 40.6.
  const bets = Array.from({ length: 20 }, (_, hour) => bet(hour, "BTC", hour < 10));
  const summary = summarizeTrades(bets.map((trade) => ({ ...trade, contracts: 5, priceCents: 80.1 })));
  expect(summary).toMatchObject({ totalPnlUsd: -31.1, maxDrawdownUsd: 40.55 });
  expect(summary.equity.at(-1)?.value).toBe(-31.1);
});

test("a backtest replays the settings sent over the user's own", async () => {
  const { call } = startTestWorld({
    startAt: midnight,
    config: { crypto15mOrderSize: 20 },
    pastDays: 7,
  });
  // The past of 7 days covers both the usual 3 days and the 6 asked for below.
  const run = (config?: Partial<AppConfig>, sinceDays = 3) => call("c15Backtest", { sinceDays, config });
  const usual = await run();
  expect(usual).toMatchObject({ contracts: 20, interval: "15m", noData: null });
  // Days, times the quarter-hours of a day, times coins: 2304 windows.
  expect(usual.windowsScanned).toBe(3 * 96 * 8);
  expect(usual.caveats[0]).toContain("Simulated");
  expect(usual.n).toBeGreaterThan(100);
  expect(usual.equity.at(-1)?.value).toBeCloseTo(usual.totalPnlUsd, 2);
  expect(Object.keys((await run({ crypto15mAssets: ["BTC"] })).byAsset)).toEqual(["BTC"]);
  expect((await run({ crypto15mEntryThreshold: 0.97 })).n).toBeLessThan(usual.n);
  expect((await run({}, 6)).windowsScanned).toBeGreaterThan(usual.windowsScanned * 1.9);

  const signals = await call("mainBacktest", { sinceDays: 3 });
  expect(signals.n).toBeGreaterThan(50);
  // Signals that are skipped count as scanned but make no trade.
  expect(signals.n).toBeLessThan(signals.windowsScanned);
  expect((await call("mainBacktest", { sinceDays: 3, config: { allowedCategories: [] } })).n).toBe(0);
  const mornings = { tradingHoursEnabled: true, tradingHoursEnd: "11:59" };
  const { n } = await call("mainBacktest", { sinceDays: 3, config: mornings });
  // Hours that end at 11:59 leave about half of the day. With one digit, `toBeCloseTo` accepts a
  // difference below 0.05.
  expect(n / signals.n).toBeCloseTo(0.5, 1);
});

test("following the signals costs spread and fees, so no backtest promises a profit", async () => {
  const cents = [];
  for (const seed of [1, 2, 3]) {
    const { call } = startTestWorld({ seed });
    cents.push((await call("mainBacktest", {})).netEvCentsPerContract);
  }
  // An average over three seeds depends less on the luck of a single world.
  const averageCents = cents.reduce((sum, value) => sum + value, 0) / cents.length;
  expect(averageCents).toBeLessThan(0);
  expect(averageCents).toBeGreaterThan(-3);
});

// The first settings are the world's own, the second the request's. Each row leads to a different
// reason: in the first, 5m is asked for while 15m is recorded; the two in the middle have no past
// at all; the last has a past but no coins.
test.each<[reason: string, world: Partial<AppConfig>, overlay: Partial<AppConfig>, pastDays: number]>([
  ["interval", {}, { crypto15mInterval: "5m" }, 3],
  ["none-yet", {}, {}, 0],
  ["collection-off", { crypto15mRecordSignals: false }, {}, 0],
  ["assets", {}, { crypto15mAssets: [] }, 3],
])("without windows a backtest says why: %s", async (reason, config, overlay, pastDays) => {
  const { call } = startTestWorld({ config, pastDays });
  const result = await call("c15Backtest", { sinceDays: 30, config: overlay });
  // The recorded interval stays "15m" even where the request asks for "5m", because it is read
  // from the world's settings.
  expect(result).toMatchObject({ windowsScanned: 0, n: 0, noData: { reason, recordingInterval: "15m" } });
});

test("a script's backtest runs it over 15-minute windows, and over signals where it follows any", async () => {
  // The crypto engine is set to hourly, so the 96 windows a day expected below show that scripts
  // don't follow its interval. The script limits leave room for a bet on all eight coins at once.
  const { call } = startTestWorld({
    startAt: midnight,
    pastDays: 4,
    config: { crypto15mInterval: "hourly", scriptMaxOpen: 8, scriptMaxEntryCents: 100 },
  });
  const run = async (code: string) => {
    const { script } = await call("scriptSave", { code });
    return call("scriptBacktest", { id: script.id, sinceDays: 3 });
  };
  const decide = (lines: string) => run(`def decide(ctx):\n${lines.replace(/^/gm, "    ")}\n`);
  const order = '{"side": ctx["favorite"]}';

  const late = await run(scriptTemplate);
  expect(late).toMatchObject({ scriptError: null, signalResult: null, windowsScanned: 3 * 96 * 8 });
  expect(late.caveats.join(" ")).toContain("Simulated");
  expect(late.winRate).toBeGreaterThan(0.8);
  expect(late.winRate).toBeLessThan(0.95);

  const always = await run(`
def decide(ctx):
    return ${order}

def on_settle(position, state):
    state["count"] = state.get("count", 0) + 1
    log(state["count"])
`);
  // A bet in every window, but the eight coins of a quarter-hour close together and form one
  // cluster.
  expect([always.n, always.nClusters]).toEqual([always.windowsScanned, 3 * 96]);
  // The count reaches the number of trades only if `on_settle` runs for each of them and the state
  // lasts through the whole replay.
  expect(always.scriptLogs?.at(-1)).toBe(String(always.n));
  expect((await decide(`return ${order} if ctx["hourUtc"] < 6 else None`)).n / always.n).toBeCloseTo(0.25, 1);
  // No window is missed, so each must be shown to the script at least once in its last half
  // minute.
  expect((await decide(`return ${order} if ctx["minsLeft"] <= 0.5 else None`)).n).toBe(always.n);
  expect((await decide('return {"side": ctx["favorite"], "price": 40}')).n).toBe(0);
  expect((await decide('return {"side": "up", "contracts": 4}')).n).toBe(0);

  const careful = await run(`
def decide(ctx, state):
    return ${order} if state.get("losses", 0) < 3 else None

def on_settle(position, state):
    if position["pnlUsd"] < 0:
        state["losses"] = state.get("losses", 0) + 1
`);
  // The number of losses. It can exceed three, since bets that are open when the third loss
  // settles may still lose.
  expect(careful.n * (1 - careful.winRate)).toBeGreaterThanOrEqual(3);
  expect(careful.n).toBeLessThan(100);

  // The script fails when the replayed clock, not the real one, reaches 20:00 UTC. Trades and logs
  // from before that are kept.
  const dying = await decide(
    `import time\nif time.gmtime()[3] == 20: return missing\nlog("alive")\nreturn ${order}`,
  );
  expect(dying).toMatchObject({ scriptError: "line 3: NameError: name 'missing' isn't defined" });
  expect(dying.n).toBeGreaterThan(0);
  expect(dying.scriptLogs?.[0]).toBe("alive");
  expect(await run("def decide(ctx)\n")).toMatchObject({ n: 0, scriptError: 'line 1: ":" is missing' });

  const follower = await run("def decide_signal(signal):\n    return 0.6 <= signal['price'] <= 0.8\n");
  // A script with only `decide_signal` is replayed over no windows; its trades are in
  // `signalResult`.
  expect(follower).toMatchObject({ n: 0, windowsScanned: 0 });
  expect(follower.signalResult?.n).toBeGreaterThan(50);
});

test("a long span of signals is sampled from all kinds alike", async () => {
  const { world } = startTestWorld({ pastDays: 31 });
  const { signals, step } = await drawPastSignals(world, 30);
  const shareOf = (suits: (signal: Signal) => boolean) => signals.filter(suits).length / signals.length;
  // Without this the shares below could come from a full list and would say nothing about
  // sampling.
  expect(step).toBeGreaterThan(1);
  expect(shareOf(({ source }) => source === "whale")).toBeCloseTo(6 / 11, 1);
  expect(shareOf(({ market }) => market.category === "economics")).toBeGreaterThan(0.1);
});

test("a backtest that is run again finds the same past", async () => {
  // From 12:30, 17 minutes later is still the same day, so both runs begin at the same midnight.
  const { call, advance } = startTestWorld({
    startAt: midnight + 12.5 * HOUR_MS,
    config: { sizingMode: "contracts" },
  });
  async function runAll() {
    const crypto = await call("c15Backtest", { sinceDays: 3 });
    const signals = await call("mainBacktest", { sinceDays: 30 });
    const perps = await call("perpsBacktest", { markets: ["BTC-USD", "ZEC-USD"] });
    // Markets that close in the meantime belong to the last day.
    const days = [crypto, signals].map(({ byDay }) => byDay.slice(0, -1));
    return { days, perps: perps.ok && perps.runs };
  }
  const before = await runAll();
  advance(17 * MINUTE_MS);
  expect(await runAll()).toEqual(before);
});

// Days are rounded before they are compared: 29.9 counts as 30 and gets no sentence, 12.3 becomes
// 12, and 1.2 becomes 1 and takes the singular.
test.each<[recordedDays: number, sinceDays: number, sentence: string | undefined]>([
  [30.01, 30, undefined],
  [29.9, 30, undefined],
  [12.3, 30, "Only 12 days are recorded."],
  [1.2, 7, "Only 1 day is recorded."],
  [0, 7, "Less than a day is recorded."],
])("of %d recorded days, a backtest over %d says: %s", (recordedDays, sinceDays, sentence) => {
  const { world } = startTestWorld({ pastDays: 0 });
  const past = { from: world.now() - recordedDays * DAY_MS, to: world.now() };
  // The first caveat is there in every case; the second is undefined when enough days are
  // recorded.
  expect(describeData({ ...world, past }, sinceDays)[1]).toBe(sentence);
});

test("a backtest over more days than are recorded is the one over all of them", () => {
  const { world } = startTestWorld({ pastDays: 30 });
  expect(findStart(world, 60)).toBe(findStart(world, 30));
  // The start is moved up to the next midnight, which is less than a day away.
  expect(findStart(world, 60) - world.past.from).toBeLessThan(DAY_MS);
});
