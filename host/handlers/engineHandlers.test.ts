/*
 * Runs the combined `engineHandlers` against a `FakeHost` and checks both what a page gets back
 * and what reaches the engine. A test sets the scene through `host.config`, `host.isRunning` and
 * `host.reply`, calls a member with `host.ask`, then reads the traces in `host.sent`,
 * `host.logged` and `host.announced`. A `reply` may be a record, an `Error` that makes the request
 * fail, or a promise that the test settles later. Order matters in the tests with pending
 * promises: the reply has to be in place before the request that should take it goes out.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { clipboard, shell } from "electron";
import { beforeEach, expect, it, onTestFinished, vi } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import { defaultConfig } from "#model/config/appConfig";
import { classifyFailure, EngineError } from "#model/engine/engineError";
import { backendDownText } from "#model/texts/backendDownText";
import { FakeHost } from "../testing/fakeHost";
import { engineHandlers } from "./engineHandlers";

vi.mock("electron", () => ({
  clipboard: { writeText: vi.fn() },
  dialog: {
    // Both dialogs count as canceled, so a handler that asks for a file ends at once when the loop
    // over all members reaches it.
    showSaveDialog: async () => ({ canceled: true }),
    showOpenDialog: async () => ({ canceled: true, filePaths: [] }),
  },
  app: { getPath: () => "/home" },
  shell: { showItemInFolder: vi.fn() },
}));

let host: FakeHost;

// The `electron` spies are shared by the whole module, so their calls are cleared; otherwise a
// check such as `not.toHaveBeenCalled` would depend on which tests ran before.
beforeEach(() => {
  vi.clearAllMocks();
  host = new FakeHost(engineHandlers);
});

// The third item of `sent`, where there is one, is the time limit in milliseconds. The rows pin
// down defaults and limits: `ai.scoreboard` turns 0 into 40, 500 into 200, -3 into 1 and 7.9 into
// 7, while `crypto15m.history` keeps an explicit 0. Only a real `true` counts as a yes, so "yes"
// goes out as `approve: false`. `toEqual` treats `orderId: undefined` like a missing key.
it.each<[member: string, args: unknown[], sent: unknown[]]>([
  ["data.positions", [], ["positions", {}]],
  ["data.signals", [{ limit: 5 }], ["signals", { limit: 5 }]],
  ["data.botRuns", ["mainnet", 0], ["botRuns", { env: "mainnet" }]],
  ["data.botRuns", [], ["botRuns", {}]],
  ["polydata.resolutions", [], ["dataResolutions", { conditionIds: [] }]],
  ["credentials.test", [], ["testCredentials", {}]],
  ["credentials.clear", ["mainnet"], ["clearCredentials", { env: "mainnet" }]],
  ["health.check", [true], ["healthCheck", { deep: true }, 90_000]],
  ["health.check", ["true"], ["healthCheck", { deep: false }, 20_000]],
  ["terminal.cancel", [], ["terminalCancel", { orderId: undefined }]],
  ["terminal.fills", [20], ["terminalFills", { limit: 20 }]],
  ["terminal.flattenPreview", [], ["terminalFlattenWallet", { preview: true }]],
  ["crypto15m.history", [], ["c15History", { limit: 300 }]],
  ["crypto15m.history", [{ limit: 0 }], ["c15History", { limit: 0 }]],
  ["perps.backtest", [], ["perpsBacktest", {}, 900_000]],
  ["ai.checkProvider", [" OpenAI "], ["aiCheckProvider", { provider: "openai" }, 45_000]],
  ["ai.setKey", ["Gemini", " k3y "], ["aiSetKey", { provider: "gemini", key: "k3y" }]],
  ["ai.scoreboard", [0], ["aiScoreboard", { recent: 40 }, 20_000]],
  ["ai.scoreboard", [500], ["aiScoreboard", { recent: 200 }, 20_000]],
  ["ai.scoreboard", [-3], ["aiScoreboard", { recent: 1 }, 20_000]],
  ["ai.scoreboard", [7.9], ["aiScoreboard", { recent: 7 }, 20_000]],
  ["mcp.activity", [], ["mcpActivity", { limit: 100 }]],
  ["mcp.paper", [], ["mcpPaper", { agentId: "default", reset: false, limit: 50 }]],
  ["mcp.decide", ["12", "yes"], ["mcpDecide", { id: 12, approve: false }, 60_000]],
  ["mcp.closeAgentPaper", ["Default "], ["mcpAgentClosePaper", { agentId: "default" }, 60_000]],
])("%s of %j sends %j", async (member, args, sent) => {
  await host.ask(member, ...args);
  // The outer array matters too: one request, with nothing sent before or after it.
  expect(host.sent).toEqual([sent]);
});

it("asks the engine for each terminal request by its own name", async () => {
  // In Paper `terminal.place` is refused before it is sent, which would leave a gap in the list.
  host.config = { ...defaultConfig, accountMode: "live" };
  // `flattenPreview` goes out as `terminalFlattenWallet`, so the naming rule below can't hold for
  // it.
  const { flattenPreview: _, flattenWallet: __, reprice: ___, ...plain } = engineHandlers.terminal;
  // A member `place` has to arrive as `terminalPlace`. The names come from the handlers
  // themselves, so a new member is held to the rule without a change here.
  const methods = Object.keys(plain).map((name) => `terminal${name[0]?.toUpperCase()}${name.slice(1)}`);
  for (const name of Object.keys(plain)) await host.ask(`terminal.${name}`);
  expect(host.sent.map(([method]) => method)).toEqual(methods);
});

it("fails only what can't be answered without an engine, and asks a stopped one nothing", async () => {
  host.isRunning = false;
  const failures: Record<string, string> = {};
  // Walks through the handlers as they are, so a group or member added later is tested too. Each
  // is called without arguments and has to cope with that.
  for (const [group, members] of Object.entries(engineHandlers)) {
    for (const name of Object.keys(members)) {
      // Only a rejected request lands in `failures`; an answer of `{ ok: false }` counts as
      // answered.
      await host.ask(`${group}.${name}`).catch((error) => {
        failures[`${group}.${name}`] = error.message;
      });
    }
  }
  const scriptMembers = "save delete setEnabled setAssets setDryRun shadowOrders validate contextPack docs";
  // The comparison is exact in both directions: a member that starts to throw fails the test, and
  // so does a listed one that stops throwing.
  expect(failures).toEqual({
    ...Object.fromEntries(scriptMembers.split(" ").map((name) => [`scripts.${name}`, "Backend not running"])),
    "ai.scoreboard": backendDownText("the forecast scoreboard"),
    "mcp.rotateToken": "Unknown agent. Refresh the page and try again.",
  });
  expect(host.sent).toEqual([]);
});

// `toMatchObject` compares just the fields given here; the full records may hold more.
// `mcp.decide` with "nonsense" shows the order of checks: a stopped engine is reported before the
// id is looked at.
it.each<[member: string, args: unknown[], answer: object]>([
  ["data.account", [], { backendDown: true, startBankrollUsd: 250 }],
  ["terminal.discover", [{ column: "closing" }], { column: "closing", rows: [] }],
  ["terminal.book", ["c1", "no"], { conditionId: "c1", tokenSide: "no" }],
  ["terminal.history", ["c1"], { side: "yes", interval: "1d" }],
  ["terminal.place", [{}], { ok: false, message: backendDownText("this order") }],
  ["trading.flatten", [], { ok: false, message: "Backend not running" }],
  ["perps.board", [], { fetchedAt: expect.any(Number) }],
  ["ai.listModels", ["acme"], { ok: false, message: "Unknown AI provider." }],
  ["ai.checkProvider", ["OPENAI"], { provider: "openai", message: backendDownText("the provider check") }],
  ["mcp.decide", ["nonsense", true], { ok: false, message: backendDownText("the approval") }],
  ["remote.unpair", ["telegram", "7"], { ok: false, paired: [] }],
  ["mcp.closeAgentPaper", ["no id"], { message: "Unknown agent. Refresh the page and try again." }],
])("%s of %j answers its own record while the engine is down", async (member, args, answer) => {
  host.isRunning = false;
  // The 250 differs from the default on purpose of the first row: `data.account` has to take its
  // bankroll from the settings when no engine can tell it.
  host.config = { ...defaultConfig, startBankrollUsd: 250 };
  expect(await host.ask(member, ...args)).toMatchObject(answer);
});

// Covers the edges of what is accepted: a space inside a key, a key of 401 characters, an id of 0,
// and 2 ** 53, the first integer past the safe range. The default mode is Paper, so `mcp.decide`
// must check the id before the mode, or these rows would get the text about the mode.
it.each<[member: string, message: string, args: unknown[]]>([
  ["ai.setKey", "That AI provider does not take a key.", ["ollama", "k3y"]],
  ["ai.setKey", "That does not look like an API key — nothing was saved.", ["openai", "k 3y"]],
  ["ai.setKey", "That does not look like an API key — nothing was saved.", ["openai", "k".repeat(401)]],
  ["mcp.decide", "No such agent order.", [0, true]],
  ["mcp.decide", "No such agent order.", [2 ** 53, true]],
  ["mcp.settleUnknown", "No such agent order.", ["first"]],
  ["mcp.copyHttpSnippet", "Unknown agent. Refresh the page and try again.", ["stranger"]],
])("%s refuses bad input: %s", async (member, message, args) => {
  expect(await host.ask(member, ...args)).toEqual({ ok: false, message });
  expect(host.sent).toEqual([]);
});

// An `EngineError` is a reply that says no, so its text may reach the page; a plain `Error` means
// that no reply came. "Unknown method: paperReset" is replaced by the fallback, because the
// engine's own words would tell a user nothing.
it.each<[member: string, args: unknown[], error: Error, answer: unknown]>([
  ["trading.cancelAllOpen", [], new EngineError("[venue] busy"), { ok: false, message: "[venue] busy" }],
  ["health.check", [true], new Error("RPC healthCheck timed out after 90000ms"), null],
  ["autopilot.status", [], new Error("backend exited"), null],
  ["mcp.seen", [], new Error("RPC mcpSeen timed out after 10000ms"), { clients: [] }],
  [
    "paper.reset",
    [],
    new EngineError("Unknown method: paperReset"),
    { ok: false, message: "The paper account could not be reset." },
  ],
  ["mcp.closeAgentPaper", ["default"], new EngineError("no bids"), { ok: false, message: "no bids" }],
])("%s of %j turns %s into %j", async (member, args, error, answer) => {
  host.reply = error;
  expect(await host.ask(member, ...args)).toEqual(answer);
});

it.each(["trading.cancelAllOpen", "mcp.closeAgentPaper"])(
  "%s without an answer has an unknown outcome",
  async (member) => {
    // A plain `Error`, not an `EngineError`: the engine may have acted before the time ran out, so
    // the handler must reject instead of answering `ok: false`. The "default" below matters only
    // to `mcp.closeAgentPaper`, which needs an agent.
    host.reply = new Error("RPC timed out after 30000ms");
    await expect(host.ask(member, "default")).rejects.toThrow("The outcome is unknown.");
  },
);

it.each(
  "autopilot.runNow perps.flatten perps.link credentials.save terminal.sellPosition terminal.standing".split(
    " ",
  ),
)("%s reads as refused while it has to wait for the engine", async (member) => {
  host.reply = new EngineError("Waiting for the engine. Nothing was sent.");
  // Some of these members answer with a record and others throw. A thrown error is brought into
  // the same shape, and passes as a refusal only if `classifyFailure` recognizes it as an error
  // reply from its text.
  const answer = await host.ask(member).catch((error) => ({
    ok: classifyFailure(String(error)) !== "errorReply",
    message: error.message,
  }));
  expect(answer).toMatchObject({ ok: false, message: "Waiting for the engine. Nothing was sent." });
});

it("starts no run of Autopilot before the engine has the newest settings", async () => {
  const asked = host.ask("autopilot.runNow");
  // Read before anything is awaited: the settings have been announced by then, but the request
  // itself has not left.
  expect([host.announced, host.sent]).toEqual([["sent"], []]);
  await asked;
  expect(host.sent).toHaveLength(1);
});

it("calls Autopilot running as long as an unanswered request may start a run, also after its time-out", async () => {
  vi.useFakeTimers();
  // Registered up front so that real timers return even when an expectation fails halfway.
  onTestFinished(() => void vi.useRealTimers());
  let answer = (_reply: object) => {};
  // Hands the promise's `resolve` to `answer`, which keeps the run unanswered until the test calls
  // it.
  host.reply = new Promise<object>((resolve) => (answer = resolve));
  const asked = host.ask("autopilot.runNow");
  // Lets the queued promise steps run, so `autopilot.runNow` goes out and takes the pending reply.
  // If `host.reply` changed before that, it would get the answer meant for the status.
  await vi.advanceTimersByTimeAsync(0);
  host.reply = { running: false };
  // The engine says `running: false`, but the open request outweighs it.
  expect(await host.ask("autopilot.status")).toEqual({ running: true });
  // Passes the time that the handler waits for a run. The page gets its answer, yet the request
  // stays open, so the status below still has to be true.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(await asked).toMatchObject({ ok: false, message: expect.stringContaining("may still start") });
  expect(await host.ask("autopilot.status")).toEqual({ running: true });
  // The late answer settles the request, and from here on the engine's own `running: false`
  // counts.
  answer({ ok: true, message: "" });
  await vi.advanceTimersByTimeAsync(0);
  expect(await host.ask("autopilot.status")).toEqual({ running: false });
});

// Each member takes a last argument that tells whether its window shows Paper.
it.each<[member: string, order: unknown[]]>([
  ["autopilot.runNow", []],
  ["terminal.sellPosition", [{ size: 5 }]],
  ["terminal.standing", [{ action: "add" }]],
])("%s is sent only in the mode that its window shows", async (member, order) => {
  for (const accountMode of ["paper", "live"] as const) {
    host.config = { ...defaultConfig, accountMode };
    // The flag contradicts the mode here: in "live" the window claims Paper, and in "paper" it
    // claims live.
    const late = await host.ask(member, ...order, accountMode === "live");
    expect(JSON.stringify(late)).toContain("Nothing was sent");
    // `splice(0)` reads the list and empties it, so the next check counts only its own requests.
    expect(host.sent.splice(0)).toEqual([]);
    await host.ask(member, ...order, accountMode === "paper");
    expect(host.sent.splice(0)).toHaveLength(1);
  }
});

it.each<[member: string, args: unknown[], sent: unknown[]]>([
  ["terminal.place", [{ size: 5 }], ["terminalPlace", { order: { size: 5 } }]],
  ["mcp.decide", [12, true], ["mcpDecide", { id: 12, approve: true }, 60_000]],
])("%s spends nothing once the app is in Paper, however late its window asks", async (member, args, sent) => {
  expect(await host.ask(member, ...args)).toMatchObject({
    ok: false,
    message: expect.stringContaining("Nothing was sent"),
  });
  expect(host.sent).toEqual([]);
  // The same request goes through once the mode is live, which proves that the mode alone held it
  // back.
  host.config = { ...defaultConfig, accountMode: "live" };
  await host.ask(member, ...args);
  expect(host.sent).toEqual([sent]);
});

it("lets an engine's error fail a reading", async () => {
  host.reply = new Error("backend exited");
  // A reading has no harmless substitute while the engine runs, so the failure reaches the page
  // instead of an empty list that would look like no positions.
  await expect(host.ask("data.positions")).rejects.toThrow("backend exited");
});

it("names an agent's server as it stands in the clients' files, whatever the engine calls it", async () => {
  host.config = { ...defaultConfig, mcpAgents: [{ ...defaultAgent(), id: "0a1b2c3d", name: "Night Owl" }] };
  host.reply = { agents: [{ id: "0a1b2c3d", serverName: "owl" }] };
  // The expected name is built from the agent's settings: "Night Owl" becomes `night-owl`,
  // followed by the first six characters of its id. The engine's "owl" is replaced.
  expect(await host.ask("mcp.status")).toMatchObject({
    agents: [{ serverName: "tavrek-wendrel-night-owl-0a1b2c" }],
  });
});

it("unwraps the credentials of the current network, unless the engine sends no networks", async () => {
  const mainnet = { env: "mainnet", hasWalletKey: true };
  host.reply = { current: "mainnet", mainnet };
  // `toBe` asks for the very record inside the envelope. In the second half the reply has no
  // `current`, so it is passed on whole.
  expect(await host.ask("credentials.status")).toBe(mainnet);
  host.reply = mainnet;
  expect(await host.ask("credentials.status")).toBe(mainnet);
});

it("takes no odd answer for that of an engine without a wallet", async () => {
  // The envelope is in order but the record inside lacks the expected fields. It has to fail,
  // since showing it would read as "no wallet key".
  host.reply = { current: "mainnet", mainnet: { odd: 1 } };
  await expect(host.ask("credentials.status")).rejects.toThrow(/wallet/);
});

it("notes that a key was saved or cleared, never the key, and nothing when the engine refused it", async () => {
  host.reply = { ok: false, message: "rejected" };
  await host.ask("ai.setKey", "openai", "s3cret");
  expect(host.logged).toEqual([]);

  host.reply = { ok: true, message: "" };
  await host.ask("ai.setKey", "openai", "s3cret");
  // A key of nothing but a space counts as clearing, so it is logged with other words than a saved
  // one.
  await host.ask("ai.setKey", "openai", " ");
  expect(host.logged).toMatchObject([
    { level: "INFO", source: "app", msg: "openai API key saved" },
    { level: "INFO", source: "app", msg: "openai API key cleared" },
  ]);
});

it("switches trading while the engine is down: saved first, then shown, then sent", async () => {
  host.isRunning = false;
  expect(await host.ask("trading.setEnabled", true)).toMatchObject({ ok: true });
  expect(host.config.enableTrading).toBe(true);
  // The order is the point: a switch that was shown or sent before it was saved could be lost
  // again.
  expect(host.announced).toEqual(["saved", "shown", "sent"]);
});

it("reveals exported research only where the engine names its folder", async () => {
  await host.ask("trading.exportData");
  // The default reply names no `dir`, so no folder may open.
  expect(shell.showItemInFolder).not.toHaveBeenCalled();
  host.reply = { dir: "/data/research" };
  expect(await host.ask("trading.exportData")).toBe(host.reply);
  expect(shell.showItemInFolder).toHaveBeenCalledWith("/data/research");
});

it("notes which files of an AI client were written, or that none was", async () => {
  const folder = mkdtempSync(join(tmpdir(), "codex-"));
  // Points the Codex client at a temporary folder, so the test can't touch the real settings of
  // whoever runs it.
  vi.stubEnv("CODEX_HOME", folder);
  await host.ask("mcp.install", "codex", "default");
  await host.ask("mcp.install", "vscode", "default");
  // No such client is known, so the handler returns before it logs; that is why two entries are
  // expected for three requests.
  await host.ask("mcp.install", "emacs", "default");
  // Cleans up before the expectations, so a failing one leaves neither the variable nor the folder
  // behind.
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
  expect(host.logged).toMatchObject([
    {
      level: "INFO",
      msg: `codex config for agent default written: ${join(folder, "config.toml")}`,
    },
    { level: "WARN", msg: "vscode config for agent default not written" },
  ]);
});

it("copies the HTTP examples past the page, which never sees their token", async () => {
  host.reply = { text: "curl -H 'Authorization: t0ken'", message: "ready" };
  // The text with the token goes to the clipboard only; the answer is searched as JSON so that no
  // nested field can carry it to the page.
  const answer = await host.ask("mcp.copyHttpSnippet", "default");
  expect(clipboard.writeText).toHaveBeenCalledWith("curl -H 'Authorization: t0ken'");
  expect(JSON.stringify(answer)).toMatch(/Copied the HTTP examples for Default/);
  expect(JSON.stringify(answer)).not.toContain("t0ken");

  host.reply = { text: "" };
  expect(await host.ask("mcp.copyHttpSnippet", "default")).toMatchObject({ ok: false });
});

it.each<[member: string, args: unknown[], later: string, laterArgs: unknown[]]>([
  ["credentials.save", [{}], "credentials.clear", []],
  ["remote.setToken", ["telegram", "new"], "remote.setToken", ["telegram", ""]],
  ["ai.setKey", ["openai", "sk-new"], "ai.setKey", ["openai", ""]],
])("a slow %s of %j doesn't undo what was deleted after it", async (member, args, later, laterArgs) => {
  let answer = (_reply: object) => {};
  host.reply = new Promise<object>((resolve) => (answer = resolve));
  // Both are asked without waiting, so the second arrives while the first is still unanswered.
  const answers = [host.ask(member, ...args), host.ask(later, ...laterArgs)];
  // `setImmediate` fires after the waiting promise steps have run. A second request that did not
  // queue would have been sent by now, and the count below would be 2.
  await new Promise(setImmediate);
  expect(host.sent).toHaveLength(1);
  answer({ ok: true });
  expect(await Promise.all(answers)).toMatchObject([{ ok: true }, { ok: true }]);
  expect(host.sent).toHaveLength(2);
});
