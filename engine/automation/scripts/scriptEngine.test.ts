/*
 * Drives scripts from saving to settled orders in a test world: each test sends requests through
 * `call`, moves the world's clock with `advance`, and compares the answers with what the world or
 * its script store holds. Most tests save the same template. A saved script starts disabled and in
 * shadow, so a test that wants positions has to turn `dryRun` off and enable the script before it
 * moves the clock. The later tests check restarts, the trimming of stored orders and the context
 * pack.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import { setScriptKnobs } from "#model/scripts/scriptKnobs";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { isUnsettled } from "../../bot/positionRecord";
import { startTestWorld } from "../../testing/startTestWorld";
import { HOUR_MS } from "../../world/time";
import { edgePresets } from "./edgePresets";
import { createScriptStore, type StoredOrder } from "./scriptStore";

/**
 * Both settings allow live trading, so a script started with them stays out of the wallet only
 * because of its own `dryRun`.
 */
const live: Partial<AppConfig> = { accountMode: "live", scriptsLiveEnabled: true };

test("a new script waits in shadow; its orders there end as their windows do", async () => {
  const { world, call, advance } = startTestWorld({ pastDays: 0, config: live });
  const { script } = await call("scriptSave", { code: scriptTemplate });
  expect(script).toMatchObject({
    name: "My Strategy",
    enabled: false,
    dryRun: true,
    status: { state: "off" },
  });
  // Without an id the same code makes a second script, and the name in its header gets a number.
  expect((await call("scriptSave", { code: scriptTemplate })).script.name).toBe("My Strategy 2");
  const { id } = script;
  const enabled = await call("scriptSetEnabled", { id, enabled: true });
  expect(enabled.script.status?.state).toBe("starting");
  // The unknown coin is dropped without an error; the listing below has just the three real ones.
  await call("scriptSetAssets", { id, assets: ["ETH", "SOL", "XRP", "nonsense"] });
  advance(HOUR_MS);

  const { orders } = await call("scriptShadowOrders", { id, limit: 200 });
  const counted = orders.filter(({ refused }) => !refused);
  expect(counted.length).toBeGreaterThan(5);
  expect(orders.some(({ refused, note }) => refused && note.includes("open already"))).toBe(true);
  // The stored orders supply the `conditionId` by which each answered order is matched with its
  // market.
  const stored = new Map(
    world
      .part(createScriptStore)
      .orders(id)
      .map((order) => [order.id, order]),
  );
  for (const order of counted) {
    expect(["ETH", "SOL", "XRP"]).toContain(order.asset);
    expect(order.entryCents).toBeGreaterThanOrEqual(80);
    expect(order.entryCents).toBeLessThanOrEqual(95);
    const market = world.markets.find(stored.get(order.id)?.conditionId ?? "");
    const outcome = market && world.markets.outcome(market);
    // "up" wins on "yes" and the other side on "no". While a market has no outcome, the order must
    // be neither resolved nor won, whatever its side.
    const won = outcome === (order.side === "up" ? "yes" : "no");
    expect(order).toMatchObject({ resolved: outcome !== null, won: outcome !== null && won });
  }
  const [listed] = (await call("scriptsList", {})).scripts;
  const pnlUsd = counted.reduce((sum, order) => sum + (order.pnlUsd ?? 0), 0);
  expect(listed).toMatchObject({
    assets: ["ETH", "SOL", "XRP"],
    status: { state: "running" },
    stats: { n: 0 },
  });
  // The hour's orders count in the shadow figures alone: `stats` stays at 0 and the wallet has no
  // fills.
  expect(listed?.shadowStats).toMatchObject({ n: counted.length });
  expect(listed?.shadowStats?.pnlUsd).toBeCloseTo(pnlUsd, 2);
  expect(world.ledger.account("wallet").fills()).toEqual([]);
});

