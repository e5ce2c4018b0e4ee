/*
 * Lets a simulated trading world run under changing settings and checks the figures it reports
 * against books worked out separately. The books start from the wallet's cash and holdings, hear
 * of each later fill, and take in results at every look. Once a phase the reported figures are
 * compared with them, the loss limits are tried out if the account is live, and new settings are
 * drawn. The books have to be opened before time advances, because a fill from before then would
 * be missing from their cash and holdings. A run on the disk ends with a second world that must
 * report the same account from the same folder.
 */
import { mkdtempSync, rmSync, statSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import type { AppConfig } from "#model/config/appConfig";
import type { BotPosition } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { createBetStore } from "../automation/crypto/betStore";
import { createPerpsAccount } from "../automation/perps/perpsAccount";
import { roundCents, sumUsd } from "../money/dollars";
import { sideKey } from "../money/sideKey";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { watchEntries } from "../testing/watchEntries";
import { RandomSource } from "./randomSource";
import { DAY_MS, MINUTE_MS } from "./time";

/**
 * Half a day in memory, or as many days on the disk as `PRACTICE_DAYS` says. Three weeks take about an hour:
 * PRACTICE_DAYS=21 npx vitest run --project unit engine/world/longLife.test.ts
 * Its settings are drawn from a seed; `PRACTICE_SEED` names another one, for another life.
 */
const DAYS = Number(process.env.PRACTICE_DAYS ?? 0.5);
/**
 * It drives the drawn settings alone, since the world is started without it. The test's name
 * carries it, so a failing life can be repeated.
 */
const SEED = Number(process.env.PRACTICE_SEED ?? 1);
/**
 * Half a day from 18:00:30 UTC ends at 06:00:30, so even the short run passes midnight and sees
 * the figures of today start over.
 */
const START = Date.UTC(2026, 2, 4, 18, 0, 30);
/**
 * Twelve looks of five minutes make a phase of one hour, so half a day has 144 looks and 12
 * comparisons.
 */
const LOOK_EVERY_MS = 5 * MINUTE_MS;
/** Each phase has other settings, and every third is spent in Paper. */
const LOOKS_PER_PHASE = 12;

/** As far as the limits go: each stop is tried out by itself. */
const noStops = {
  stopLossOnDay: 0,
  takeProfitOnDay: 0,
  lifetimeLossLimitPct: 0,
  crypto15mDailyLossLimit: 0,
  crypto15mLifetimeLossLimitPct: 0,
  perpsDailyLossLimit: 0,
  copyDailyLossLimit: 0,
  copyLifetimeLossLimitPct: 0,
  scriptDailyLossUsd: 0,
} satisfies Partial<AppConfig>;

/**
 * Holds for the first phase. Later draws are laid over it, so what drawSettings doesn't name, such
 * as the agents and the lifetime limits of 0, stays for the whole life.
 */
const everythingOn: Partial<AppConfig> = {
  accountMode: "live",
  enableTrading: true,
  unlimitedDailyNewPositions: true,
  mcpEnabled: true,
  mcpTradeMode: "live",
  mcpLiveApproval: false,
  mcpAgents: [
    { ...defaultAgent("live"), id: "ada", name: "Ada" },
    { ...defaultAgent("paper"), id: "bob", name: "Bob" },
    { ...defaultAgent("paper"), id: "eve", name: "Eve", enabled: false },
  ],
  perpsEnabled: true,
  crypto15mEnabled: true,
  crypto15mInterval: "5m",
  copyEnabled: true,
  copyWallets: [`0x${"1".repeat(40)}`],
  scriptsLiveEnabled: true,
  ...noStops,
};

/** What somebody might set: loose or tight, and now and then off. */
function drawSettings(random: RandomSource): Partial<AppConfig> {
  const pick = <Value>(...values: Value[]) => random.pick(values);
  const isOn = () => random.chance(0.8);
  // The draws are taken in the order written here. Adding, moving or removing one gives every
  // later setting another value for the same seed.
  return {
    enableTrading: isOn(),
    minEntryPriceCents: pick(1, 15, 30),
    maxEntryPriceCents: pick(50, 60, 85),
    hardMaxPositionUsd: pick(5, 20, 50),
    minCashReserveFraction: pick(0, 0.05, 0.9),
    maxTotalExposureFraction: pick(0.05, 0.1, 0.75),
    orderStyle: pick("limit_cross", "limit_mid", "market"),
    maxOpenPositions: pick(1, 3, 25),
    maxPositionsPerEvent: pick(1, 2),
    maxDailyNewPositions: pick(10, 40),
    unlimitedDailyNewPositions: isOn(),
    stopLossOnDay: pick(0, -20, -50),

    crypto15mEnabled: isOn(),
    crypto15mDirectionMode: pick("favorite", "contrarian", "model"),
    crypto15mPairedMode: pick(true, false),
    crypto15mTimeDelayMin: pick(2, 4),
    crypto15mEntryThreshold: pick(0.6, 0.8, 0.95),
    crypto15mEntryMax: pick(0.85, 0.98),
    crypto15mEntryStyle: pick("taker", "maker"),
    crypto15mMakerEscalate: pick(true, false),
    crypto15mMaxConcurrent: pick(1, 3, 7),
    crypto15mOrderSize: pick(5, 20),
    crypto15mMaxLossPct: pick(0, 0.005),
    crypto15mDailyLossLimit: pick(0, -10, -30),

    copyEnabled: isOn(),
    copyEntryMinCents: pick(0, 30),
    copyEntryMaxCents: pick(60, 95),
    copyMaxConcurrent: pick(1, 5, 50),
    copyDailyLossLimit: pick(0, -10, -30),

    scriptsLiveEnabled: isOn(),
    scriptMaxEntryCents: pick(85, 97),
    scriptMaxContracts: pick(5, 20),
    scriptMaxOpen: pick(1, 2, 5),
    scriptDailyLossUsd: pick(0, 10),

    perpsEnabled: isOn(),
    perpsMaxInventoryUsd: pick(150, 300),
    perpsDailyLossLimit: pick(0, -5, -20),
  };
}

/** A result as it was seen soon after it came about. */
interface Result {
  source: string;
  /**
   * ISO time in UTC, or empty when none is known. Days are matched by its beginning, so an empty
   * one belongs to no day.
   */
  at: string;
  pnlUsd: number;
  /**
   * 1 is a win and 0 a loss. Crypto bets and Perps fills carry null and so count as neither.
   */
  outcome: 0 | 1 | null;
  /** Of the invented past. */
  isPast: boolean;
}

/** Writes down what happens, and reads no list further back than to the last look. */
async function keepOwnBooks({ world, call, events, forgetEvents }: TestWorld) {
  const startedAt = world.nowIso();
  const wallet = world.ledger.account("wallet");
  // Fills are heard only from now on, so the size already held on each side has to be read once.
  const held = new Map(
    wallet.holdings().map(({ conditionId, side, size }) => [sideKey({ conditionId, side }), size]),
  );
  let cashUsd = wallet.cashUsd();
  // Keyed by kind and id, so a position and a bet with the same number stay apart, and a result
  // that is read twice replaces itself instead of counting double.
  const results = new Map<string, Result>();
  const perpsVolumeUsd = new Map<string, number>();
  const today = () => world.nowIso().slice(0, 10);

  world.ledger.onFill((account, fill) => {
    if (account !== "wallet") return;
    const sign = fill.action === "buy" ? 1 : -1;
    // The fee is taken off both ways: a buy of $10 with a fee of $0.10 lowers the cash by 10.10, a
    // sale of the same size raises it by 9.90.
    cashUsd -= sign * fill.amountUsd + fill.feeUsd;
    held.set(sideKey(fill), (held.get(sideKey(fill)) ?? 0) + sign * fill.size);
  });

  // Pays a dollar for each contract on the winning side and nothing for the other. Markets without
  // an outcome stay held.
  function payOut(): void {
    for (const [key, size] of held) {
      // Relies on sideKey joining the market and the side with a bar, in this order.
      const [conditionId = "", side] = key.split("|");
      const market = world.markets.find(conditionId);
      const winner = market && world.markets.outcome(market);
      // Dropped whichever side won. Without this, the next look would pay the same contracts
      // again.
      if (winner) held.delete(key);
      if (winner === side) cashUsd += size;
    }
  }

  function notePositions(positions: readonly BotPosition[]): void {
    for (const {
      id,
      signalSource,
      status,
      resolved,
      resolvedAt,
      pnlUsd,
      outcomeCorrect,
      createdAt,
    } of positions) {
      // Open positions have no result yet, and dry runs moved no money.
      if (!resolved || status === "dry_run") continue;
      const result = {
        source: signalSource,
        at: resolvedAt ?? "",
        pnlUsd: pnlUsd ?? 0,
        outcome: outcomeCorrect,
      };
      // The times are compared as text, which follows their order as long as both are ISO strings
      // of the same form.
      results.set(`position ${id}`, { ...result, isPast: createdAt < startedAt });
    }
  }

  // Settling comes before the events are read, so that updates it sends are noted in this look.
  // The events are forgotten only once they are noted.
  async function look(): Promise<void> {
    payOut();
    world.positions.settleClosed();
    notePositions(events("position:update"));
    forgetEvents();
    // Rows seen before are simply noted again. More than 200 new bets between two looks would not
    // fit into one answer.
    for (const { id, pnlUsd, resolvedAt } of (await call("c15History", { limit: 200 })).rows) {
      const pnl = { pnlUsd: pnlUsd ?? 0, outcome: null, isPast: false };
      results.set(`bet ${id}`, { source: "crypto", at: resolvedAt ?? "", ...pnl });
    }
    for (const { tradeId, ts, pnl, fee, notional } of (await call("perpsStatus", {})).recentFills ?? []) {
      // Turned into the same form as the other times, so that isOfToday can match it.
      const at = new Date(ts as number).toISOString();
      results.set(tradeId, {
        source: "perps",
        at,
        pnlUsd: (pnl ?? 0) - (fee ?? 0),
        outcome: null,
        isPast: false,
      });
      perpsVolumeUsd.set(tradeId, notional ?? 0);
    }
  }

  function list(isWanted: (result: Result) => boolean): Result[] {
    return [...results.values()].filter(isWanted);
  }

  await look();
  // Later looks learn of positions through events, so those resolved before the books began are
  // fetched here once.
  notePositions(await call("positions", { limit: 2000 }));
  return {
    look,
    list,
    // Rounded only when read. The running sum keeps its fractions, so that rounding doesn't add up
    // over thousands of fills.
    cashUsd: () => roundCents(cashUsd),
    heldSize: () => [...held.values()].reduce((sum, size) => sum + size, 0),
    pnlUsd: (isWanted: (result: Result) => boolean) => sumUsd(list(isWanted), ({ pnlUsd }) => pnlUsd),
    isOfToday: ({ at }: Result) => at.startsWith(today()),
    perpsVolumeTodayUsd: () =>
      sumUsd([...perpsVolumeUsd], ([id, usd]) => (results.get(id)?.at.startsWith(today()) ? usd : 0)),
  };
}

type Books = Awaited<ReturnType<typeof keepOwnBooks>>;

const isOf =
  (...sources: string[]) =>
  ({ source }: Result) =>
    sources.includes(source);
/**
 * Wins and losses are counted over positions of every source but these three.
 */
const isOfBot = ({ source }: Result) => !["external", "crypto", "perps"].includes(source);

/** What the pages show, and what it has to be by the own books. */
async function compare({ world, call }: TestWorld, books: Books) {
  const account = await call("account", {});
  const crypto = await call("crypto15mStatus", {});
  const perps = await call("perpsStatus", {});
  const venue = await call("dataUserPnl", { interval: "max" });
  const { runs } = await call("botRuns", { limit: 500 });
  const positions = await call("positions", { limit: 500 });
  const track = await call("terminalPortfolio", {});
  // Comes after the pages were read, so that whatever those calls settled is in the books as well.
  await books.look();

  const { cashUsd, portfolioUsd, alltimeBaselineUsd, unrealizedPnlUsd } = account;
  // Only the cash is from the books; the value of what is held and the baseline come from the
  // account. With 1040 in cash, 60 held and a baseline of 1000, the all-time result is 100, and
  // with 15 of it unrealised, 85 is realised.
  const alltimeUsd = books.cashUsd() + portfolioUsd - (alltimeBaselineUsd ?? 0);
  const realizedUsd = alltimeUsd - unrealizedPnlUsd;
  const count = (outcome: 0 | 1, isWanted = (_: Result) => true) =>
    books.list((result) => isOfBot(result) && result.outcome === outcome && isWanted(result)).length;
  // Bets that are settling are left out, because the books drop contracts as soon as their market
  // has an outcome.
  const held = [
    ...positions.filter(({ resolved, status }) => !resolved && ["partial", "filled"].includes(status)),
    ...crypto.open.filter(({ status, settling }) => status !== "dry_run" && !settling),
  ];
  /** These were counted before the own books began: only what came since is compared. */
  const sinceStart = {
    wins: [account.wins, count(1)],
    losses: [account.losses, count(0)],
    "crypto bets": [crypto.stats.total, books.list(isOf("crypto")).length],
    "crypto result": [crypto.stats.realizedPnlUsd, books.pnlUsd(isOf("crypto"))],
    "result by strategy": [
      sumUsd(crypto.byStrategy ?? [], (row) => row.pnl_usd),
      books.pnlUsd(isOf("crypto")),
    ],
    "Perps result": [world.part(createPerpsAccount).lifetimePnlUsd(), books.pnlUsd(isOf("perps"))],
    "wins by run": [runs.reduce((sum, { tradesWon }) => sum + tradesWon, 0), count(1)],
  } satisfies Record<string, [number, number]>;
  // These have to agree as they stand. The result on Track is compared after the account's fees
  // are taken off.
  const whole = {
    cash: [cashUsd, books.cashUsd()],
    "contracts held": [held.reduce((sum, { filledContracts }) => sum + filledContracts, 0), books.heldSize()],
    "all-time P&L": [account.alltimePnlUsd, alltimeUsd],
    "economic P&L": [venue.ok ? venue.economic_pnl : null, alltimeUsd],
    "realised P&L": [venue.ok ? venue.realized_pnl : null, realizedUsd],
    "realised on Track": [(track.realizedPnlUsd ?? 0) - account.feesUsd, realizedUsd],
    "result by run": [sumUsd(runs, ({ pnlUsd }) => pnlUsd), alltimeUsd],
    "wins today": [account.todayWins, count(1, books.isOfToday)],
    "losses today": [account.todayLosses, count(0, books.isOfToday)],
    "Perps today": [perps.today?.netPnlUsd, books.pnlUsd((r) => r.source === "perps" && books.isOfToday(r))],
    "Perps volume today": [perps.today?.volumeUsd, books.perpsVolumeTodayUsd()],
  } satisfies Record<string, [Maybe<number>, number]>;
  return { sinceStart, whole };
}

/**
 * The result is signed, while `limit` gets the allowed loss as a positive number and gives it the
 * sign its setting takes: negative for the daily ones, positive for the lifetime ones.
 */
type Stop = [
  name: string,
  pnlUsd: number,
  limit: (usd: number) => Partial<AppConfig>,
  isHit: () => Promise<boolean>,
];

/** Each stop holds from its limit on, to the cent. */
async function tryStops(
  { world, call }: TestWorld,
  books: Books,
  lifetime: Record<string, number>,
): Promise<void> {
  const pnlToday = (...sources: string[]) =>
    books.pnlUsd((result) => isOf(...sources)(result) && books.isOfToday(result));
  const isBlocked = async (id: string) =>
    (await call("tradingStatus", {})).main.find((condition) => condition.id === id)?.state === "blocked";
  const isHalted = async (method: "crypto15mStatus" | "perpsStatus") =>
    (await call(method, {})).haltReason !== null;
  const isCopyHalted = async () => (await call("copyStatus", {})).lossLimitHit;
  // The daily stop of Perps counts open results too, so they are added to those of today's fills.
  const openPerpsUsd = world.part(createPerpsAccount).unrealizedUsd();
  // The daily stop for crypto treats open bets as already lost: a result of -4 today with 6 at
  // risk counts as a loss of 10.
  const riskUsd = world.part(createBetStore).exposureUsd();
  // Leaves out the invented past, which can hold positions resolved today but created before the
  // world started.
  const mainToday = books.pnlUsd((r) => isOf("whale", "momentum")(r) && books.isOfToday(r) && !r.isPast);
  const account = await call("account", {});
  const realizedUsd = (account.alltimePnlUsd ?? 0) - account.unrealizedPnlUsd;
  const stops: Stop[] = [
    ["main, day", mainToday, (usd) => ({ stopLossOnDay: -usd }), () => isBlocked("dailyStop")],
    [
      "main, lifetime",
      realizedUsd,
      (usd) => ({ lifetimeLossLimitUsd: usd }),
      () => isBlocked("lifetimeStop"),
    ],
    [
      "crypto, day",
      pnlToday("crypto") - riskUsd,
      (usd) => ({ crypto15mDailyLossLimit: -usd }),
      () => isHalted("crypto15mStatus"),
    ],
    [
      "crypto, lifetime",
      (lifetime.crypto ?? 0) + books.pnlUsd(isOf("crypto")),
      (usd) => ({ crypto15mLifetimeLossLimitUsd: usd }),
      () => isHalted("crypto15mStatus"),
    ],
    [
      "Perps, day",
      pnlToday("perps") + openPerpsUsd,
      (usd) => ({ perpsDailyLossLimit: -usd }),
      () => isHalted("perpsStatus"),
    ],
    ["copies, day", pnlToday("copy"), (usd) => ({ copyDailyLossLimit: -usd }), isCopyHalted],
    [
      "copies, lifetime",
      (lifetime.copy ?? 0) + books.pnlUsd(isOf("copy")),
      (usd) => ({ copyLifetimeLossLimitUsd: usd }),
      isCopyHalted,
    ],
  ];
  const { config } = world;
  // Perps tells of no stop while it is off.
  const base = { ...config, ...noStops, perpsEnabled: true };
  // Tries a limit one cent above the loss and one a cent below it. With a result of -12.34, a
  // limit of 12.35 must not stop anything and one of 12.33 must.
  for (const [name, pnlUsd, limit, isHit] of stops) {
    const lossUsd = Math.max(0, -roundCents(pnlUsd));
    for (const [limitUsd, mustHold] of [
      [roundCents(lossUsd + 0.01), false],
      [roundCents(lossUsd - 0.01), true],
    ] as const) {
      // A limit of 0 means no stop, so without a loss of at least two cents there is no lower
      // limit to try.
      if (limitUsd <= 0) continue;
      // Only one limit is set at a time. The daily and lifetime stops of crypto are read from the
      // same halt reason, so a second limit could hide which one took hold.
      world.applyConfig({ ...base, ...limit(limitUsd) });
      expect([name, limitUsd, await isHit()]).toEqual([name, limitUsd, mustHold]);
    }
  }
  // Puts the phase's settings back. The lifetime limits in dollars aren't drawn anew, so one left
  // here would stay for the rest of the life.
  world.applyConfig(config);
}

/**
 * Up to and including one day, the world stays in memory.
 */
const folder = DAYS > 1 ? mkdtempSync(join(tmpdir(), "long-life-")) : undefined;
afterAll(() => folder && rmSync(folder, { recursive: true }));

/** How large the file of records is, and about how much has been written to it. */
function watchFile() {
  let [size, written] = [0, 0];
  return {
    look() {
      const now = folder ? statSync(join(folder, "data", "practice", "records.jsonl")).size : 0;
      // A smaller file was written anew.
      written += now < size ? now : now - size;
      size = now;
      expect(size).toBeLessThan(10e6);
    },
    written: () => written,
  };
}

// The timeout is nearly 28 hours, enough for a run of several weeks.
test(`in a long life with full lists, every figure and every stop stays right, and no limit is overstepped (seed ${SEED})`, {
  timeout: 1e8,
}, async () => {
  const random = new RandomSource(SEED);
  const engine = startTestWorld({ folder, startAt: START, pastDays: 365, config: everythingOn });
  const { world, advance, call } = engine;
  await call("perpsLink", {});
  // The script is taken out of its dry run and enabled before the books open, so that it trades
  // from the first phase on.
  const { id } = (await call("scriptSave", { code: scriptTemplate })).script;
  await call("scriptSetDryRun", { id, dryRun: false });
  await call("scriptSetEnabled", { id, enabled: true });
  // The same list is checked after every look, so an entry past its limits fails the test within
  // five minutes of world time.
  const overstepped = watchEntries(world);
  const books = await keepOwnBooks(engine);
  const first = (await compare(engine, books)).sinceStart;
  // What was earned before the books began: a lifetime total of 50 with 20 in the books leaves 30.
  // tryStops adds the books' later total to it.
  const lifetime = {
    crypto: world.part(createBetStore).lifetimePnlUsd() - books.pnlUsd(isOf("crypto")),
    copy: world.positions.lifetimePnlUsd("copy") - books.pnlUsd(isOf("copy")),
  };
  const file = watchFile();
  const end = START + DAYS * DAY_MS;
  for (let look = 1; world.now() < end; look += 1) {
    advance(LOOK_EVERY_MS);
    await books.look();
    file.look();
    expect(overstepped).toEqual([]);
    if (look % LOOKS_PER_PHASE !== 0) continue;
    const { sinceStart, whole } = await compare(engine, books);
    const moment = world.nowIso();
    for (const [name, [shown, own]] of Object.entries(sinceStart)) {
      // Both sides are measured from the first comparison: 200 growing to 210 on the page agrees
      // with 4 growing to 14 in the books.
      const [shownFirst, ownFirst] = first[name as keyof typeof first];
      expect([moment, name, roundCents(shown - shownFirst)]).toEqual([
        moment,
        name,
        roundCents(own - ownFirst),
      ]);
    }
    for (const [name, [shown, own]] of Object.entries(whole)) {
      // A missing figure becomes NaN, which equals no amount, so it fails instead of passing as 0.
      expect([moment, name, roundCents(shown ?? Number.NaN)]).toEqual([moment, name, roundCents(own)]);
    }
    if (world.config.accountMode === "live") await tryStops(engine, books, lifetime);
    // Look 12 gives 1 and stays live, look 24 gives 2 and turns to Paper, look 36 gives 0 and is
    // live again.
    const accountMode = (look / LOOKS_PER_PHASE) % 3 === 2 ? "paper" : "live";
    world.applyConfig({ ...world.config, ...drawSettings(random), accountMode });
  }
  expect(file.written() / DAYS).toBeLessThan(1e9);
  if (!folder) return;
  // The second world reads the folder as it starts, so everything has to be on the disk by then.
  world.saved.flush();
  const next = startTestWorld({ folder, startAt: world.now(), config: world.config });
  const { wins, losses, cashUsd, alltimePnlUsd } = await call("account", {});
  expect(await next.call("account", {})).toMatchObject({ wins, losses, cashUsd, alltimePnlUsd });
});
