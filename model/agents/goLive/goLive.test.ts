/*
 * Checks the rules for letting agents trade real money, from settings to the texts that the user
 * reads. The cases start from withDefaultConfig and patch only what they are about, so many
 * expected numbers, such as $50 or 7 open, are defaults of the settings and change with them. The
 * small agents below are shared: one on paper, one live, one live but switched off, and the
 * default agent in several states. The tables cover agent selection, caps and stakes, while single
 * tests run the whole checklist, the list of armed engines and the patch.
 */
import { describe, expect, it } from "vitest";
import { type ConfigPatch, withDefaultConfig } from "../../config/appConfig";
import type { EngineName } from "../../engine/idleReason";
import { type AgentRecord, defaultAgent } from "../agentRecord";
import { agentCapDefaults, agentCapsOf, starterAgentCaps, validateAgentCaps } from "./agentCaps";
import { agentsFreedBy, initialLiveAgentIds, liveAgents, liveAgentsInReach } from "./agentSelections";
import { type AgentsGoLiveInput, agentsGoLiveChecklist, liveAgentsStep } from "./agentsGoLiveChecklist";
import { agentsGoLivePatch, agentsGoLiveSummary } from "./agentsGoLivePatch";
import { armedEngines, switchToLiveText } from "./armedEngines";
import { describeStakes } from "./describeStakes";
import { agentsTradingLive, remoteTradingArmed } from "./tradingModes";

/**
 * The name is the id in capitals, so that expected texts can tell the two apart: id "b" shows up
 * as "B". Fields given by a test win over both.
 */
const agent = (id: string, fields: Partial<AgentRecord> = {}): AgentRecord => ({
  ...defaultAgent(),
  id,
  name: id.toUpperCase(),
  ...fields,
});
const paperA = agent("a");
const liveB = agent("b", { mode: "live" });
/**
 * Its mode says live, yet it must not count anywhere while it is switched off. It catches code
 * that looks at `mode` alone.
 */
const offC = agent("c", { mode: "live", enabled: false });
const liveDefault = defaultAgent("live");
const offDefault = { ...defaultAgent(), enabled: false };

describe("which agents", () => {
  // The base for this group: "default" and "b" are live, "a" is on paper and "c" is off. Neither
  // AI clients nor Autopilot are switched on, so by itself it has live agents but none in reach.
  const live: ConfigPatch = { mcpTradeMode: "live", mcpAgents: [liveDefault, paperA, liveB, offC] };
  const idsOf = (agents: AgentRecord[]) => agents.map(({ id }) => id);

  // A row holds the settings, the ids that are live and the ids that something lets act. AI
  // clients reach both live agents, Autopilot only the one it runs; when that is "a", which is on
  // paper, nobody is in reach.
  it.each([
    [{ ...live, mcpTradeMode: "paper", mcpEnabled: true }, [], []],
    [{ ...live, mcpEnabled: true }, ["default", "b"], ["default", "b"]],
    [live, ["default", "b"], []],
    [{ ...live, autopilotEnabled: true, autopilotAgentId: "" }, ["default", "b"], ["default"]],
    [{ ...live, autopilotEnabled: true, autopilotAgentId: "a" }, ["default", "b"], []],
  ] satisfies [ConfigPatch, string[], string[]][])("are live and in reach (%#)", (patch, all, inReach) => {
    const config = withDefaultConfig(patch);
    expect([idsOf(liveAgents(config)), idsOf(liveAgentsInReach(config))]).toEqual([all, inReach]);
    // The account is not live by default, so no agent trades live yet, however it is set. Once it
    // is, one live agent is enough, even in the third row, where none is in reach.
    expect(agentsTradingLive(config)).toBe(false);
    expect(agentsTradingLive({ ...config, accountMode: "live" })).toBe(all.length > 0);
  });

  // A row holds the settings before, the change and the ids that it newly frees. In the fourth row
  // "default" was free already, so only "c" is reported. In the seventh "b" was free through AI
  // clients too, but is reported because Autopilot now starts to run it. In the last row Autopilot
  // is off, so naming its agent frees nobody.
  it.each([
    [{}, { mcpEnabled: true }, ["default", "b"]],
    [{ accountMode: "paper" }, { mcpEnabled: true }, []],
    [{ mcpLiveApproval: true }, { mcpEnabled: true }, []],
    [{ mcpEnabled: true }, { mcpAgents: [liveDefault, { ...offC, enabled: true }] }, ["c"]],
    [{ mcpEnabled: true }, { mcpAgents: [liveDefault, { ...paperA, enabled: true }] }, []],
    [{ autopilotEnabled: true }, { autopilotAgentId: "b" }, ["b"]],
    [{ mcpEnabled: true, autopilotEnabled: true }, { autopilotAgentId: "b" }, ["b"]],
    [{ mcpEnabled: true }, { autopilotAgentId: "b" }, []],
  ] satisfies [ConfigPatch, ConfigPatch, string[]][])(
    "a change frees to spend unasked (%#)",
    (now, change, ids) => {
      // `now` is spread last, so that a row can take back the live account or the missing
      // approval. Either one alone must empty the result.
      const config = withDefaultConfig({ ...live, accountMode: "live", mcpLiveApproval: false, ...now });
      expect(idsOf(agentsFreedBy(config, change))).toEqual(ids);
    },
  );

  // Live agents that are switched on start ticked. With none of those, a sole enabled agent is
  // ticked in their place, as "a" is in the last row; with two on paper, the choice is left to the
  // user.
  it.each([
    [
      [liveDefault, paperA, liveB, offC],
      ["default", "b"],
    ],
    [[defaultAgent(), paperA], []],
    [[offDefault, paperA, offC], ["a"]],
  ])("are ticked at first (%#)", (mcpAgents, ids) => {
    expect(initialLiveAgentIds(withDefaultConfig({ mcpAgents }))).toEqual(ids);
  });

  // Three agents are enabled, so one tick leaves 2 others and two ticks leave 1. Ticking "c" alone
  // blocks because it is switched off, and ticking "b" before "a" still gives "A, B", the order of
  // the list.
  it.each([
    [[], "block", "Tick at least one agent. Unticked agents keep trading on paper."],
    [["c"], "block", "Tick at least one agent. Unticked agents keep trading on paper."],
    [["b"], "ok", "B goes live; 2 others stay on paper."],
    [["b", "a"], "ok", "A, B go live; 1 other stays on paper."],
    [["b", "a", "default"], "ok", "Default, A, B go live."],
  ])("go live with %j ticked", (ids, state, detail) => {
    expect(liveAgentsStep(withDefaultConfig(live), ids)).toMatchObject({ state, detail });
  });
});

