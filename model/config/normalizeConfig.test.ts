/*
 * Checks how stored settings and whole state files are brought into their present shape.
 * normalizeConfig fills in defaults, carries older keys over into newer ones and replaces values
 * of a wrong type, while normalizeAppState handles the file around the settings. Damaged input has
 * to end in the cautious choice, such as paper mode or the default loss limit.
 */
import { expect, test } from "vitest";
import { normalizeAppState } from "../state/normalizeAppState";
import { type ConfigKey, defaultConfig } from "./appConfig";
import { legacyConfigKeys } from "./configKeyGroups";
import { configWords } from "./configWords";
import { normalizeConfig } from "./normalizeConfig";

// Rows name only the keys that matter, since toMatchObject ignores the others. A newer key set to
// null still counts as present: mcpTradeMode: null gives paper, not the live mode of the older
// switch. Amounts in quotes become numbers only where the setting holds a number, so aiModel keeps
// "7".
test.each([
  ["paper is where everybody starts", {}, { accountMode: "paper", terminalPaperMode: true }],
  [
    "paper mode follows the account",
    { accountMode: "live", terminalPaperMode: true },
    { terminalPaperMode: false },
  ],
  ["an unknown account mode is paper", { accountMode: "LIVE" }, { accountMode: "paper" }],
  [
    "live agents of older settings stay live",
    { mcpLiveTradingEnabled: true, mcpDailyLimitUsd: 70 },
    { mcpTradeMode: "live", mcpAllowLiveSwitches: true, mcpDailySpendUsd: 70, mcpAgents: [{ mode: "live" }] },
  ],
  [
    "newer keys win over older ones",
    { mcpLiveTradingEnabled: true, mcpTradeMode: null, mcpAllowLiveSwitches: false },
    { mcpTradeMode: "paper", mcpAllowLiveSwitches: false },
  ],
  ["Autopilot needs a valid agent", { autopilotAgentId: "my-bot" }, { autopilotAgentId: "default" }],
  [
    "a provider brings its older model",
    { aiProvider: "OpenAI ", aiOpenaiModel: " gpt ", aiAnthropicModel: "x" },
    { aiProvider: "openai", aiModel: "gpt" },
  ],
  ["a provider without a model has none", { aiProvider: "gemini" }, { aiModel: "" }],
  ["an unknown provider is the default one", { aiProvider: "none" }, { aiModel: defaultConfig.aiModel }],
  [
    "a loss limit without its minus sign is no switched-off limit",
    { stopLossOnDay: 40, crypto15mDailyLossLimit: 30, copyDailyLossLimit: 0, perpsDailyLossLimit: -20 },
    { stopLossOnDay: -40, crypto15mDailyLossLimit: -30, copyDailyLossLimit: 0, perpsDailyLossLimit: -20 },
  ],
  [
    "a limit in quotes is no missing one",
    { hardMaxPositionUsd: "5", stopLossOnDay: "-10", mcpMaxOrderUsd: " ", aiModel: "7" },
    { hardMaxPositionUsd: 5, stopLossOnDay: -10, mcpMaxOrderUsd: defaultConfig.mcpMaxOrderUsd, aiModel: "7" },
  ],
  ["a later key has its default", { perpsBookRefreshSec: undefined }, { perpsBookRefreshSec: 10 }],
  ["keys of newer versions survive", { copyLater: { a: 1 } }, { copyLater: { a: 1 } }],
])("%s", (_, stored, expected) => {
  const config = normalizeConfig(stored);
  expect(config).toMatchObject(expected);
  const keys = Object.keys(defaultConfig);
  // Known keys come first and in the order of defaultConfig; unknown ones, such as copyLater, may
  // only follow them.
  expect(Object.keys(config).slice(0, keys.length)).toEqual(keys);
  expect(legacyConfigKeys.filter((key) => key in config)).toEqual([]);
});

