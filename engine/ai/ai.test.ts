/*
 * Drives the AI features through a test world: most tests start one, send it calls or a changed
 * config, move its clock with `advance` and then read replies, events or saved files. Only the
 * mission test does without an engine and hands texts straight to `mayTrade`. No run or check
 * happens by itself in real time, so what a test sees depends on how far it has moved the clock. A
 * config change has to go through `applyConfig` with the whole config, hence the spreads of the
 * current one.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import { aiProviderIds } from "#model/ai/aiProviderId";
import type { AppConfig } from "#model/config/appConfig";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { MINUTE_MS } from "../world/time";
import { mayTrade } from "./autopilotRunner";

const aiKey = "made-up-key-of-practice";
const botToken = "made-up-token-of-a-bot";

// A mission needs a trading word and must hold no ban. "Most runs end without a trade" passes,
// since "without" is not among the words that start a ban. "Sell what looks weak, but open nothing
// new" has its trading word, yet "open nothing" outweighs it. The last mission fails for want of
// any trading word.
test.each([
  ["", true],
  ["Trade on paper only where the edge is real. Most runs end without a trade.", true],
  ["Forecast a few markets and never place an order.", false],
  ["Do not trade, only research.", false],
  ["Sell what looks weak, but open nothing new.", false],
  ["Read the rules and report.", false],
])("the mission %j may trade: %s", (mission, isAllowed) => {
  expect(mayTrade(mission)).toBe(isAllowed);
});

test("made-up keys and tokens are taken, and leave no trace", async () => {
  const folder = mkdtempSync(join(tmpdir(), "practice-"));
  try {
    const engine = startTestWorld({ folder, pastDays: 0 });
    // Ollama needs no key, so storing one is refused, while the same key is taken for a cloud
    // provider.
    expect(await engine.call("aiSetKey", { provider: "ollama", key: aiKey })).toMatchObject({ ok: false });
    expect(await engine.call("aiSetKey", { provider: "anthropic", key: aiKey })).toMatchObject({ ok: true });
    await engine.call("remoteSetToken", { platform: "telegram", token: botToken });
    const { keys } = await engine.call("aiStatus", {});
    const { telegram } = await engine.call("remoteStatus", {});
    expect([keys.anthropic, telegram]).toMatchObject([
      { present: true, masked: "…tice" },
      { hasToken: true },
    ]);

    // The files are read right after this, so whatever is still waiting to be saved has to be
    // written first.
    engine.world.saved.flush();
    const files = readdirSync(join(folder, "data", "practice"));
    const written = files.map((name) => readFileSync(join(folder, "data", "practice", name), "utf8"));
    const trace = JSON.stringify([written, engine.logs, keys, telegram]);
    // The last four characters are left out of the search because the mask shows them on purpose.
    // The shared beginning is left out too, so that the match rests on the part that tells the
    // secrets apart.
    for (const secret of [aiKey, botToken]) expect(trace).not.toContain(secret.slice(8, -4));
  } finally {
    // Runs after a failed expectation as well, so no folder stays behind in the system's temp
    // directory.
    rmSync(folder, { recursive: true });
  }
});

test("every provider answers, and cloud ones only with a key and a network", async () => {
  const engine = startTestWorld({ pastDays: 0, config: { terminalOfflineMode: true } });
  const check = async () => {
    // `Promise.all` keeps the order of `aiProviderIds`, so the lists below can be compared in a
    // fixed order.
    const replies = await Promise.all(
      aiProviderIds.map((provider) => engine.call("aiCheckProvider", { provider })),
    );
    return replies.filter(({ ok }) => ok).map(({ provider }) => provider);
  };
  expect(await check()).toEqual(["ollama", "lmstudio"]);
  await engine.call("aiSetKey", { provider: "anthropic", key: aiKey });
  // The key changes nothing yet: offline mode blocks a cloud provider whether or not it has one.
  expect(await check()).toEqual(["ollama", "lmstudio"]);
  engine.world.applyConfig({ ...engine.world.config, terminalOfflineMode: false });
  // Back online, the other cloud providers still fail, each for its missing key.
  expect(await check()).toEqual(["anthropic", "ollama", "lmstudio"]);
});

test("a check recommends the model that an empty choice runs, not the configured one", async () => {
  // The configured id is deliberately none of the provider's own, so a check that echoed the
  // setting would return "typed-model" and fail the comparison below.
  const engine = startTestWorld({ pastDays: 0, config: { aiProvider: "ollama", aiModel: "typed-model" } });
  const { model } = await engine.call("aiCheckProvider", { provider: "ollama" });
  engine.world.applyConfig({ ...engine.world.config, aiModel: "" });
  expect(await engine.call("aiStatus", {})).toMatchObject({ model });
});

test("a reading gives a direction and names no figure", async () => {
  const engine = startTestWorld({ pastDays: 0, config: { aiEnabled: true, aiProvider: "ollama" } });
  const leans = new Set<string | null>();
  for (const { conditionId } of engine.world.markets.listOpen()) {
    const { lean, summary, reasoning, resolutionNotes } = await engine.call("aiAnalyze", { conditionId });
    expect(summary).toContain("Practice");
    // Any digit at all fails, even one in a resolution note, because a figure could pass for a
    // probability.
    expect([summary, ...reasoning, ...resolutionNotes].join()).not.toMatch(/\d/);
    leans.add(lean);
  }
  // Compared as sets, so the order and number of markets don't matter, but the open markets must
  // between them produce all four leanings.
  expect(leans).toEqual(new Set(["cheap", "rich", "fair", "no_view"]));
});

/**
 * Switches Autopilot on by a config change after the start, as a user would. With `pastDays` at 0
 * no earlier runs are drawn, so the counts in the tests cover just the runs started here.
 */
