/*
 * Builds the engine once and runs it as a separate process, so that its start, its line protocol,
 * its ways to end and its files are tested from outside. The variable `engine` is shared: `start`
 * fills it, the helpers further down read it, and the hook after each test disposes of what it
 * holds. Tests about stored data start a second process in the folder of the first and compare
 * what is still there.
 */
import { execFileSync } from "node:child_process";
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { afterAll, afterEach, beforeAll, expect, test, vi } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import type { EngineResult } from "#model/engine/protocol";
import type { Scenario } from "./protocol/scenario";
import { buildEngine, type EngineProcess, startEngineProcess } from "./testing/engineProcess";

// Building and starting the engine takes its time on a busy machine.
vi.setConfig({ testTimeout: 30_000, hookTimeout: 30_000 });

let program: string;
let engine: EngineProcess;

beforeAll(async () => {
  program = await buildEngine();
});
afterAll(() => rmSync(dirname(program), { recursive: true }));
// Only the newest engine is disposed of, so a test that starts a second one sees to the end of the
// first itself. The variable isn't cleared: after a test that starts none, `dispose` is called
// again on the engine before.
afterEach(() => engine?.dispose());

/**
 * A scenario that is passed replaces the default as a whole, so `pastDays` and `rhythm` have to be
 * repeated where they matter.
 */
function start(scenario: Scenario = { pastDays: 0, rhythm: false }): void {
  engine = startEngineProcess(program, scenario);
}

test("it announces itself, and a ping overtakes the requests that wait", async () => {
  start();
  // This event is the last of the three expected, so the list below is complete once it has come.
  await engine.find((record) => record.type === "event" && record.name === "backend:authChanged");
  expect(engine.records.map((record) => (record.type === "event" ? record.name : record.type))).toEqual([
    "log",
    "backend:ready",
    "backend:authChanged",
  ]);
  expect(engine.records[0]).toMatchObject({
    msg: expect.stringMatching(/simulated markets and imaginary money/),
  });

  // None of these is awaited, so they pile up before the ping is sent. Fewer than 50 of the 501
  // answers may have arrived when the ping's is there; the rest must still follow.
  const others = Array.from({ length: 500 }, () =>
    engine.ask("terminalDiscover", { column: "volume", limit: 5 }),
  );
  const ping = await engine.ask("ping");
  expect(ping.ok).toBe(true);
  expect(engine.records.filter(({ type }) => type === "rpc").length).toBeLessThan(50);
  expect((await Promise.all(others)).every(({ ok }) => ok)).toBe(true);
});

test("a line is cut at line feeds alone, and one that is no request does no harm", async () => {
  start();
  engine.writeLine("no JSON");
  engine.writeLine('{"type":"rpc","id":7}');
  // The carriage return is white space to JSON. An answer to this line also shows that the two
  // before it didn't stop the engine.
  engine.writeLine('{"type":"rpc","id":"odd","method":"terminalWatchlist","params":null}\r');
  await engine.find((record) => record.type === "rpc" && record.id === "odd");
  // Both characters may stand unescaped in a JSON string, but some line readers break at them. The
  // title has to come back in one piece.
  const entry = { conditionId: "0x1", title: "Ends here\u2028and here\u0085 too" };
  await engine.ask("terminalWatchlist", { action: "add", ...entry });
  expect(await engine.ask("terminalWatchlist", { action: "list" })).toMatchObject({
    result: { entries: [entry] },
  });
  // Plain objects inherit a `toString`, so a careless lookup by name would find a method here.
  expect(await engine.ask("toString")).toMatchObject({ ok: false, error: "unknown method: toString" });
  expect(await engine.ask("terminalBook", { conditionId: "0x1" })).toMatchObject({
    ok: false,
    error: expect.stringMatching(/^\[not_found\] /),
  });
});

