/*
 * Starts worlds one after another on the same temporary folder and checks what the later one finds
 * of the earlier one's records. Usually the first world acts and flushes, and the next starts at
 * the same moment or later. Some tests change the record file in between, to see that damage is
 * set aside without harming the rest. The last test stays in memory and compares clearing the
 * history with a full reset. An engine reads the folder when it starts, so a flush or a change to
 * the file has to come before that.
 */
import { appendFileSync, existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import { isRecord } from "#model/values/isRecord";
import { createForecastStore } from "../agents/forecastStore";
import { createBetStore } from "../automation/crypto/betStore";
import { startTestWorld } from "../testing/startTestWorld";
import { HOUR_MS, MINUTE_MS } from "./time";

const START = Date.UTC(2026, 2, 4, 15, 0, 30);
const live = { enableTrading: true, accountMode: "live" } as const;
/**
 * Turns on more engines than `live`, so that more sections of the file are filled.
 */
const busy = { ...live, mcpEnabled: true, perpsEnabled: true, crypto15mEnabled: true };

let folder: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "practice-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

test("a restart keeps what the user and the engines made", async () => {
  const before = startTestWorld({ folder, startAt: START, pastDays: 5, config: live });
  const [market] = (await before.call("terminalSearch", { query: "inflation", limit: 1 })).rows;
  if (!market) throw new Error("There should be a market about inflation");
  const { conditionId, title } = market;
  await before.call("terminalWatchlist", { action: "add", conditionId, title });
  // At up to 99 cents the order can take nearly any offer, and as fill-and-kill it doesn't stay
  // open, so the holding is settled before the restart.
  const order = {
    conditionId,
    side: "yes",
    action: "buy",
    priceCents: 99,
    size: 20,
    orderType: "FAK",
  } as const;
  before.world.exchange.place({ ...order, account: "paper", origin: "manual" });
  before.world.exchange.place({ ...order, account: "wallet", origin: "manual" });
  before.advance(2 * MINUTE_MS);
  const account = await before.call("account", {});
  // Only resolved positions are expected back unchanged, since open ones can still move.
  const settled = (await before.call("positions", { limit: 2000 })).filter(({ resolved }) => resolved);
  before.world.saved.flush();

  // Starts at the moment the first world had reached, so that prices, and with them the total, can
  // be the same.
  const after = startTestWorld({ folder, startAt: START + 2 * MINUTE_MS, config: live });
  expect((await after.call("terminalWatchlist", { action: "list" })).entries).toEqual([
    { conditionId, title },
  ]);
  expect(after.world.ledger.account("paper").holding(conditionId, "yes")?.size).toBe(20);
  // The money carries over, but a restart opens a new run: its number is one higher and its result
  // starts at 0.
  expect(await after.call("account", {})).toMatchObject({
    cashUsd: account.cashUsd,
    totalUsd: account.totalUsd,
    sessionRunId: (account.sessionRunId ?? 0) + 1,
    sessionPnlUsd: 0,
  });
  expect(await after.call("positions", { limit: 2000 })).toEqual(expect.arrayContaining(settled));
  // The current run comes first in the list, so the second is the one that the restart ended.
  const [, previous] = (await after.call("botRuns", {})).runs;
  expect(previous).toMatchObject({ isActive: false, startTotalUsd: account.sessionBaselineUsd });
});

test("an agent keeps its new token, though the engine starts before it knows the user's agents", async () => {
  const config = { mcpEnabled: true, mcpAgents: [defaultAgent(), { ...defaultAgent(), id: "scout" }] };
  const before = startTestWorld({ folder, startAt: START, pastDays: 0, config });
  await before.call("mcpRotateToken", { agentId: "scout" });
  const examples = await before.call("mcpHttpSnippet", { agentId: "scout" });
  before.world.saved.flush();

  // Started without the agents on purpose. A token dropped because its agent is unknown at this
  // point would be gone when the settings arrive.
  const after = startTestWorld({ folder, startAt: START });
  after.world.applyConfig({ ...after.world.config, ...config });
  expect(await after.call("mcpHttpSnippet", { agentId: "scout" })).toEqual(examples);
});

test("markets that closed while the engine was off are paid out", async () => {
  const before = startTestWorld({ folder, startAt: START, pastDays: 5, config: live });
  before.advance(2 * MINUTE_MS);
  before.world.saved.flush();

  const after = startTestWorld({
    folder,
    startAt: START + 90 * 24 * HOUR_MS,
    config: { accountMode: "live" },
  });
  after.advance(2000);
  const account = await after.call("account", {});
  expect(account).toMatchObject({ portfolioUsd: 0, openCount: 0, pendingCount: 0 });
  // With nothing open or pending, all the money has to be in cash.
  expect(account.cashUsd).toBe(account.totalUsd);
});

/**
 * These are functions because `folder` gets its value only before each test.
 */
const practiceFolder = () => join(folder, "data", "practice");
const recordFile = () => join(practiceFolder(), "records.jsonl");
const damagedFile = () => join(practiceFolder(), "records.corrupt");

/** An account that has used most of what is stored, as lines of one section each. */
async function fillFolder(): Promise<string[]> {
  const { world, advance, call } = startTestWorld({ folder, startAt: START, pastDays: 2, config: busy });
  // Trading alone doesn't fill the watchlist, the paired chats or the copied wallets, so each gets
  // an entry by hand.
  await call("terminalWatchlist", { action: "add", conditionId: "0x1", title: "Watched" });
  await call("remoteAddPaired", { platform: "telegram", id: "123456" });
  world.applyConfig({ ...world.config, copyWallets: [`0x${"1".repeat(40)}`] });
  advance(MINUTE_MS);
  // Has the file written anew, so that it holds one line for each section and no changes behind
  // them. The next line relies on that.
  world.saved.forgetDeleted();
  return readFileSync(recordFile(), "utf8").trim().split("\n");
}

/**
 * Gives the name and content of the one section in a line, and fails the test when the line holds
 * none.
 */
function readSection(line: string): [name: string, value: object] {
  const [[name, change] = expect.fail("a section")] = Object.entries(JSON.parse(line).fields);
  return [name, (change as { value: object }).value];
}

/**
 * The order of the keys matters: recordFile recognises a whole section by how its line begins.
 */
function writeSection(name: string, value: object): string {
  return `${JSON.stringify({ fields: { [name]: { value } } })}\n`;
}

const isList = Array.isArray;

test.each<[damage: string, replace: (value: unknown) => unknown]>([
  ["null", () => null],
  ["a text", () => "text"],
  ["a record for a list, a list for the rest", (value) => (isList(value) ? {} : [])],
  ["lists that hold null", (value) => (isList(value) ? [null] : value)],
  ["empty records inside", (value) => (isList(value) ? [{}] : isRecord(value) ? { wallet: {} } : value)],
])("records of the wrong shape are set aside: %s", async (_, replace) => {
  // The damage is done to each part inside a section, not to the section itself. With null, a
  // section of `positions` and `lastId` keeps both names but loses both values; with lists that
  // hold null, only the list changes.
  const lines = (await fillFolder()).map((line) => {
    const [name, value] = readSection(line);
    const entries = Object.entries(value).map(([key, part]) => [key, replace(part)]);
    return writeSection(name, Object.fromEntries(entries));
  });
  writeFileSync(recordFile(), lines.join(""));
  const { advance, call, logs } = startTestWorld({ folder, startAt: START + HOUR_MS, config: busy });
  advance(MINUTE_MS);
  for (const method of ["account", "mcpStatus", "scriptsList", "autopilotStatus", "perpsStatus"] as const) {
    await call(method, {});
  }
  // Code that works on a value of the wrong shape would typically log one of these errors.
  expect(logs.filter(({ msg }) => /TypeError|RangeError/.test(msg))).toEqual([]);
  expect(readFileSync(damagedFile(), "utf8")).toContain("positions");
});

test("whichever section is lost, the past isn't written twice and no sound record is set aside", async () => {
  const lines = await fillFolder();
  // Counts positions, wallet fills and forecasts from before the start, which is where the
  // invented past lies.
  const countPast = ({ world }: ReturnType<typeof startTestWorld>) =>
    [
      world.positions.records().map(({ createdAt }) => Date.parse(createdAt)),
      world.ledger
        .account("wallet")
        .fills()
        .map(({ at }) => at),
      world
        .part(createForecastStore)
        .list()
        .map(({ createdAt }) => Date.parse(createdAt)),
    ].map((moments) => moments.filter((at) => at < START).length);
  const restart = () => startTestWorld({ folder, startAt: START + MINUTE_MS, pastDays: 2, config: busy });
  // Measured after a restart with every section in place, so that both sides of the comparison
  // have been through one.
  const whole = countPast(restart());

  for (const lost of lines) {
    writeFileSync(recordFile(), lines.map((line) => (line === lost ? "" : `${line}\n`)).join(""));
    const engine = restart();
    // A count may shrink, as its own section may be the lost one. Growth would mean that the past
    // was invented a second time on top of what was kept.
    const grown = countPast(engine).filter((count, index) => count > (whole[index] ?? 0));
    // The beginning of the lost line is compared with itself, only so that a failure names the
    // section. Empty logs show that nothing was reported as damaged.
    expect([lost.slice(0, 40), grown, engine.logs]).toEqual([lost.slice(0, 40), [], []]);
  }
});

test("a damaged record goes alone, and the connections check tells of it", async () => {
  const before = startTestWorld({ folder, startAt: START, pastDays: 5, config: live });
  const positions = before.world.positions.records();
  before.world.saved.flush();
  const faults = [{ filledContracts: null }, { lastUpdated: "never" }, { createdAt: "" }];
  // The first three positions get one fault each; past the end of `faults` there is nothing to
  // spread, so the others stay as they were.
  const damaged = positions.map((position, index) => ({ ...position, ...faults[index] }));
  // A line break follows it in the file, so it isn't taken for the end that a kill cut off. Its
  // beginning still names the watchlist, whose loss can't be counted and is told as all but the
  // latest changes.
  const cutLine = '{"fields":{"watchlist":{"value":{"entries":[{"condi';
  const changes = `${writeSection("positions", { positions: damaged, lastId: 900 })}${cutLine}\n`;
  appendFileSync(recordFile(), changes);

  const restart = () => startTestWorld({ folder, startAt: START + MINUTE_MS, config: live });
  const after = restart();
  await after.call("account", {});
  expect(await after.call("positions", { limit: 2000 })).toHaveLength(positions.length - faults.length);
  expect(after.world.positions.records()).toEqual(positions.slice(faults.length));
  expect(after.world.ledger.account("wallet").fills()).toEqual(before.world.ledger.account("wallet").fills());
  expect((await after.call("healthCheck", { deep: false })).rows[0]).toMatchObject({
    status: "warn",
    detail: expect.stringContaining(
      `Missing: watchlist (all but the latest changes), positions (${faults.length}).`,
    ),
  });
  after.world.saved.flush();
  const aside = readFileSync(damagedFile(), "utf8").trim().split("\n");
  const asidePositions = damaged.slice(0, faults.length).map((positions) => JSON.stringify({ positions }));
  // The cut line comes first because it is found while the file is read, before single positions
  // are checked.
  expect(aside).toEqual([cutLine, ...asidePositions]);

  // The flush wrote the file anew without the damage, so the next start has nothing to tell.
  const later = await restart().call("healthCheck", { deep: false });
  expect(later.rows[0]).toMatchObject({ status: "ok" });
});

test("a full reset that is killed has happened as a whole, or not at all, and leaves no damaged record either", async () => {
  startTestWorld({ folder, startAt: START, pastDays: 5, config: live }).world.saved.flush();
  appendFileSync(recordFile(), "damaged\n");
  const { world, call, advance } = startTestWorld({ folder, startAt: START, config: live });
  // Opens another world on the folder, to see what a process started after a kill at this moment
  // would find.
  const countStored = () =>
    startTestWorld({ folder, startAt: START + MINUTE_MS, config: live }).world.positions.records().length;
  advance(MINUTE_MS);
  const whole = countStored();
  const duringReset: number[] = [];
  // Runs in the middle of the reset, when the folder must still hold every position. The empty
  // object adds nothing to what is reported as deleted.
  world.onDelete(() => {
    duringReset.push(countStored());
    return {};
  });
  expect(existsSync(damagedFile())).toBe(true);
  await call("factoryReset", {});
  // The single entry shows that the deletion ran once and found everything still stored; only
  // after the reset is the count 0.
  expect([whole > 50, duringReset, countStored()]).toEqual([true, [whole], 0]);
  expect(existsSync(damagedFile())).toBe(false);
});

test("clearing the history keeps money and open positions; a full reset finds them again", async () => {
  const engine = startTestWorld({ config: live });
  engine.advance(10 * MINUTE_MS);
  const before = await engine.call("account", {});
  // Lifetime results that neither clearing nor a full reset may change.
  const readLifetimes = () => [
    engine.world.part(createBetStore).lifetimePnlUsd(),
    engine.world.positions.lifetimePnlUsd("copy"),
    engine.world.positions.lifetimePnlUsd("main"),
    engine.world.ledger.account("wallet").lifetimePnlUsd(),
  ];
  const lifetimes = readLifetimes();

  const { deleted } = await engine.call("clearHistory", {});
  const cleared = await engine.call("account", {});
  expect(deleted?.positions).toBeGreaterThan(100);
  expect(deleted?.bot_runs).toBeGreaterThan(10);
  expect(cleared).toMatchObject({
    totalUsd: before.totalUsd,
    openCount: before.openCount,
    startBankrollUsd: before.startBankrollUsd,
    wins: 0,
    losses: 0,
  });
  // The all-time result starts over, so only open positions add to it: 12 unrealised with 0.40
  // paid in fees gives 11.60.
  expect(cleared.alltimePnlUsd).toBeCloseTo(cleared.unrealizedPnlUsd + openFees(engine.world), 2);
  expect(cleared.sessionRunId).not.toBe(before.sessionRunId);
  expect(readLifetimes()).toEqual(lifetimes);
  expect(await engine.call("pnlSeries", { sinceHours: 168 })).toHaveLength(1);
  expect((await engine.call("signals", {})).length).toBeGreaterThan(100);

  // With trading off, nothing new is opened after the reset, so the positions that turn up are
  // those found in the wallet.
  engine.world.applyConfig({ ...engine.world.config, enableTrading: false });
  await engine.call("factoryReset", {});
  expect(readLifetimes()).toEqual(lifetimes);
  expect(await engine.call("positions", {})).toEqual([]);
  expect(await engine.call("signals", {})).toEqual([]);
  engine.advance(6000);
  const found = (await engine.call("positions", {})).filter(
    ({ signalSource }) => signalSource === "external",
  );
  const held = engine.world.ledger.account("wallet").holdings();
  expect(held.length).toBeGreaterThan(3);
  // Both lists are sorted as text, so 100 comes before 20, but in the same way on both sides.
  expect(found.map(({ filledContracts }) => filledContracts).sort()).toEqual(
    held.map(({ size }) => size).sort(),
  );
  // One event is from clearing the history and one from the full reset.
  expect(engine.events("data:reset")).toHaveLength(2);
});

/**
 * Negative, so that it can be added to a result as a cost.
 */
function openFees(world: ReturnType<typeof startTestWorld>["world"]): number {
  return -world.positions.listOpen().reduce((sum, { feeUsd }) => sum + feeUsd, 0);
}