test("orders below the smallest one count neither in shadow nor in a backtest", async () => {
  const { call, advance } = startTestWorld({ pastDays: 1, config: { ...live, scriptMaxContracts: 2 } });
  const { id } = (await call("scriptSave", { code: scriptTemplate })).script;
  const { script } = await call("scriptSetEnabled", { id, enabled: true });
  // Blocked doesn't mean idle: the script still looks and its orders are recorded, each of them
  // refused, since a limit of 2 contracts can't reach the minimum of 5.
  expect(script.status).toEqual({
    state: "blocked",
    detail: "Every order is refused: “Max size” is below the exchange's minimum of 5 contracts.",
  });
  advance(HOUR_MS / 4);
  const { orders } = await call("scriptShadowOrders", { id, limit: 200 });
  expect(orders.length).toBeGreaterThan(0);
  expect(orders.every(({ refused, note }) => refused && note.includes("minimum of 5 contracts"))).toBe(true);
  const { n, caveats } = await call("scriptBacktest", { id, sinceDays: 1 });
  expect([n, caveats.at(-1)]).toEqual([0, expect.stringContaining("minimum of 5 contracts")]);
});

test("an armed script trades the wallet only while scripts are live, and always 15-minute windows", async () => {
  // The configured interval is 5 minutes on purpose: the windows bought below must still last
  // HOUR_MS / 4, which is 15 minutes.
  const { world, call, advance } = startTestWorld({
    pastDays: 0,
    config: { ...live, scriptsLiveEnabled: false, crypto15mInterval: "5m" },
  });
  const { id } = (await call("scriptSave", { code: scriptTemplate, name: "Armed" })).script;
  await call("scriptSetDryRun", { id, dryRun: false });
  const { script } = await call("scriptSetEnabled", { id, enabled: true });
  expect(script.status?.state).toBe("blocked");
  advance(HOUR_MS / 4);
  expect(world.positions.records()).toEqual([]);

  world.applyConfig({ ...world.config, scriptsLiveEnabled: true, scriptDailyLossUsd: 0 });
  advance(HOUR_MS / 2);
  const [armed] = (await call("scriptsList", {})).scripts;
  const bought = world.positions.records().filter(({ filledContracts }) => filledContracts > 0);
  expect(bought.length).toBeGreaterThan(2);
  expect(bought.every(({ signalSource }) => signalSource === "script:Armed")).toBe(true);
  // A missing fill price becomes 0 and so fails the lower bound. The count checked above matters
  // as well, since the minimum of an empty list is Infinity and would pass.
  const prices = bought.map(({ avgFillPriceCents }) => avgFillPriceCents ?? 0);
  expect([Math.min(...prices) >= 80, Math.max(...prices) <= 95]).toEqual([true, true]);
  const windows = bought.map(({ conditionId }) => world.markets.find(conditionId));
  expect(windows.every((window) => window && window.closesAt - window.opensAt === HOUR_MS / 4)).toBe(true);
  expect(armed).toMatchObject({
    status: { state: "running" },
    stats: { n: bought.length },
    shadowStats: { n: 0 },
  });
});

test("armed, it keeps to its limit of open positions in Paper too, and buys nothing once its coins are off or it is back in shadow", async () => {
  const config = { ...live, accountMode: "paper", scriptMaxOpen: 1 } as const;
  const { world, call, advance, advanceUntil } = startTestWorld({ pastDays: 0, config });
  const { id } = (await call("scriptSave", { code: scriptTemplate })).script;
  await call("scriptSetDryRun", { id, dryRun: false });
  await call("scriptSetEnabled", { id, enabled: true });
  const countBought = () => world.positions.records().length;
  let mostOpen = 0;
  // The condition doubles as a probe, noting the number of unsettled positions whenever it is
  // evaluated. More than two records with a peak of exactly 1 means that each position was settled
  // before the next was opened.
  await advanceUntil(() => {
    mostOpen = Math.max(mostOpen, world.positions.listCurrent().filter(isUnsettled).length);
    return countBought() > 2;
  });
  expect(mostOpen).toBe(1);

  // The order matters. Coins go off first and are given back with `null` at the end of the round,
  // so in the second round only the return to shadow can be what stops the buying. Starting with
  // shadow would leave the script stopped for both.
  const stops = [
    () => call("scriptSetAssets", { id, assets: [] }),
    () => call("scriptSetDryRun", { id, dryRun: true }),
  ];
  for (const stop of stops) {
    await stop();
    const bought = countBought();
    advance(HOUR_MS / 2);
    expect(countBought()).toBe(bought);
    await call("scriptSetAssets", { id, assets: null });
  }
});