test("a scenario makes it slow, refusing, silent or lying in the middle of a test", async () => {
  const seed = 3;
  start({ seed, startTime: "2026-01-05T10:00:00Z", pastDays: 0, rhythm: false });
  const list = await engine.ask("terminalSearch", { query: "bitcoin", limit: 1 });
  // The seconds are left open because the clock may have moved on since the start.
  expect(list.result).toMatchObject({ fetchedAt: expect.stringMatching(/^2026-01-05T10:00:/) });

  const requestLog = join(engine.folder, "requests.jsonl");
  engine.writeScenario({
    requestLog,
    methods: {
      account: { delayMs: 300 },
      signals: { error: "[rate_limited] later" },
      positions: { silent: true },
      paperStatus: { reply: { cashUsd: 7 } },
    },
    events: [{ afterMs: 10, name: "crypto15m:autoOff", data: { gained: 12, target: 10 } }],
  });
  // Neither of these two is awaited here: the first is held back for 300 ms and the second gets no
  // answer, yet the next ones must be answered meanwhile.
  const slow = engine.ask("account");
  void engine.ask("positions", { limit: 3 });
  expect(await engine.ask("signals")).toMatchObject({ ok: false, error: "[rate_limited] later" });
  expect(await engine.ask("paperStatus")).toMatchObject({ ok: true, result: { cashUsd: 7 } });
  // The three are the search, `signals` and `paperStatus`. The answer to `account` has to be still
  // on its way, so this line must come before the one that waits for it.
  expect(engine.records.filter(({ type }) => type === "rpc")).toHaveLength(3);
  expect((await slow).ok).toBe(true);
  const event = await engine.find((record) => record.type === "event" && record.name === "crypto15m:autoOff");
  expect(event).toMatchObject({ data: { gained: 12, target: 10 } });

  // An empty scenario lifts the overrides and ends the logging. That is why `positions` is
  // answered now and why this second question is missing from the log, while the silent first one
  // is in it.
  engine.writeScenario({});
  expect(await engine.ask("positions")).toMatchObject({ ok: true, result: [] });
  const logged = readFileSync(requestLog, "utf8").trim().split("\n");
  expect(logged.map((line) => JSON.parse(line).method)).toEqual([
    "account",
    "positions",
    "signals",
    "paperStatus",
  ]);
});

test.for<[how: string, end: (engine: EngineProcess) => void]>([
  ["shutdown", ({ writeLine }) => writeLine('{"type":"rpc","id":"r99","method":"shutdown","params":{}}')],
  ["the end of its input", ({ child }) => child.stdin?.end()],
  ["SIGTERM", ({ child }) => child.kill("SIGTERM")],
])("%s ends it, with everything saved but the wallet key", async ([how, end], { skip }) => {
  skip(how === "SIGTERM" && process.platform === "win32", "signals kill at once there");
  start();
  // The first question about the account begins a run.
  await engine.ask("account");
  // Eight characters eight times make 64 digits, which are accepted with their prefix. The refused
  // key has 65.
  const digits = "c0ffee00".repeat(8);
  const saved = await engine.ask("setCredentials", {
    privateKey: `0x${digits}`,
    env: "mainnet",
    signatureType: 0,
  });
  const refused = await engine.ask("setCredentials", { privateKey: `${digits}0`, env: "mainnet" });
  expect([saved.ok, refused.ok]).toEqual([true, false]);
  await engine.ask("terminalWatchlist", { action: "add", conditionId: "0x2", title: "Kept" });
  end(engine);
  expect(await engine.exitCode()).toBe(0);

  const practice = join(engine.folder, "data", "practice");
  const files = readdirSync(practice).map((name) => readFileSync(join(practice, name), "utf8"));
  expect(files.join()).toContain("Kept");
  // Looks for 16 digits in a row, so that a shortened key is found too, and also in what the
  // engine has sent, such as its answer to the refused key.
  expect(files.join() + JSON.stringify(engine.records)).not.toContain("c0ffee00c0ffee00");

  // The same folder is passed on, so this engine reads what the ended one has saved.
  engine = startEngineProcess(program, { rhythm: false }, engine.folder);
  const { runs } = (await engine.ask("botRuns")).result as EngineResult<"botRuns">;
  const { startedAt, endedAt } = runs[1] ?? expect.fail("a run that has ended");
  expect(endedAt).not.toBe(startedAt);
});

test("what it has confirmed survives a kill", async () => {
  start();
  const { result } = await engine.ask("terminalSearch", { query: "inflation", limit: 1 });
  const { conditionId } = (result as EngineResult<"terminalSearch">).rows[0] ?? expect.fail("a market");
  // A limit of 99 cents with FAK takes what is on offer at once and leaves nothing resting, so a
  // position is open before the kill.
  const order = { conditionId, side: "yes", action: "buy", priceCents: 99, size: 10, orderType: "FAK" };
  const { costUsd } = (await engine.ask("terminalPreview", { order }))
    .result as EngineResult<"terminalPreview">;
  await engine.ask("terminalPaperPlace", { order: { ...order, confirmUsd: costUsd } });
  await engine.ask("scriptSave", { code: "def decide(ctx):\n    return None\n", name: "Kept" });
  // SIGKILL can't be caught, so nothing can be saved on the way out: what was confirmed must be on
  // the disk already.
  engine.child.kill("SIGKILL");
  await engine.exitCode();

  engine = startEngineProcess(program, { rhythm: false }, engine.folder);
  expect(await engine.ask("paperStatus")).toMatchObject({ result: { openPositions: 1 } });
  expect(await engine.ask("scriptsList")).toMatchObject({ result: { scripts: [{ name: "Kept" }] } });
});