async function startAutopilot(config = {}): Promise<TestWorld> {
  const engine = startTestWorld({ pastDays: 0, config: { aiProvider: "ollama", aiModel: "", ...config } });
  engine.world.applyConfig({ ...engine.world.config, autopilotEnabled: true });
  return engine;
}

test("Autopilot runs on its schedule until the day's runs are used", async () => {
  const engine = await startAutopilot({
    autopilotIntervalMin: 10,
    autopilotMaxRunsPerDay: 3,
    autopilotMaxSteps: 4,
  });
  // The first run is due after two seconds and two more follow at intervals of ten minutes. The
  // starts due from about minute 30 on meet the limit of three.
  engine.advance(60 * MINUTE_MS);
  const { runs = [], blockedReason, today, running } = await engine.call("autopilotStatus", {});
  expect([runs.length, today?.runs, running]).toEqual([3, 3, false]);
  expect(blockedReason).toContain("3 runs");
  // Runs come newest first, so after `slice(1)` the entry at `runs[index]` is the one that started
  // next after `run`, and the gaps are positive.
  const gaps = runs
    .slice(1)
    .map((run, index) => Date.parse(runs[index]?.startedAt ?? "") - Date.parse(run.startedAt));
  // The schedule is checked once a second, so a start can be slightly late; rounding to minutes
  // absorbs that.
  expect(gaps.map((gapMs) => Math.round(gapMs / MINUTE_MS))).toEqual([10, 10]);
  expect(Math.max(...runs.map(({ steps }) => steps))).toBe(4);
  const calls = engine.events("mcp:toolCall");
  // Each step of a run makes one tool call and emits one event, so both sums must agree.
  expect(calls).toHaveLength(runs.reduce((sum, { steps }) => sum + steps, 0));
  expect(calls.every(({ client }) => client.startsWith("Autopilot"))).toBe(true);
  // A start by hand is held to the same daily limit as the schedule.
  expect(await engine.call("autopilotRunNow", {})).toMatchObject({ ok: false });
});

test("the limit of a day blocks no run that is due after midnight UTC", async () => {
  const engine = startTestWorld({
    pastDays: 0,
    startAt: Date.UTC(2026, 2, 4, 23, 30),
    config: { aiProvider: "ollama", aiModel: "", autopilotIntervalMin: 15, autopilotMaxRunsPerDay: 1 },
  });
  engine.world.applyConfig({ ...engine.world.config, autopilotEnabled: true });
  const outlooks = [];
  // The clock is read at 23:35, 23:50 and 00:05. At 23:45 the limit of one run blocks the start,
  // but the due time moves on to 00:00, which belongs to a new day, so the block is already gone
  // at 23:50.
  for (const minutes of [5, 15, 15]) {
    engine.advance(minutes * MINUTE_MS);
    const { nextRunAt, blockedReason, runs } = await engine.call("autopilotStatus", {});
    outlooks.push([nextRunAt?.slice(11, 16), blockedReason !== null, runs?.length]);
  }
  expect(outlooks).toEqual([
    ["23:45", true, 1],
    ["00:00", false, 1],
    ["00:15", true, 2],
  ]);
});

