/*
 * Checks the wording and staging of activity, from single labels up to whole beats. Tables of
 * cases feed the text helpers, then toolCallBeat and activityBeat, and a last test steps runner
 * timetables through the hours. The staging tables spread a few fields over shared sample events,
 * so each row shows just what matters to it. Those samples are never changed, which leaves the
 * cases independent of their order.
 */
import { expect, it } from "vitest";
import type { AgentCallEvent, AgentMessageEvent } from "#ui/shell/activity/activityEvents";
import { shortMarketLabel } from "../shortMarketLabel";
import { activityBeat } from "./activityBeat";
import { clipText, refusalReason, shortStrategyName } from "./activityTexts";
import type { RoomBeat } from "./roomBeat";
import { activeRunnerSlots, changedRunnerSlots, runnerSlotText } from "./runnerSlots";
import type { BacktestEvent, ManualOrderEvent, ScriptEvent, StagedEvent } from "./stagedEvents";
import { toolCallBeat } from "./toolCallBeat";

// Each row is id, title and expected label. "Solar" must not be taken for the coin SOL, and
// "theory" must keep its "the". The 24 letters fit whole, while 25 whales are cut to 23 and an
// ellipsis, so the limit counts whole emoji although each takes two UTF-16 units. A blank title
// falls back to the id, shortened in the middle if it is long.
it.each([
  ["x", "Bitcoin Up or Down - July 5, 3PM ET", "BTC"],
  ["x", "Solar output Up or Down", "Solar output Up or Down"],
  ["x", "Will the Lakers win tonight?", "Lakers win"],
  ["x", "Will BTC hit 100k by December 31?", "BTC hit 100k"],
  ["x", "Will there be a recession in 2027?", "recession"],
  ["x", "Will Anna beat the theory?", "Anna beat theory"],
  ["x", "a".repeat(24), "a".repeat(24)],
  ["x", "🐋".repeat(25), `${"🐋".repeat(23)}…`],
  [`0xabcd${"0".repeat(32)}1234`, " ", "0xabcd…1234"],
  ["abc", "abc", "abc"],
  [null, null, "market"],
])("shortens the market %s, %s", (id, title, label) => {
  expect(shortMarketLabel(id, title)).toBe(label);
});

// The second reason fits two patterns, "the user's" and "approval", and so pins the order of the
// phrase table. The fourth fits none and comes back as its own text on one line.
it.each([
  ["That forecast is older than 30 minutes.", "no recent forecast"],
  ["That is the user's order and needs approval", "not the agent's to touch"],
  ["The agent already holds 3 positions", "position cap reached"],
  ["Something\n  else", "Something else"],
  [null, "no reason given"],
])("words the refusal %j", (reason, phrase) => {
  expect(refusalReason(reason)).toBe(phrase);
});

it("shortens names and texts", () => {
  expect(shortStrategyName("★ BTC 15m Late Favorite — tuned (v2)")).toBe("Late Favorite");
  expect(shortStrategyName("A very long winded strategy name")).toBe("strategy name");
  // The ellipsis counts towards the limit: 63 letters and "…" make 64.
  expect(clipText("x".repeat(70), 64)).toBe(`${"x".repeat(63)}…`);
});

/**
 * The cast allows fields to be left out. With no tool named, this call lands in the bridge.
 */
const call = { kind: "agentCall", call: "call", outcome: "ok", summary: "buy 5 YES" } as AgentCallEvent;

// Some rows rest on fallbacks: backtest_perps isn't listed but goes to the backtest room by its
// prefix, and close_position goes to the bridge. The live mode of backtest_perps isn't shown, as
// only the desk writes it. Suppressed calls are counted in the log and not in the bubble.
it.each<[Partial<AgentCallEvent>, Partial<RoomBeat>]>([
  [{ call: "connect" }, { room: "bridge", log: "👋 Ada connected", connect: true }],
  [
    { tool: "place_order", mode: "paper", suppressed: 3 },
    { room: "desk", text: "📡 PAPER buy 5 YES", log: "🤖 Ada · PAPER buy 5 YES (+3 more calls)" },
  ],
  [
    { tool: "place_order", outcome: "refused", reason: "Over the per-order cap of $5" },
    { room: "vault", text: "⛔ refused: over the per-order cap", run: true, tone: "loss" },
  ],
  [
    { tool: "get_market", outcome: "error" },
    { room: "research", text: "⚠ get_market failed" },
  ],
  [
    {
      tool: "record_forecast",
      conditionId: "c",
      title: "Will it rain?",
      fairCents: 61.6,
      edgeCents: -0.3,
      side: "no",
    },
    { room: "bridge", log: "🤖 Ada · it rain · forecast 62¢ · edge −0.3¢ NO" },
  ],
  [{ tool: "record_forecast" }, { text: "🎯 forecast no number · no side offered" }],
  [
    { tool: "backtest_perps", mode: "live" },
    { room: "backtest", text: "🧪 buy 5 YES" },
  ],
  [
    { tool: "close_position", summary: null },
    { room: "bridge", text: "🎯" },
  ],
])("stages the tool call %j", (fields, beat) => {
  // Only the fields named in a row are compared, so a beat may hold more than the row says.
  expect(toolCallBeat({ ...call, ...fields }, "Ada")).toMatchObject(beat);
});