const practiceFolder = () => join(engine.folder, "data", "practice");
/**
 * The default is read at each call, so it means the engine that is newest then. An older one has
 * to be passed.
 */
const watch = (conditionId: string, { ask } = engine) =>
  ask("terminalWatchlist", { action: "add", conditionId });
const takeSettings = () => engine.ask("setConfig", { config: { ...defaultConfig, autopilotEnabled: true } });

test("confirms no change that the disk refused, says so, and goes on answering the rest", async () => {
  start();
  await watch("0x0");
  // Both paths are worked out before the move. A plain file then takes the folder's name, so that
  // nothing can be written inside it.
  const [folder, away] = [practiceFolder(), `${practiceFolder()}.away`];
  renameSync(folder, away);
  writeFileSync(folder, "");
  expect(await watch("0x1")).toMatchObject({ ok: false, error: expect.stringMatching(/^\[not_saved\]/) });
  expect(await engine.ask("terminalWatchlist", { action: "list" })).toMatchObject({ ok: true });
  // Settings must be accepted even while the records can't be written.
  expect(await takeSettings()).toMatchObject({ ok: true });
  const { rows } = (await engine.ask("healthCheck")).result as EngineResult<"healthCheck">;
  expect(rows[0]).toMatchObject({
    status: "fail",
    detail: expect.stringContaining("Nothing has been written"),
  });

  // The file has to go first, or the folder couldn't get its name back.
  rmSync(folder);
  renameSync(away, folder);
  expect(await watch("0x2")).toMatchObject({ ok: true });
  // The refused change wasn't dropped: it reaches the disk along with the next one that can be
  // saved. So [not_saved] doesn't mean that it was undone.
  expect(readFileSync(join(folder, "records.jsonl"), "utf8")).toContain("0x1");
});

test("records that can't be read are left alone, and the answers say so", async () => {
  start();
  await engine.stop();
  const file = join(practiceFolder(), "records.jsonl");
  rmSync(file, { force: true });
  // A folder in place of the file makes reading fail, which differs from a missing file.
  mkdirSync(file, { recursive: true });
  engine = startEngineProcess(program, {}, engine.folder);
  const error = expect.stringContaining("can't be read");
  expect(await engine.ask("account")).toMatchObject({ ok: false, error });
  expect(await takeSettings()).toMatchObject({ ok: true });
  // An array has to match in length too, so the engine's row must be the only one left.
  expect(await engine.ask("healthCheck")).toMatchObject({
    result: { rows: [{ status: "fail", detail: error }] },
  });
  await engine.stop();
  expect(readdirSync(practiceFolder())).toEqual(["records.jsonl"]);
});

test("ends when another engine has taken over its records, and leaves them as they are", async () => {
  start();
  await watch("0x1");
  const older = engine;
  engine = startEngineProcess(program, { rhythm: false }, older.folder);
  // Waiting for this answer makes sure that the newer engine is at work before the older one tries
  // to write.
  await watch("0x2");
  // Not awaited, because the older engine may end without answering.
  void watch("0x3", older);
  expect(await older.exitCode()).toBe(1);
  const kept = readFileSync(join(practiceFolder(), "records.jsonl"), "utf8");
  expect(["0x1", "0x2", "0x3"].filter((id) => kept.includes(id))).toEqual(["0x1", "0x2"]);
});

test("as an AI client's relay it refuses every request and leaves the account alone", () => {
  // Lies inside the build's folder, so the last hook would remove it too if it were created.
  const folder = join(dirname(program), "account");
  // Four lines bring three answers, as a notification gets none. The id 0 must come back as 0 and
  // not count as missing, a batch is answered with an array, and a line that can't be parsed gets
  // the id null.
  const lines = [
    '{"jsonrpc":"2.0","id":0,"method":"initialize","params":{}}',
    '{"jsonrpc":"2.0","method":"notifications/initialized"}',
    '[{"jsonrpc":"2.0","id":"a","method":"tools/list"}]',
    "no JSON",
  ];
  const output = execFileSync(process.execPath, [program, "--mcp", "--agent", "default"], {
    env: { ...process.env, TAVREK_WENDREL_USERDATA: folder },
    input: `${lines.join("\n")}\n`,
    encoding: "utf8",
  });
  const error = { code: -32000, message: expect.stringContaining("serves no agents") };
  expect(
    output
      .trim()
      .split("\n")
      .map((line) => JSON.parse(line)),
  ).toEqual([
    { jsonrpc: "2.0", id: 0, error },
    [{ jsonrpc: "2.0", id: "a", error }],
    { jsonrpc: "2.0", id: null, error: { code: -32700, message: "Parse error" } },
  ]);
  expect(existsSync(folder)).toBe(false);
});