test("a run that lasts past midnight UTC ends at the token budget like any other", async () => {
  // The clock starts five seconds before midnight at a year's end, so the year in `finishedAt`
  // proves that the run went past it. Each step adds at least 3,580 tokens and 900 more per
  // earlier step, so 50,000 are used up after seven or eight steps of one to two seconds each.
  const engine = startTestWorld({
    pastDays: 0,
    startAt: Date.UTC(2026, 11, 31, 23, 59, 55),
    config: { aiProvider: "ollama", aiModel: "", autopilotDailyTokenBudget: 50_000 },
  });
  await engine.call("autopilotRunNow", {});
  engine.advance(2 * MINUTE_MS);
  const { runs } = await engine.call("autopilotStatus", {});
  expect(runs).toMatchObject([{ status: "budget", finishedAt: expect.stringMatching(/^2027/) }]);
});

test("switching Autopilot off stops the run in progress at its next step", async () => {
  const engine = await startAutopilot();
  // The first run starts after two seconds, so at five it is under way.
  engine.advance(5000);
  expect(await engine.call("autopilotStatus", {})).toMatchObject({ running: true });
  engine.world.applyConfig({ ...engine.world.config, autopilotEnabled: false });
  engine.advance(10 * MINUTE_MS);
  expect(await engine.call("autopilotStatus", {})).toMatchObject({
    running: false,
    nextRunAt: null,
    runs: [{ status: "stopped" }],
  });
});

test("Autopilot costs nothing, whatever the model's price", async () => {
  // Keeps the default past, unlike the other worlds here, so that the runs drawn from before the
  // start are checked for their cost too.
  const engine = startTestWorld({ config: { aiProvider: "anthropic", autopilotEnabled: true } });
  await engine.call("aiSetKey", { provider: "anthropic", key: aiKey });
  engine.advance(MINUTE_MS);
  const { runs = [], today } = await engine.call("autopilotStatus", {});
  expect(runs.length).toBeGreaterThan(5);
  // The set shrinks to a single 0 only if today's sum and every run cost nothing; a missing
  // `today` would add `undefined` and fail.
  expect(new Set([today?.costUsd, ...runs.map(({ costUsd }) => costUsd)])).toEqual(new Set([0]));
});

test("without a key no run starts, and the user reads why", async () => {
  const engine = await startAutopilot({ aiProvider: "gemini" });
  // Many due times pass in two hours, and none may leave even a failed run in the record.
  engine.advance(2 * 60 * MINUTE_MS);
  const { runs, blockedReason } = await engine.call("autopilotStatus", {});
  expect([runs, blockedReason]).toEqual([[], expect.stringContaining("No Gemini API key")]);
});

// A run ends as "stopped" when its agent is no longer the one chosen and enabled, or when trading
// is switched off. A mere return to paper lets it go on to a normal end, since each step looks up
// the agent's mode afresh.
test.each<[string, Partial<AppConfig>, string]>([
  ["is switched off", { mcpAgents: [{ ...defaultAgent("live"), enabled: false }] }, "stopped"],
  ["gives way to another", { autopilotAgentId: "other" }, "stopped"],
  ["goes back to paper", { mcpAgents: [defaultAgent("paper")] }, "ok"],
  ["goes back to paper with all others", { mcpTradeMode: "paper" }, "ok"],
  ["is stopped with all others", { mcpTradeMode: "off", autopilotEnabled: false }, "stopped"],
])("a run started by hand places no live order once its agent %s", async (_change, change, end) => {
  // Account, agent and the overall trade mode all start out live, so that each row takes away just
  // what it names.
  const engine = startTestWorld({
    pastDays: 0,
    config: {
      aiProvider: "ollama",
      aiModel: "",
      accountMode: "live",
      mcpTradeMode: "live",
      mcpLiveApproval: false,
      mcpAgents: [defaultAgent("live"), { ...defaultAgent("live"), id: "other", name: "Other" }],
    },
  });
  await engine.call("autopilotRunNow", {});
  // The first step comes after one to two seconds, so the change lands in the middle of the run.
  engine.advance(3000);
  engine.world.applyConfig({ ...engine.world.config, ...change });
  engine.advance(5 * MINUTE_MS);
  const { orders } = await engine.call("mcpActivity", { limit: 50 });
  const { runs } = await engine.call("autopilotStatus", {});
  expect([orders.filter(({ mode }) => mode === "live"), runs?.[0]?.status]).toEqual([[], end]);
});