// A label that already starts with the robot must not get a second one.
it("writes an agent's own robot once", () => {
  expect(toolCallBeat(call, "🤖 Ada").log).toBe("🤖 Ada · buy 5 YES");
});

const message: AgentMessageEvent = {
  kind: "agent",
  mode: "action",
  message: "hi",
  approvalId: null,
  decision: null,
};
/**
 * A gain with a t-statistic under 2, so the sample passes but is marked as noise.
 */
const backtest: BacktestEvent = {
  kind: "backtest",
  engine: "15m",
  strategy: "Fade",
  days: 7,
  trades: 1200,
  netCents: 0.5,
  t: 1.4,
  equity: [],
};
const script: ScriptEvent = {
  kind: "script",
  id: "s",
  name: "Dip",
  op: "saved",
  ok: false,
  errors: 1,
  detail: null,
};
/**
 * The action is null on purpose: the expected text still says SELL, which has to come from the op
 * "close".
 */
const order: ManualOrderEvent = {
  kind: "manualOrder",
  op: "close",
  ok: true,
  conditionId: "c",
  title: "Will it rain?",
  action: null,
  side: null,
  message: "",
  filled: 5,
  avgCents: 61.6,
  status: null,
};

// The message rows differ in one or two fields to show what decides the room. A live message sends
// a capsule from the desk and a paper one doesn't, while a pending approval goes to the bridge
// even in live mode. "ENABLED" and "enabled" differ only in case, yet get different tones.
it.each<[StagedEvent, Partial<RoomBeat>]>([
  [
    { ...message, mode: "live", approvalId: 4 },
    { room: "bridge", text: "🛂 agent asks approval #4" },
  ],
  [
    { ...message, approvalId: 4, decision: "approved" },
    { log: "🛂 approval #4 approved · hi", tone: "win" },
  ],
  [
    { ...message, mode: "live" },
    { room: "desk", capsule: true, agentOrder: true },
  ],
  [
    { ...message, mode: "paper" },
    { room: "desk", capsule: false },
  ],
  [
    { ...message, message: "Autopilot run FAILED in a script" },
    { room: "bridge", tone: "loss" },
  ],
  [
    { ...message, message: "Script ENABLED" },
    { room: "forge", tone: "gold" },
  ],
  [
    { ...message, message: "script enabled" },
    { room: "forge", tone: "forge" },
  ],
  [backtest, { text: "🧪 15m · Fade · 7d · 1,200 trades · +0.50¢/sh ✓ (t=1.4, noise)", pass: true }],
  [
    { ...backtest, trades: 1, netCents: -3.2 },
    { stamp: "−3.2¢/sh ✗", tone: "loss" },
  ],
  [
    { ...backtest, trades: 0 },
    { stamp: "NO TRADES", pass: null },
  ],
  [script, { text: '🔨 saved "Dip" · 1 error — disabled', tone: "loss" }],
  [order, { text: "🖐 MANUAL SELL it rain · filled 5× @62¢", capsule: true }],
  [
    { kind: "halt", scope: "daily", reason: "down $50" },
    { room: "vault", alarm: true },
  ],
])("stages the event %j", (event, beat) => {
  expect(activityBeat(event)).toMatchObject(beat);
});

it.each<StagedEvent>([
  { ...order, op: "cancel", ok: false },
  { ...message, mode: "live", isRefused: true },
])("neither sends nor posts what was refused (%#)", (event) => {
  const beat = activityBeat(event);
  // Expecting the tone "loss" also proves that there is a beat, since a missing one would give
  // undefined here too.
  expect([beat?.tone, beat?.capsule, beat?.board]).toEqual(["loss", undefined, undefined]);
});

it("announces a runner only when its slot changes", () => {
  // The runner has no name and its slot has none either, so the texts fall back to its coins and
  // to "unnamed slot".
  const runners = [
    { id: "r", enabled: true, coins: ["BTC", "ETH"], schedule: [{ startHour: 2, endHour: 4 }] },
  ];
  // Compares each hour with the one before it, as a view would when the hour turns.
  const announcedAt = (hour: number) =>
    changedRunnerSlots(activeRunnerSlots(runners, hour - 1), activeRunnerSlots(runners, hour)).map((slot) =>
      runnerSlotText(slot, hour),
    );
  // The slot covers hours 2 and 3, because its end is excluded. Hours 1, 3 and 5 equal the hour
  // before them and announce nothing.
  expect([1, 2, 3, 4, 5].flatMap(announcedAt)).toEqual([
    "⏰ 02:00 UTC BTC/ETH → unnamed slot",
    "⏰ 04:00 UTC BTC/ETH → idle (no slot)",
  ]);
});