test("under a new name it keeps its positions, and buys none of their markets again", async () => {
  const { world, call, advance, advanceUntil } = startTestWorld({ pastDays: 0, config: live, seed: 2 });
  const { id } = (await call("scriptSave", { code: scriptTemplate })).script;
  await call("scriptSetDryRun", { id, dryRun: false });
  await call("scriptSetEnabled", { id, enabled: true });
  await advanceUntil(() => world.positions.records().some(({ filledContracts }) => filledContracts > 0));
  const { script } = await call("scriptSave", { id, code: scriptTemplate, name: "Renamed" });
  // Checked before the clock moves, so these figures can only come from positions bought under the
  // old name.
  expect(script.stats?.n).toBeGreaterThan(0);
  advance(20_000);
  const records = world.positions.records();
  // As many distinct markets as records means that no market was bought twice, though the script's
  // name changed in between.
  expect(new Set(records.map(({ conditionId }) => conditionId)).size).toBe(records.length);
  expect(records.every(({ signalSource }) => signalSource === "script:Renamed")).toBe(true);

  await call("scriptDelete", { id });
  // Deleting frees the name, so this script gets it without a number, yet none of the old
  // positions. The next one takes the name with "(deleted)" added, to show that they can't be
  // inherited that way either.
  const next = (await call("scriptSave", { code: scriptTemplate, name: "Renamed" })).script;
  expect(next).toMatchObject({ name: "Renamed", stats: { n: 0 } });
  const heir = (await call("scriptSave", { code: scriptTemplate, name: "Renamed (deleted)" })).script;
  expect(heir.stats).toMatchObject({ n: 0 });
  expect(world.positions.listOpen("script:Renamed")).toEqual([]);
});

test("code that fails, blocks or reaches too far is taken out of action", async () => {
  const { call, advance, events } = startTestWorld({ pastDays: 0 });
  const { id } = (await call("scriptSave", { code: scriptTemplate })).script;
  const enable = () => call("scriptSetEnabled", { id, enabled: true });
  const save = (code: string) => call("scriptSave", { id, code });

  await enable();
  // `disarmed` is false although the script was switched off, because it is kept for code that has
  // no errors but fails the audit.
  expect(await save("def decide(ctx)\n")).toMatchObject({ disarmed: false, script: { enabled: false } });
  await expect(enable()).rejects.toThrow('line 1: ":" is missing');

  // The script has to be enabled again first: saving reports `disarmed` only for one that was
  // running.
  await save(scriptTemplate);
  await enable();
  const reaching = `import base64\n${scriptTemplate}`;
  expect(await save(reaching)).toMatchObject({ errors: [], disarmed: true, script: { enabled: false } });
  // The user has read the findings and wants it all the same.
  expect((await enable()).script.enabled).toBe(true);

  await save("import time\n\ndef decide(ctx):\n    time.sleep(5)\n    return None\n");
  await enable();
  // The sleep comes to light only when the engine runs the hook, so the clock has to pass a poll
  // before the error can be recorded.
  advance(10_000);
  const [script] = (await call("scriptsList", {})).scripts;
  expect(script).toMatchObject({ enabled: false, status: { state: "error" }, lastError: expect.any(String) });
  expect(events("script:status").at(-1)).toEqual({ id, enabled: false, lastError: script?.lastError });
  expect((await save(scriptTemplate)).script).toMatchObject({ lastError: null, status: { state: "off" } });
});

