/*
 * Runs a practice world forward and checks which positions it records as copies of followed
 * wallets. Each test gets its world from `startCopying`, lets time pass with `advance` or
 * `advanceUntil`, and reads the copies again. Several change the settings in mid-run through
 * `applyConfig`, since copying has to react to them without a new world.
 */
import { expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import { isUnsent, type PositionRecord } from "../../bot/positionRecord";
import { startTestWorld } from "../../testing/startTestWorld";
import { MINUTE_MS } from "../../world/time";
import { drawPosition } from "./followedWallet";

const wallets = [1, 2, 3].map((digit) => `0x${String(digit).repeat(40)}`);

/**
 * The test's settings are spread last, so they win over the copying defaults set here.
 */
function startCopying(config: Partial<AppConfig> = {}) {
  const copying = { copyEnabled: true, copyWallets: wallets, copyMinTradeUsd: 0, copyDailyLossLimit: 0 };
  const engine = startTestWorld({ pastDays: 0, config: { accountMode: "live", ...copying, ...config } });
  // A function rather than a list, so that each call sees the records as they are at that moment.
  const listCopies = () =>
    engine.world.positions.records().filter(({ signalSource }) => signalSource === "copy");
  return { ...engine, listCopies };
}

/** Before its market closed */
function isSold({ resolved, status }: PositionRecord): boolean {
  return resolved && status !== "settled";
}

test("copies follow what the wallets buy after the start, and leave with them", async () => {
  const { world, call, advance, listCopies } = startCopying();
  const startedAt = world.now();
  advance(45 * MINUTE_MS);
  const copies = listCopies();
  expect(copies.length).toBeGreaterThan(8);
  // No market is copied twice, even if several of the wallets buy in it.
  expect(new Set(copies.map(({ conditionId }) => conditionId)).size).toBe(copies.length);
  for (const { conditionId, direction, resolved, resolvedAt } of copies) {
    const market = world.markets.find(conditionId);
    // Works out anew which wallets took the same side of this market after the start. Every copy
    // needs at least one such wallet behind it.
    const followed = wallets
      .map((address) => market && drawPosition(world, address, market))
      .filter((position) => position?.side === direction && position.enteredAt > startedAt);
    expect(followed.length).toBeGreaterThan(0);
    // Where several wallets hold the same side, the copy is measured against the last one to
    // leave, and is resolved less than 15 seconds after that.
    const lastExit = Math.max(...followed.map((position) => position?.leavesAt ?? 0));
    if (resolved) expect(Date.parse(resolvedAt ?? "") - lastExit).toBeLessThan(15_000);
  }
  const sold = copies.filter(isSold);
  const won = sold.filter(({ pnlUsd }) => (pnlUsd ?? 0) > 0);
  // Gains and losses must both occur, or the check of `outcomeCorrect` below would cover only one
  // of them.
  expect(won.length).toBeGreaterThan(0);
  expect(won.length).toBeLessThan(sold.length);
  expect(sold.filter(({ outcomeCorrect }) => outcomeCorrect === 1)).toEqual(won);
  expect(sold.filter(({ outcomeCorrect }) => outcomeCorrect === null)).toEqual([]);

  const status = await call("copyStatus", {});
  expect(status).toMatchObject({ trading: true, openCopies: world.positions.listOpen("copy").length });
  expect(status.wallets.every(({ positions, valueUsd }) => positions > 0 && valueUsd > 0)).toBe(true);
  world.applyConfig({ ...world.config, copyWallets: [] });
  expect(await call("copyStatus", {})).toMatchObject({
    trading: false,
    idleReason: "you follow no wallet yet",
  });
});

test("copies of wallets that are let go stay, whoever is followed next", () => {
  const { world, advance, listCopies } = startCopying();
  advance(20 * MINUTE_MS);
  const countSold = () => listCopies().filter(isSold).length;
  const before = countSold();
  // 200 wallets are followed for 3 seconds each, 10 minutes in all. The limit of 0 rules out new
  // copies, so a higher count could only come from an old copy sold because of a wallet it doesn't
  // belong to.
  for (let wallet = 100; wallet < 300; wallet++) {
    const copyWallets = [`0x${String(wallet).padStart(40, "0")}`];
    world.applyConfig({ ...world.config, copyWallets, copyMaxConcurrent: 0 });
    advance(3000);
  }
  expect(countSold()).toBe(before);
});

test("old positions are copied only when asked for, up to the limit and in the price range", () => {
  const hasCopied = (config: Partial<AppConfig>) => {
    const { advance, listCopies } = startCopying(config);
    advance(20_000);
    return listCopies();
  };
  // By default only entries made after the start count, and 20 seconds bring few of those.
  expect(hasCopied({}).length).toBeLessThan(3);
  const limits = {
    copyOnlyNewEntries: false,
    copyMaxConcurrent: 6,
    copyEntryMinCents: 30,
    copyEntryMaxCents: 70,
  };
  const copies = hasCopied(limits);
  // Exactly six, so there was more to copy and the limit is what ended it.
  expect(copies).toHaveLength(6);
  for (const { limitPriceCents } of copies) {
    expect(limitPriceCents).toBeGreaterThanOrEqual(30);
    expect(limitPriceCents).toBeLessThanOrEqual(70);
  }
});

test("old positions are copied once that is asked for, not at the next start", () => {
  const { world, advance, listCopies } = startCopying();
  advance(20_000);
  const before = listCopies().length;
  // Changed while copying runs: the positions passed over so far must now be taken up without a
  // restart.
  world.applyConfig({ ...world.config, copyOnlyNewEntries: false });
  advance(20_000);
  expect(listCopies().length).toBeGreaterThan(before + 3);
});

test("a copy costs no more than the settings say, also where the best offer doesn't suffice", () => {
  const { world, advance, listCopies } = startCopying({ copyOnlyNewEntries: false, copyFixedUsd: 20_000 });
  // With this deposit the balance doesn't hold the copies down, so the cost is bounded by
  // `copyFixedUsd`.
  world.ledger.account("wallet").deposit(1e6);
  advance(20_000);
  const costs = listCopies().map(({ costUsd }) => costUsd ?? 0);
  // The maximum of an empty list is -Infinity, which would pass the next check.
  expect(costs.length).toBeGreaterThan(5);
  expect(Math.max(...costs)).toBeLessThanOrEqual(20_000);
});

test("copies that the user has sold are not bought again when copying starts anew", async () => {
  const { world, call, advance, listCopies } = startCopying({ copyOnlyNewEntries: false });
  advance(20_000);
  const copied = new Set(listCopies().map(({ conditionId }) => conditionId));
  expect(copied.size).toBeGreaterThan(3);
  await call("terminalFlattenWallet", {});
  // Off for a minute and on again, with old positions still wanted: the sold markets would be
  // bought anew if the sales were forgotten.
  world.applyConfig({ ...world.config, copyEnabled: false });
  advance(MINUTE_MS);
  world.applyConfig({ ...world.config, copyEnabled: true });
  advance(MINUTE_MS);
  // Holdings are asked instead of the records, which still list the copies that were sold.
  const held = world.ledger.account("wallet").holdings();
  expect(held.filter(({ conditionId }) => copied.has(conditionId))).toEqual([]);
});

test("a copy that is on its way is not sent once its wallet is no longer followed", async () => {
  const { world, advance, advanceUntil, listCopies } = startCopying();
  // Stops in the short time between the decision to copy and the sending of the order.
  await advanceUntil(() => listCopies().some(isUnsent));
  world.applyConfig({ ...world.config, copyWallets: [] });
  advance(4000);
  // Canceled with nothing filled, so letting the wallet go came in time.
  expect(listCopies().at(-1)).toMatchObject({ status: "canceled", filledContracts: 0 });
});

test("the daily loss limit ends new copies; an unreadable address says so", async () => {
  const { call, advance, advanceUntil, listCopies } = startCopying({
    copyDailyLossLimit: -5,
    copyWallets: [...wallets, "somebody"],
  });
  // The limit is reached through real losses on the three readable wallets, so the unreadable
  // fourth doesn't keep them from being copied.
  await advanceUntil(async () => (await call("copyStatus", {})).lossLimitHit, 20_000);
  const { length } = listCopies();
  advance(MINUTE_MS);
  // A further minute adds no copy. Those already open may still change, so only the number is
  // compared.
  expect(listCopies()).toHaveLength(length);
  const status = await call("copyStatus", {});
  expect(status.trading).toBe(false);
  expect(status.wallets.at(-1)).toMatchObject({ positions: 0, error: "This is not a wallet address." });
});