describe("caps", () => {
  it("are those of the settings, and valid as they come", () => {
    expect(agentCapsOf(null)).toEqual(agentCapDefaults);
    expect(agentCapsOf(withDefaultConfig({ mcpMaxPositions: 4 })).mcpMaxPositions).toBe(4);
    // Both sets must pass the validation, or the panel would start out blocked by caps that the
    // user never touched.
    expect([agentCapDefaults, starterAgentCaps].map(validateAgentCaps)).toEqual([null, null]);
  });

  // The first row breaks two caps and expects only the message for the order size, which is
  // checked first. NaN and Infinity test the finite check, since Infinity would pass a bare "at
  // least 1". The position rows lie around the upper limit: 200 passes, 201 and 2.5 do not.
  it.each([
    [{ mcpMaxOrderUsd: 0.99, mcpMaxPositions: 0 }, "Max per order must be at least $1."],
    [{ mcpDailySpendUsd: Number.NaN }, "Max spend per day must be at least $1."],
    [{ mcpDailyLossUsd: Number.POSITIVE_INFINITY }, "Daily loss stop must be at least $1."],
    [{ mcpMaxPositions: 201 }, "Max open positions must be a whole number from 1 to 200."],
    [{ mcpMaxPositions: 2.5 }, "Max open positions must be a whole number from 1 to 200."],
    [{ mcpMaxPositions: 200 }, null],
  ])("%j", (caps, error) => {
    expect(validateAgentCaps({ ...agentCapDefaults, ...caps })).toBe(error);
  });
});

