import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { isRecord } from "#model/values/isRecord";
import { createForecastStore } from "../agents/forecastStore";
import { startTestWorld } from "../testing/startTestWorld";
import { HOUR_MS, MINUTE_MS } from "./time";

const START = Date.UTC(2026, 2, 4, 15, 0, 30);
const live = { enableTrading: true, accountMode: "live" } as const;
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
  const settled = (await before.call("positions", { limit: 2000 })).filter(({ resolved }) => resolved);
  before.world.saved.flush();

  const after = startTestWorld({ folder, startAt: START + 2 * MINUTE_MS, config: live });
  expect((await after.call("terminalWatchlist", { action: "list" })).entries).toEqual([
    { conditionId, title },
  ]);
  expect(after.world.ledger.account("paper").holding(conditionId, "yes")?.size).toBe(20);
  expect(await after.call("account", {})).toMatchObject({
    cashUsd: account.cashUsd,
    totalUsd: account.totalUsd,
    sessionRunId: (account.sessionRunId ?? 0) + 1,
    sessionPnlUsd: 0,
  });
  expect(await after.call("positions", { limit: 2000 })).toEqual(expect.arrayContaining(settled));
  const [, previous] = (await after.call("botRuns", {})).runs;
  expect(previous).toMatchObject({ isActive: false, startTotalUsd: account.sessionBaselineUsd });
});

test("markets that closed while the engine was off are paid out", async () => {
  const before = startTestWorld({ folder, startAt: START, pastDays: 5, config: live });
  before.advance(2 * MINUTE_MS);
  before.world.saved.flush();

  const after = startTestWorld({ folder, startAt: START + 90 * 24 * HOUR_MS, config: live });
  after.advance(2000);
  const account = await after.call("account", {});
  expect(account).toMatchObject({ portfolioUsd: 0, openCount: 0, pendingCount: 0 });
  expect(account.cashUsd).toBe(account.totalUsd);
});

test("a damaged file is put aside and the rest lives on", () => {
  const practice = join(folder, "data", "practice");
  mkdirSync(practice, { recursive: true });
  writeFileSync(join(practice, "watchlist.json"), '{"entries": [{"condi');
  const engine = startTestWorld({ folder, pastDays: 0 });
  engine.call("terminalWatchlist", { action: "list" });
  engine.advance(5000);
  expect(readFileSync(join(practice, "watchlist.json.corrupt"), "utf8")).toContain("condi");
  expect(engine.logs.some(({ level, msg }) => level === "ERROR" && msg.includes("watchlist.json"))).toBe(
    true,
  );
  expect(readdirSync(practice).filter((name) => name.endsWith(".tmp"))).toEqual([]);
});

/** An account that has used most of what is stored. */
async function fillFolder(): Promise<Map<string, string>> {
  const { world, advance, call } = startTestWorld({ folder, startAt: START, pastDays: 2, config: busy });
  await call("terminalWatchlist", { action: "add", conditionId: "0x1", title: "Watched" });
  await call("remoteAddPaired", { platform: "telegram", id: "123456" });
  advance(MINUTE_MS);
  world.saved.flush();
  const practice = join(folder, "data", "practice");
  const paths = readdirSync(practice).map((name) => join(practice, name));
  return new Map(paths.map((path) => [path, readFileSync(path, "utf8")]));
}

const isList = Array.isArray;

test.each<[damage: string, replace: (value: unknown) => unknown]>([
  ["null", () => null],
  ["a text", () => "text"],
  ["a record for a list, a list for the rest", (value) => (isList(value) ? {} : [])],
  ["lists that hold null", (value) => (isList(value) ? [null] : value)],
  ["empty records inside", (value) => (isList(value) ? [{}] : isRecord(value) ? { wallet: {} } : value)],
])("files of the wrong shape are set aside: %s", async (_, replace) => {
  for (const [path, text] of await fillFolder()) {
    const entries = Object.entries(JSON.parse(text)).map(([key, value]) => [key, replace(value)]);
    writeFileSync(path, JSON.stringify(Object.fromEntries(entries)));
  }
  const { advance, call, logs } = startTestWorld({ folder, startAt: START + HOUR_MS, config: busy });
  advance(MINUTE_MS);
  for (const method of ["account", "mcpStatus", "scriptsList", "autopilotStatus", "perpsStatus"] as const) {
    await call(method, {});
  }
  expect(logs.filter(({ msg }) => /TypeError|RangeError/.test(msg))).toEqual([]);
  expect(readdirSync(join(folder, "data", "practice"))).toContain("positions.json.corrupt");
});

test("whichever file is lost, the past isn't written twice and no sound file is set aside", async () => {
  const files = await fillFolder();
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
  const whole = countPast(restart());

  for (const [path, text] of files) {
    rmSync(path);
    const engine = restart();
    const grown = countPast(engine).filter((count, index) => count > (whole[index] ?? 0));
    expect([path, grown, engine.logs]).toEqual([path, [], []]);
    writeFileSync(path, text);
  }
});

test("clearing the history keeps money and open positions; a full reset finds them again", async () => {
  const engine = startTestWorld({ config: live });
  engine.advance(10 * MINUTE_MS);
  const before = await engine.call("account", {});

  const { deleted } = await engine.call("clearHistory", {});
  const cleared = await engine.call("account", {});
  expect(deleted?.positions).toBeGreaterThan(100);
  expect(deleted?.bot_runs).toBeGreaterThan(10);
  expect(cleared).toMatchObject({
    totalUsd: before.totalUsd,
    openCount: before.openCount,
    wins: 0,
    losses: 0,
  });
  expect(cleared.alltimePnlUsd).toBeCloseTo(cleared.unrealizedPnlUsd + openFees(engine.world), 2);
  expect(cleared.sessionRunId).not.toBe(before.sessionRunId);
  expect(await engine.call("pnlSeries", { sinceHours: 168 })).toHaveLength(1);
  expect((await engine.call("signals", {})).length).toBeGreaterThan(100);

  await engine.call("factoryReset", {});
  expect(await engine.call("positions", {})).toEqual([]);
  expect(await engine.call("signals", {})).toEqual([]);
  engine.advance(6000);
  const found = (await engine.call("positions", {})).filter(
    ({ signalSource }) => signalSource === "external",
  );
  const held = engine.world.ledger.account("wallet").holdings();
  expect(held.length).toBeGreaterThan(3);
  expect(found.map(({ filledContracts }) => filledContracts).sort()).toEqual(
    held.map(({ size }) => size).sort(),
  );
  expect(engine.events("data:reset")).toHaveLength(2);
});

function openFees(world: ReturnType<typeof startTestWorld>["world"]): number {
  return -world.positions.listOpen().reduce((sum, { feeUsd }) => sum + feeUsd, 0);
}