test.each(edgePresets)("the preset $name finds trades, and stakes what its knobs say", async ({ code }) => {
  const { call, advance } = startTestWorld({ pastDays: 2, config: { scriptMaxOpen: 8 } });
  const { id } = (await call("scriptSave", { code: setScriptKnobs(code, 500, "high") })).script;
  const { scriptError, n } = await call("scriptBacktest", { id, sinceDays: 2 });
  // Compared as a pair, so that a failing preset shows its script error beside the missing trades.
  expect([scriptError, n > 10]).toEqual([null, true]);
  await call("scriptSetEnabled", { id, enabled: true });
  advance(2 * HOUR_MS);
  const { orders } = await call("scriptShadowOrders", { id, limit: 200 });
  expect(orders.length).toBeGreaterThan(0);
  // 500 × 0.04 is 20 dollars, or 2000 cents. At 80 cents that would buy 25 contracts, so the cap
  // of 20 decides, as it does at any price up to 100 cents.
  for (const { contracts, entryCents } of orders)
    expect(contracts).toBe(Math.min(20, Math.floor((500 * 0.04 * 100) / entryCents)));
});

test("scripts and their orders survive a restart", async () => {
  const folder = mkdtempSync(join(tmpdir(), "practice-"));
  try {
    const before = startTestWorld({ folder, config: live });
    before.advance(HOUR_MS / 12);
    const { scripts } = await before.call("scriptsList", {});
    await before.call("scriptDelete", { id: scripts[0]?.id ?? "" });
    const store = before.world.part(createScriptStore);
    // The id is left out because the store gives a new one; `closesAt` is left out to get a record
    // without that field.
    const { id: _, closesAt, ...old } = store.orders(scripts[1]?.id ?? "")[0] as StoredOrder;
    // One as versions recorded it that ran no scripts
    store.addOrder(old as StoredOrder);
    // The second world reads the same folder, so everything has to be written before it starts.
    before.world.saved.flush();
    const after = startTestWorld({ folder, startAt: before.world.now(), config: live });
    const kept = (await after.call("scriptsList", {})).scripts;
    // The expected figures were read before the extra order was added, so that order mustn't
    // change them either.
    expect(kept.map(({ name, shadowStats }) => ({ name, shadowStats }))).toEqual(
      scripts.slice(1).map(({ name, shadowStats }) => ({ name, shadowStats })),
    );
    expect(kept.some(({ shadowStats }) => (shadowStats?.n ?? 0) > 20)).toBe(true);
  } finally {
    rmSync(folder, { recursive: true });
  }
});

test("however many orders are refused, a script's open bets stay in its record", () => {
  const { world } = startTestWorld({ pastDays: 0 });
  const store = world.part(createScriptStore);
  const [market] = world.markets.listOpen();
  if (!market) throw new Error("There is no market");
  const { conditionId, ticker } = market;
  const order: Omit<StoredOrder, "id"> = {
    ...{ scriptId: "script-1", conditionId, ticker, asset: null, contracts: 5, entryCents: 40 },
    side: "yes",
    ...{ at: "2026-01-05T10:00:00Z", closesAt: world.now() + HOUR_MS, refused: false, note: "", reason: "" },
  };
  // The open bet goes in first, which makes it the oldest. Trimming by age alone would drop it;
  // instead 500 of the 600 refused orders stay and the bet is kept beside them, 501 in all.
  store.addOrder(order);
  for (let count = 0; count < 600; count += 1) store.addOrder({ ...order, refused: true });
  const kept = store.orders("script-1");
  expect([kept.length, kept.at(-1)?.refused]).toEqual([501, false]);
});

test("the context pack tells an assistant this user's limits and data", async () => {
  // The limit of 83 has to turn up in the text, while the hourly interval must not: the windows
  // are still counted for "15m".
  const { call } = startTestWorld({ config: { scriptMaxEntryCents: 83, crypto15mInterval: "hourly" } });
  const { text } = await call("scriptContextPack", {});
  expect(text.length).toBeGreaterThan(2500);
  for (const part of [
    "def decide(ctx):",
    'ctx["minsLeft"]',
    "83 cents",
    '23040 settled Up/Down windows of the interval "15m"',
  ]) {
    expect(text).toContain(part);
  }
});