test("only the older settings of someone who traded live stay live", () => {
  // Goes through the whole state, because the accepted disclaimer lies outside the settings. These
  // files have no accountMode, so live needs both that acceptance and terminalPaperMode stored as
  // exactly false; "yes" or a missing value gives paper.
  const modeOf = (file: object) => normalizeAppState(file).config.accountMode;
  expect(modeOf({ acceptedDisclaimer: true, config: { terminalPaperMode: false } })).toBe("live");
  expect(modeOf({ acceptedDisclaimer: true, config: { terminalPaperMode: true } })).toBe("paper");
  expect(modeOf({ acceptedDisclaimer: false, config: { terminalPaperMode: false } })).toBe("paper");
  for (const damaged of [undefined, null, [], {}, "{}", { enableTrading: true, terminalPaperMode: "yes" }]) {
    expect(modeOf({ acceptedDisclaimer: true, config: damaged }), JSON.stringify(damaged)).toBe("paper");
  }
});

// The generated rows store "trend", which is no word of any setting in configWords, so a setting
// added there is covered at once. Zero is kept for stopLossOnDay because it means off, whereas
// null isn't a number and brings the default back.
test.each<[ConfigKey, unknown, isKept: boolean]>([
  ["enableTrading", "false", false],
  ["mcpLiveApproval", null, false],
  ["stopLossOnDay", null, false],
  ["stopLossOnDay", 0, true],
  ["perpsLevels", "two", false],
  ["copyWallets", ["0x1", 2], false],
  ["crypto15mInterval", "4h", true],
  ...Object.keys(configWords).map((key): [ConfigKey, unknown, false] => [key as ConfigKey, "trend", false]),
  ["rules", [null], false],
  ["rules", [{ field: "edge", op: ">=", value: 5 }], true],
  ["allowedCategories", "sports", false],
  ["allowedCategories", [], true],
  ["orderExpirationSec", null, true],
])("a stored %s of %j is kept: %s", (key, value, isKept) => {
  expect(normalizeConfig({ [key]: value })[key]).toEqual(isKept ? value : defaultConfig[key]);
});

test("a damaged list of agents puts no agent in live mode", () => {
  // Without a readable list there is one default agent, and it doesn't take over live from
  // mcpTradeMode.
  const config = normalizeConfig({ mcpTradeMode: "live", mcpAgents: null });
  expect(config.mcpAgents).toMatchObject([{ id: "default", mode: "paper" }]);
});

test("a state takes what it can use of any file", () => {
  // One damaged part doesn't cost the others: onboardingSeen is capped at 1000, a loss limit of
  // null becomes 50 while an order limit of 0 stays, and a profile with an unknown scope moves to
  // main.
  const state = normalizeAppState({
    acceptedDisclaimer: 1,
    onboardingSeen: 5000,
    enableDiscordRpc: "no",
    activeProfileId: "",
    activeCopyProfileId: 0,
    config: { mcpDailyLossUsd: null, mcpMaxOrderUsd: 0, allowedCategories: null },
    windowBounds: { x: 0, y: 0, width: "wide" },
    customProfiles: [
      { id: "p_1", name: "Calm", config: { rules: [] }, scope: "Crypto" },
      { id: "p_2" },
      null,
    ],
    later: true,
  });
  expect(state).toMatchObject({
    uiMode: "advanced",
    onboardingSeen: 1000,
    enableDiscordRpc: true,
    activeProfileId: null,
    activeCopyProfileId: null,
    config: { mcpDailyLossUsd: 50, mcpMaxOrderUsd: 0, allowedCategories: null },
    windowBounds: null,
    customProfiles: [{ id: "p_1", scope: "main" }],
  });
  // Unlike unknown settings, unknown keys of the state itself don't survive.
  expect(state).not.toHaveProperty("later");
  expect(normalizeAppState({ onboardingSeen: 2.5 })).toMatchObject({ onboardingSeen: 0, uiMode: "simple" });
});