it("is ready for live once nothing blocks", () => {
  const wallet = {
    env: "mainnet",
    hasWalletKey: true,
    hasApiCreds: true,
    address: "0xA",
    addressPreview: "",
  };
  // Chosen to give as many states as possible without a block: the weak record and the missing
  // approval are both confirmed, and the account is still in Paper.
  const input: AgentsGoLiveInput = {
    config: withDefaultConfig({}),
    creds: { current: "mainnet", mainnet: wallet },
    verify: { ok: true, message: "", fingerprint: "0xa|" },
    record: { headline: "Too early to tell.", needsAck: true, tone: "warn" },
    recordAck: true,
    caps: starterAgentCaps,
    approval: false,
    approvalOffAck: true,
    liveAgentIds: ["default"],
    region: null,
  };
  const { steps, ready } = agentsGoLiveChecklist(input);
  // Two warnings and one "apply" are among the steps, so this also pins that neither state holds
  // back going live.
  expect(ready).toBe(true);
  expect(steps.map(({ id, state }) => `${id} ${state}`)).toEqual([
    "keys ok",
    "record warn",
    "agents ok",
    "caps ok",
    "approval warn",
    "env apply",
  ]);
  // Index 3 is the caps step in the order checked above. Moving a step in the checklist breaks
  // both expectations.
  expect(steps[3]?.detail).toBe("$5.00/order · $20.00/day · 3 positions · stop after $10.00 lost in a day");

  // Takes back both confirmations and lowers one cap below $1. The wallet, agents and account
  // steps keep their input, so exactly three steps must block.
  const blocking = {
    recordAck: false,
    caps: { ...starterAgentCaps, mcpMaxOrderUsd: 0.5 },
    approvalOffAck: false,
  };
  const blocked = agentsGoLiveChecklist({ ...input, ...blocking });
  expect(blocked.ready).toBe(false);
  expect(blocked.steps.filter(({ state }) => state === "block").map(({ id }) => id)).toEqual([
    "record",
    "caps",
    "approval",
  ]);
});

// Switches on each engine along with four live agents, one more than the line names, hence "+1".
// There is no line for whole-account powers, as their own switch is not set.
it("names everything that would spend real money", () => {
  const everything = withDefaultConfig({
    enableTrading: true,
    crypto15mEnabled: true,
    copyEnabled: true,
    copyWallets: ["0x1"],
    perpsEnabled: true,
    scriptsLiveEnabled: true,
    autopilotEnabled: true,
    mcpEnabled: true,
    mcpTradeMode: "live",
    mcpLiveApproval: false,
    mcpAgents: [liveDefault, liveB, agent("d", { mode: "live" }), agent("e", { mode: "live" })],
    remoteEnabled: true,
    remoteTradingEnabled: true,
    remoteTelegramEnabled: true,
  });
  expect(armedEngines(everything)).toEqual([
    "Main engine (whales + momentum): auto-trading on, $50 a trade at most, up to 25 open, stops for the day after losing $50",
    "Crypto (up/down markets): trading on, 5 contracts a bet, up to 7 open, stops for the day after losing $50",
    "Copy trading: on (1 wallet), $10 a copy, up to 10 open, stops for the day after losing $50",
    "Perps market maker: quoting on, $100 a quote, up to $300 in a market, stops for the day after losing $50",
    "Scripts: live orders on (armed scripts send real orders)",
    "AI agents LIVE: Default, B, D +1 (approval OFF, Autopilot on)",
    "Remote trading from Discord / Telegram",
  ]);
  // Remote trading needs a channel as well as its two general switches: without Telegram, and with
  // no Discord set, it is not armed.
  expect(remoteTradingArmed({ ...everything, remoteTelegramEnabled: false })).toBe(false);
  // Agents may trade live here and AI clients may reach them, but the default agent is on paper,
  // so there is nothing to warn about.
  expect(armedEngines(withDefaultConfig({ mcpEnabled: true, mcpTradeMode: "live" }))).toEqual([]);
});

/**
 * Both settings are needed for a paired bet. The row that changes the direction to "favorite"
 * shows that the paired switch alone has no effect.
 */
const paired: ConfigPatch = { crypto15mDirectionMode: "model", crypto15mPairedMode: true };
const usualLimits = "up to 7 open, stops for the day after losing $50";

// The streak rows rest on a default growth of 4: 5 contracts become up to 20, and 10% of the
// balance becomes 40%. The other side of a pair may take three times that, which would be 120% and
// is cut to 100%. A loss limit of 0 means no stop, and -12.5 reads as $12.50 because the sign is
// dropped. The 7% row needs the rounding, as 0.07 * 100 is not exactly 7 in floating point.
it.each<[EngineName, ConfigPatch, stakes: string]>([
  [
    "crypto",
    { crypto15mStreakSizing: true, crypto15mDailyLossLimit: 0 },
    "up to 20 contracts a bet, up to 7 open, no daily loss stop",
  ],
  [
    "crypto",
    { crypto15mSizingMode: "balance_pct", crypto15mBalancePct: 0.07 },
    `7% of your balance a bet, ${usualLimits}`,
  ],
  ["crypto", paired, `5 contracts on one side of a bet, up to 15 on the other, ${usualLimits}`],
  ["crypto", { ...paired, crypto15mDirectionMode: "favorite" }, `5 contracts a bet, ${usualLimits}`],
  [
    "crypto",
    {
      ...paired,
      crypto15mSizingMode: "balance_pct",
      crypto15mBalancePct: 0.1,
      crypto15mStreakSizing: true,
    },
    `up to 40% of your balance on one side of a bet, up to 100% on the other, ${usualLimits}`,
  ],
  [
    "copy",
    { copySizingMode: "balance_pct", copyDailyLossLimit: -12.5 },
    "2% of your balance a copy, up to 10 open, stops for the day after losing $12.50",
  ],
  ["scripts", {}, "20 contracts a trade at most, up to 2 open, stops for the day after losing $25"],
])("says what is at stake with %s and %j", (engine, patch, stakes) => {
  expect(describeStakes(engine, withDefaultConfig(patch))).toBe(stakes);
});

