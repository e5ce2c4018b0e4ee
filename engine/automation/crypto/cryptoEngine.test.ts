/*
 * Runs the whole engine in a simulated world whose clock moves only when a test advances it, and
 * checks what comes out through the same calls that report its status. Most tests start from one
 * eager configuration, wait until a bet reaches some state, change a setting or trade by hand, and
 * then compare the bet store with the exchange's orders and the wallet's ledger. The order
 * matters: a setting changed before the awaited state is reached would test something else.
 */
import { expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import type { CryptoPositionRecord } from "#model/engine/crypto";
import type { Complete } from "#model/engine/maybe";
import { startTestWorld, type TestWorld } from "../../testing/startTestWorld";
import { MINUTE_MS } from "../../world/time";
import { createBetStore } from "./betStore";
import { type CryptoBet, isHeld, isWaiting } from "./cryptoBet";

/** Bets often: on any favorite of 70 cents in the last half of the 5-minute windows. */
const busy: Partial<AppConfig> = {
  accountMode: "live",
  crypto15mEnabled: true,
  crypto15mInterval: "5m",
  crypto15mTimeDelayMin: 3,
  crypto15mEntryThreshold: 0.7,
  crypto15mDailyLossLimit: 0,
};

/** Bids until a minute before the close, then takes what is offered. */
const resting: Partial<AppConfig> = { crypto15mEntryStyle: "maker", crypto15mMakerCancelMin: 1 };

/**
 * The given settings are spread last, so they win over the eager ones. No past days are generated,
 * so the totals hold just what the test itself brings about.
 */
function startBetting(config: Partial<AppConfig> = {}): TestWorld {
  return startTestWorld({ pastDays: 0, config: { ...busy, ...config } });
}

/**
 * Keeps all other settings as they are at this moment, including those that an earlier call
 * changed.
 */
function setConfig({ world }: TestWorld, changes: Partial<AppConfig>): void {
  world.applyConfig({ ...world.config, ...changes });
}

/**
 * A bet without a result yet has null here and counts as 0.
 */
const sumPnl = (rows: { pnlUsd: number | null }[]) =>
  rows.reduce((sum, { pnlUsd }) => sum + (pnlUsd ?? 0), 0);

// Compares four accounts of the same run: the bets, the history, the statistics and the wallet's
// ledger. A fill that one of them misses or counts twice makes the sums differ.
test("bets pay what their windows decide, and the wallet has won and lost the same", async () => {
  const engine = startBetting();
  const { world, call, advance, logs } = engine;
  const seen = new Set<string>();
  // 160 rounds of 15 seconds are 40 minutes, or eight windows of 5 minutes. The step must stay
  // below the 25 seconds that a settlement takes, or the "settling" state could fall between two
  // looks.
  for (let round = 0; round < 160; round += 1) {
    advance(15_000);
    for (const bet of (await call("crypto15mStatus", {})).open)
      seen.add(bet.settling ? "settling" : bet.status);
  }
  expect(seen).toEqual(new Set(["submitted", "filled", "settling"]));
  setConfig(engine, { crypto15mEnabled: false });
  // Six minutes reach beyond the close of a 5-minute window and its 25 seconds of settling, so no
  // bet is open when the sums are compared.
  advance(6 * MINUTE_MS);

  const status = await call("crypto15mStatus", {});
  const { rows } = await call("c15History", { limit: 1000 });
  expect(rows.length).toBeGreaterThan(30);
  // Without an exit reason a bet was held until its window closed. Bets that a rule sold earlier
  // are left out, since their result comes from the sale price and not from the outcome.
  const held = world
    .part(createBetStore)
    .listSettled()
    .filter(({ exitReason }) => exitReason === null);
  for (const bet of held) {
    const market = world.markets.find(bet.conditionId);
    const isWon = market && world.markets.outcome(market) === (bet.side === "up" ? "yes" : "no");
    expect(bet.outcomeCorrect).toBe(isWon ? 1 : 0);
    // A winning contract pays one dollar and a losing one nothing. 10 contracts bought for $8.00
    // with a fee of $0.10 bring 10 - 8 - 0.10 = $1.90 when they win and -$8.10 when they lose.
    expect(bet.pnlUsd).toBeCloseTo((isWon ? bet.filledContracts : 0) - bet.costUsd - bet.feeUsd, 2);
  }
  // Some bets must have ended by an exit rule, or the run would not have covered that path.
  expect(held.length).toBeLessThan(rows.length);
  expect(logs.filter(({ msg }) => /^Bet on .* filled: \d+ (UP|DOWN) at/.test(msg))).toHaveLength(rows.length);
  expect(status.stats).toMatchObject({ openCount: 0, total: rows.length });
  expect(status.stats.realizedPnlUsd).toBeCloseTo(sumPnl(rows), 2);
  expect(status.byStrategy?.reduce((sum, { pnl_usd }) => sum + pnl_usd, 0)).toBeCloseTo(sumPnl(rows), 2);
  // One digit allows a difference of just under 5 cents, because the bets round their amounts to
  // cents one by one and the roundings can add up over many rows.
  expect(world.ledger.account("wallet").totals().realizedUsd).toBeCloseTo(sumPnl(rows), 1);
  expect(world.part(createBetStore).todayPnlUsd()).toBeCloseTo(sumPnl(rows), 2);
});

// Only one bet can be open, so the wallet's realized result is that of this bet alone and the two
// can be compared directly.
test("bets that the user sells by hand are over, and what is bought later is the user's own", async () => {
  const engine = startBetting({ crypto15mOrderSize: 10, crypto15mMaxConcurrent: 1 });
  const { world, call, advanceUntil } = engine;
  const findHeld = () => world.part(createBetStore).listOpen().find(isHeld);
  await advanceUntil(() => findHeld() !== undefined);
  const { id, conditionId, side: direction } = findHeld() ?? expect.fail("a held bet");
  // Switched off before the sale, so that the engine doesn't fill the freed place with a bet of
  // its own.
  setConfig(engine, { crypto15mEnabled: false });
  const side = direction === "up" ? "yes" : "no";
  const order = { account: "wallet", origin: "manual", conditionId, side, orderType: "FAK" } as const;
  // A limit of 1 cent accepts practically any bid, so the sale goes through at once at whatever
  // the book pays.
  world.exchange.place({ ...order, action: "sell", priceCents: 1, size: 10 });
  const sold = (await call("crypto15mStatus", {})).recent.find((bet) => bet.id === id);
  // No exit rule ended this bet, so it carries no reason, although it is over before its window
  // closed.
  expect(sold).toMatchObject({ resolved: true, exitReason: null });
  expect(sold?.pnlUsd).toBeCloseTo(world.ledger.account("wallet").totals().realizedUsd, 2);

  // The same side of the same market is bought again. The 7 contracts must appear as an external
  // position and must not revive the bet that has ended.
  world.exchange.place({ ...order, action: "buy", priceCents: 99, size: 7 });
  expect(world.positions.listOpen()).toMatchObject([{ signalSource: "external", filledContracts: 7 }]);
});

// Contracts in a resting sell order are promised already. Of 20 held with 5 on offer, the exit may
// sell 15; asking for all 20 would ask for more than is free.
test("an exit sells what it can while a resting order offers the other contracts", async () => {
  const engine = startBetting({ crypto15mOrderSize: 20 });
  const { world, advanceUntil, advance } = engine;
  const store = world.part(createBetStore);
  await advanceUntil(() => store.listOpen().some(isHeld));
  const { id, conditionId, side: betSide } = store.listOpen().find(isHeld) as CryptoBet;
  const side = betSide === "up" ? "yes" : "no";
  const offer = { account: "wallet", origin: "manual", conditionId, side, action: "sell" } as const;
  // At 99.9 cents the offer is meant to stay in the book while the exit runs, which keeps its 5
  // contracts tied up.
  world.exchange.place({ ...offer, priceCents: 99.9, size: 5, orderType: "GTC" });
  // A target of 0.01 is 1 cent, which makes almost any bid a reason to take profit. Exits must go
  // on working while the engine is switched off, as that only stops new bets.
  setConfig(engine, { crypto15mEnabled: false, crypto15mTakeProfit: 0.01 });
  advance(3000);
  expect(store.listOpen().find((bet) => bet.id === id)).toMatchObject({ filledContracts: 5 });
  // The count alone would not show an exit that first asked for too much and was turned down, so
  // no order may carry an error either.
  expect(world.exchange.orders("wallet").filter(({ error }) => error)).toEqual([]);
});

// Goes from Paper to Live and back, because each change must end the bets that belong to the mode
// being left.
test("in Paper the engine only practises; a change of the account ends what waits", async () => {
  const engine = startBetting({
    accountMode: "paper",
    crypto15mEntryStyle: "maker",
    crypto15mMakerCancelMin: 0,
  });
  const { world, call, advance, advanceUntil } = engine;
  const waitForOpen = (isWanted: (bet: Complete<CryptoPositionRecord>) => boolean) =>
    advanceUntil(async () => (await call("crypto15mStatus", {})).open.some(isWanted));
  await waitForOpen(({ filledContracts }) => filledContracts > 0);
  // The practice bet shows as open, but adds nothing to the total and leaves the wallet's ledger
  // without a fill.
  expect(await call("crypto15mStatus", {})).toMatchObject({
    trading: false,
    stats: { total: 0, openCount: 1 },
  });
  expect(world.ledger.account("wallet").fills()).toEqual([]);

  setConfig(engine, { accountMode: "live" });
  // Asks anew at each call, since the reasons are compared once after each change of the account.
  const reasons = async () => (await call("crypto15mStatus", {})).recent.map(({ exitReason }) => exitReason);
  expect(await reasons()).toContain("paper_removed");
  // Simulated bets are reported as "dry_run" until they are canceled, so "submitted" can only be a
  // bet with money.
  await waitForOpen(({ status }) => status === "submitted");
  // Gives the order the time to reach the exchange, so that there is something resting to be
  // pulled.
  advance(3000);
  expect(world.exchange.working("wallet").length).toBeGreaterThan(0);
  setConfig(engine, { accountMode: "paper" });
  expect(await reasons()).toContain("paper_pulled");
  expect(world.exchange.working("wallet")).toEqual([]);
});

// Each row is a change that rules out the waiting bet, made either while its order is on the way
// or while it rests. The bet must end at once, and must not come back when the time to cross the
// spread arrives.
test.each<[change: Partial<AppConfig>, where: string, config: Partial<AppConfig>]>([
  [{ crypto15mEnabled: false }, "on their way", {}],
  [{ crypto15mEnabled: false }, "resting, to be crossed later", resting],
  [{ crypto15mAssets: [] }, "on their way", {}],
  [{ crypto15mAssets: [] }, "resting, to be crossed later", resting],
  [{ crypto15mInterval: "4h" }, "resting, to be crossed later", resting],
  [{ crypto15mEntryMax: 0.02 }, "resting, to be crossed later", resting],
  [{ crypto15mHoursStartUtc: 3, crypto15mHoursEndUtc: 4 }, "resting, to be crossed later", resting],
])("after %j the engine sends none of the bets that were %s", async (change, _, config) => {
  const engine = startBetting(config);
  const { world, advance, advanceUntil } = engine;
  const store = world.part(createBetStore);
  // Rows with the maker style wait until the exchange has given the order an id, which proves that
  // it rests. The other rows take the first waiting bet, with or without an order.
  const isWanted = (bet: CryptoBet) =>
    isWaiting(bet) && (bet.orderId !== null || !config.crypto15mEntryStyle);
  await advanceUntil(() => store.listOpen().some(isWanted));
  setConfig(engine, change);
  // Only purchases are compared, as bets that are already held may still be sold by an exit.
  const orders = world.exchange.orders("wallet").filter(({ action }) => action === "buy");
  expect(world.exchange.working("wallet")).toEqual([]);
  // Covers the rest of the 5-minute window, including its last minute, when a resting bid would
  // otherwise be turned into one that takes the offer.
  advance(6 * MINUTE_MS);
  expect(store.listOpen().filter(isWaiting)).toEqual([]);
  expect(world.exchange.orders("wallet").filter(({ action }) => action === "buy")).toEqual(orders);
});

// A bid on the long shot can wait while the price climbs. Once its side passes the middle it is no
// longer the bet that was decided on, so it is dropped with a reason of its own.
test("a long shot whose price has risen until it is the favorite is no longer bought", async () => {
  const { world, advanceUntil } = startBetting({
    crypto15mDirectionMode: "contrarian",
    crypto15mEntryStyle: "maker",
    crypto15mExitThreshold: 0,
  });
  const listBets = () => world.part(createBetStore).list();
  await advanceUntil(
    () => listBets().filter((bet) => bet.exitReason === "favorite_flipped").length > 3,
    15_000,
  );
  // A long shot costs less than 50 cents. Bets that bought nothing have no average and count as 0,
  // which can't raise the maximum.
  expect(Math.max(...listBets().map((bet) => bet.avgEntryCents ?? 0))).toBeLessThan(50);
});

// With the entire balance staked, contracts counted by the bare price would leave nothing for the
// costs on top, and the exchange would reject the order for lack of cash.
test("bets of the whole balance leave room for the markup and the fee", async () => {
  const { world, advanceUntil } = startBetting({
    crypto15mSizingMode: "balance_pct",
    crypto15mBalancePct: 1,
  });
  await advanceUntil(() => world.exchange.orders("wallet").some(({ status }) => status === "filled"));
  expect(world.exchange.orders("wallet").filter(({ status }) => status === "rejected")).toEqual([]);
});

// Nothing here answers the event by changing the setting, so the engine has to hold itself back
// while its switch still says on.
test("the total take-profit switches the engine off once, until it is switched on again", async () => {
  const engine = startBetting({ crypto15mTakeProfitTotal: 3, crypto15mOrderSize: 20 });
  const { call, advance, advanceUntil, events } = engine;
  await advanceUntil(() => events("crypto15m:autoOff").length > 0, MINUTE_MS);
  expect(events("crypto15m:autoOff")[0]).toMatchObject({ target: 3 });
  expect(events("crypto15m:autoOff")[0]?.gained).toBeGreaterThanOrEqual(3);
  // Lets the bets that are already held come to their end first, so that the total can stand still
  // afterwards.
  advance(6 * MINUTE_MS);
  const { total } = (await call("crypto15mStatus", {})).stats;
  advance(20 * MINUTE_MS);
  expect((await call("crypto15mStatus", {})).stats.total).toBe(total);
  expect(events("crypto15m:autoOff")).toHaveLength(1);

  // Going through off is needed: the engine forgets the reached target only when it sees a
  // configuration in which it is disabled.
  setConfig(engine, { crypto15mEnabled: false });
  setConfig(engine, { crypto15mEnabled: true });
  advance(20 * MINUTE_MS);
  expect((await call("crypto15mStatus", {})).stats.total).toBeGreaterThan(total);
});

// Deleting the records lifts the lifetime result from below -$15 to zero. Measured from the old
// figure, that would look like a gain of more than the target of $15.
test("what was lost before a full reset is not taken for a profit", async () => {
  const target = 15;
  const engine = startBetting({ crypto15mOrderSize: 20 });
  const { world, advance, advanceUntil, events } = engine;
  await advanceUntil(() => world.part(createBetStore).lifetimePnlUsd() < -target, MINUTE_MS);
  setConfig(engine, { crypto15mTakeProfitTotal: target });
  // Lets the engine look with the target set while the loss still stands, before the records go.
  advance(MINUTE_MS);
  world.deleteRecords("everything");
  advance(10_000);
  expect(events("crypto15m:autoOff")).toEqual([]);
});

// Ten contracts at 70 cents or more cost at least $7, so a single open bet could already lose more
// than the $4 allowed.
test("stakes that could reach the day's limit pause new bets while they are open, and the engine says so", async () => {
  const { call, advanceUntil } = startBetting({ crypto15mDailyLossLimit: -4, crypto15mOrderSize: 10 });
  expect(await call("crypto15mStatus", {})).toMatchObject({ trading: true, haltReason: null });
  await advanceUntil(async () => (await call("crypto15mStatus", {})).haltReason !== null);
  const status = await call("crypto15mStatus", {});
  expect(status).toMatchObject({
    trading: false,
    haltReason: expect.stringContaining("daily loss limit of $4"),
  });
  expect(status.open).toHaveLength(1);
  const { blockReasons } = (await call("tradingStatus", {})).c15;
  // The halt is found before anything about a window is checked, so every coin gives the same
  // reason as the engine itself.
  expect(new Set(Object.values(blockReasons))).toEqual(new Set([status.haltReason]));
  // The stake was at risk but not lost, so the pause ends together with the bet.
  await advanceUntil(async () => (await call("crypto15mStatus", {})).open.length === 0);
  expect(await call("crypto15mStatus", {})).toMatchObject({ trading: true, haltReason: null });
});

// These settings halt nothing, but no bet can come of them. They are reported as an idle reason,
// apart from a halt, and both status calls must agree that the engine isn't trading.
test.each<[Partial<AppConfig>, string]>([
  [{ crypto15mAssets: [] }, "every coin is switched off"],
  [{ crypto15mEntryThreshold: 0.99, crypto15mEntryMax: 0.9 }, "no price fits"],
  [{ crypto15mUseRules: true, crypto15mRules: [] }, "custom rules are empty"],
  [{ crypto15mHoursStartUtc: 3, crypto15mHoursEndUtc: 4 }, "outside the trading hours"],
  [{ crypto15mSizingMode: "balance_pct", crypto15mBalancePct: 0.001 }, "minimum of 5 contracts"],
])("settings that let no window pass, like %j, don't count as trading", async (config, reason) => {
  const { call } = startBetting(config);
  const state = { enabled: true, haltReason: null, idleReason: expect.stringContaining(reason) };
  expect(await call("crypto15mStatus", {})).toMatchObject({ ...state, trading: false });
  expect((await call("tradingStatus", {})).c15).toMatchObject({ ...state, live: false });
});

// Four contracts are below the minimum of 5. Two losses in a row raise the size by the same share
// that turns 10 into 14, which makes 5, so the engine must not call itself idle.
test("a bet that only a losing streak makes large enough counts as trading", async () => {
  const engine = startBetting({ crypto15mStreakSizing: true });
  const { world, call, advanceUntil } = engine;
  await advanceUntil(() => world.part(createBetStore).streak() === -2, 15_000);
  setConfig(engine, { crypto15mOrderSize: 4 });
  const sizing = expect.objectContaining({ estContracts: 5 });
  expect(await call("crypto15mStatus", {})).toMatchObject({ trading: true, idleReason: null, sizing });
});

// Up to 1500 looks of 2.5 seconds cover a little more than an hour, or twelve windows, and the
// loop ends early once all six states were seen.
test("cards pass through every phase, and their figures move between two looks", async () => {
  const config = { crypto15mAssets: ["BTC", "ETH", "SOL"], crypto15mInterval: "5m" as const };
  const { call, advance } = startTestWorld({ pastDays: 0, config: { ...config, crypto15mTimeDelayMin: 3 } });
  const wanted = ["signal", "window", "watching", "idle", "error", "cheap pair"];
  const seen = new Set<string>();
  let before = await call("crypto15m", {});
  for (let look = 0; look < 1500 && seen.size < wanted.length; look += 1) {
    advance(2500);
    const snapshot = await call("crypto15m", {});
    expect(snapshot.assets[0]?.spotUsd).not.toBe(before.assets[0]?.spotUsd);
    before = snapshot;
    for (const { error, signal, inWindow, hasMarket, arbSignal, enabled } of snapshot.assets) {
      // The furthest phase is tested first, because a card with a signal is also in its window and
      // has a market.
      seen.add(signal ? "signal" : inWindow ? "window" : hasMarket ? "watching" : "idle");
      if (error) seen.add("error");
      if (arbSignal) seen.add("cheap pair");
      // A coin that is switched off may still show its figures, but never a signal.
      expect(enabled || !signal).toBe(true);
    }
  }
  expect(seen).toEqual(new Set(wanted));
});

// Starts with the default past, unlike the other tests. The newest 20 bets must already show ten
// different endings, where null, for a bet held to the end, counts as one of them.
test("a newcomer finds a month of bets with every way in which one can end", async () => {
  const { call, world } = startTestWorld();
  const { recent, stats } = await call("crypto15mStatus", {});
  const reasons = new Set(recent.slice(0, 20).map(({ exitReason }) => exitReason));
  expect(reasons.size).toBe(10);
  expect(stats.total).toBeGreaterThan(150);
  const fills = world.ledger
    .account("wallet")
    .fills()
    .filter(({ origin }) => origin === "crypto15m");
  // The purchases in the ledger must add up to the cost of the settled bets, so the generated past
  // can't contain a bet without its fills or a fill without its bet.
  const spentUsd = fills.reduce((sum, fill) => sum + (fill.action === "buy" ? fill.amountUsd : 0), 0);
  const costUsd = world
    .part(createBetStore)
    .listSettled()
    .reduce((sum, bet) => sum + bet.costUsd, 0);
  expect(costUsd).toBeCloseTo(spentUsd, 2);
});