// A dot in these patterns does not match a line break, so the explicit \n parts pin where bullets
// and paragraphs begin. The whole-account switch counts only together with agent access, as the
// third and fourth rows show. A null count must not promise that nothing is armed, hence "Nothing
// else" after the notice.
it.each<[ConfigPatch, number | null, RegExp]>([
  [{}, 0, /^Switch to LIVE \(real money\)\?\n\nNothing is armed to trade on its own\./],
  [
    { perpsEnabled: true },
    2,
    /switch:\n {2}• Perps.*\n {2}• Standing stop-losses.*: 2 .*\n\nCancel and turn/,
  ],
  [{ mcpAllowLiveSwitches: true }, 0, /\n\nNothing is armed/],
  [{ mcpAllowLiveSwitches: true, mcpEnabled: true }, 0, /switch:\n {2}• AI agents: may start engines/],
  [{}, null, /\n\nStanding stops are not counted yet.*\n\nNothing else is armed/],
])("asks before Live with %j and %s armed stops", (patch, armedStops, text) => {
  expect(switchToLiveText(withDefaultConfig(patch), armedStops)).toMatch(text);
});

describe("going live", () => {
  const config = withDefaultConfig({ mcpAgents: [defaultAgent(), paperA, liveB, offC] });
  // Picks one agent on paper and one that is switched off, so the pick is valid through "a" alone.
  // The caps equal the stored ones, so a test sees only the cap that it changes.
  const choices = { caps: agentCapDefaults, approval: true, approvalOffAck: false, liveAgentIds: ["a", "c"] };

  it("writes only what changes, and puts every agent that is not picked or is switched off on paper", () => {
    const caps = { ...agentCapDefaults, mcpMaxPositions: 3 };
    // A null patch would turn into an empty object here and fail the comparison below, rather than
    // throw while being taken apart.
    const { mcpAgents, ...rest } = agentsGoLivePatch(config, { ...choices, caps }) ?? {};
    expect(rest).toEqual({
      mcpTradeMode: "live",
      accountMode: "live",
      mcpMaxPositions: 3,
      mcpLiveApproval: true,
    });
    // "b" was live and loses that because it is not picked, and "c" does although it is picked,
    // because it is off. All four agents stay in the list, since the patch carries the whole list.
    expect(mcpAgents?.map(({ id, mode }) => `${id} ${mode}`)).toEqual([
      "default paper",
      "a live",
      "b paper",
      "c paper",
    ]);
    // An account that is live already needs no switch, so the key must be absent and not merely
    // unchanged.
    expect(agentsGoLivePatch({ ...config, accountMode: "live" }, choices)).not.toHaveProperty("accountMode");
  });

  // Either fault is enough: a pick that holds only a switched-off agent, or one cap below $1.
  it.each([{ liveAgentIds: ["c"] }, { caps: { ...agentCapDefaults, mcpDailyLossUsd: 0 } }])(
    "has no patch with %j",
    (change) => {
      expect(agentsGoLivePatch(config, { ...choices, ...change })).toBeNull();
    },
  );

  // `approval` is false in both rows, so the confirmation alone decides. The stored setting and
  // the words of the summary are checked together, because a summary that says otherwise than the
  // patch would mislead the user.
  it.each([
    [false, true, "each needing your approval"],
    [true, false, "WITHOUT asking you per order"],
  ])("turns approvals off only when that is confirmed (%s)", (approvalOffAck, isOn, words) => {
    const chosen = { ...choices, caps: starterAgentCaps, approval: false, approvalOffAck };
    expect(agentsGoLivePatch(config, chosen)?.mcpLiveApproval).toBe(isOn);
    expect(agentsGoLiveSummary(chosen, ["A", "B"])).toContain(
      `up to $20.00/day ($5.00 per order, at most 3 open positions, buys stop after $10.00 lost in a day), ${words}. Live: A, B.`,
    );
  });
});
