/*
 * Checks which settings a patch may change, depending on where it comes from. Pages go through
 * sanitizeConfigPatch, while agents, chat and scripts go through filterConfigPatch under the
 * channels mcp, remote and script. The channel table is compared with the keys of defaultConfig,
 * so a setting that a channel can newly change fails here until it is listed.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { type ConfigPatch, defaultConfig } from "./appConfig";
import { isAgentForbiddenKey, isProtectedConfigKey } from "./configKeyGroups";
import { filterConfigPatch } from "./filterConfigPatch";
import type { PatchChannel } from "./patchChannel";
import { sanitizeConfigPatch } from "./sanitizeConfigPatch";

/**
 * filterConfigPatch passes a chat's patch in full only while remoteEnabled and a bot are both on,
 * and a script's only while scriptsLiveEnabled is. Without these three, the tables below would see
 * nothing but stops.
 */
const withChannels = {
  ...defaultConfig,
  remoteEnabled: true,
  remoteTelegramEnabled: true,
  scriptsLiveEnabled: true,
};
const paperKeys = ["network", "terminalPaperMode", "terminalPaperBankrollUsd"];

test.each([
  [
    "profiles",
    isProtectedConfigKey,
    [...paperKeys, "scriptsLiveEnabled", "terminalOfflineMode", "terminalNotifications"],
  ],
  ["agents", isAgentForbiddenKey, paperKeys],
])("%s change nothing that belongs to the account", (_, isKept, others) => {
  const keys = Object.keys(defaultConfig);
  // The pattern is anchored to the start of the key, so a later mcp or ai setting is expected to
  // be protected without a change here, while terminalPaperMode has to be listed.
  const ofAccount = keys.filter(
    (key) => /^(mcp|ai|remote|autopilot|account)/.test(key) || others.includes(key),
  );
  expect(keys.filter(isKept)).toEqual(ofAccount);
  expect(isKept("discordWebhookUrl")).toBe(true);
});

test("a page's patch loses only what it may not set", () => {
  // Type isn't checked at this point: the text "many" stays for a number, as does an unknown key.
  // The agent's id and the provider come back trimmed and in lower case.
  expect(
    sanitizeConfigPatch({
      terminalPaperMode: false,
      accountMode: "demo",
      mcpTradeMode: "off",
      mcpAgents: "none",
      autopilotAgentId: " Bot ",
      aiProvider: " Gemini ",
      aiOpenaiModel: "x",
      maxOpenPositions: "many",
      later: 1,
      network: undefined,
    }),
  ).toEqual({
    mcpTradeMode: "off",
    autopilotAgentId: "bot",
    aiProvider: "gemini",
    maxOpenPositions: "many",
    later: 1,
  });
  expect(sanitizeConfigPatch([1])).toEqual({});
});

const NEVER = "never patchable by an AI agent";
const NO_POWERS = "whole-account powers are off for agents";

// A null reason means that the patch passes whole. toString and constructor exist on every plain
// object, so these rows fail if a lookup ever reaches the prototype. With powers off,
// allowedCategories: false is still refused for its type, because that check comes first.
test.each<[PatchChannel, object, string | null, powers?: boolean]>([
  ["mcp", { enableTrading: false }, null],
  ["mcp", { enableTrading: true }, NO_POWERS],
  ["mcp", { enableTrading: true }, null, true],
  ["mcp", { contrarianOnly: false }, null, true],
  ["mcp", { mcpTradeMode: "off" }, NEVER, true],
  ["mcp", { accountMode: "live" }, NEVER, true],
  ["mcp", { telegramToken: "" }, NEVER, true],
  ["mcp", { toString: false }, "not a known setting", true],
  ["mcp", { maxOpenPositions: "5" }, "expected number", true],
  ["mcp", { maxOpenPositions: Number.NaN }, "expected number", true],
  ["mcp", { orderStyle: "trend" }, "expected one of limit_cross, limit_mid, market", true],
  ["mcp", { rules: {} }, "expected array", true],
  ["mcp", { allowedCategories: ["sports"] }, null, true],
  ["mcp", { allowedCategories: {} }, "expected a value", true],
  ["mcp", { allowedCategories: false }, "expected a value"],
  ["remote", { perpsEnabled: true }, null],
  ["remote", { mcpTradeMode: "paper" }, null],
  ["remote", { mcpTradeMode: "live" }, "only 'off' or 'paper' from this channel"],
  ["remote", { autopilotEnabled: true }, "can only be turned OFF from this channel"],
  ["remote", { crypto15mEntryThreshold: 5 }, null],
  ["remote", { crypto15mEntryMax: "5" }, "not a finite number"],
  ["remote", { crypto15mDirectionMode: "up" }, "not a valid direction mode"],
  ["remote", { maxOpenPositions: 5 }, "not patchable from this channel"],
  ["remote", { constructor: true }, "not patchable from this channel"],
  ["script", { perpsEnabled: true }, "can only be turned OFF from a script"],
  ["script", { perpsEnabled: false }, null],
  ["script", { copyEnabled: true }, null],
  ["script", { copyEnabled: null }, "expected boolean, got object"],
])("%s %j: %s", (channel, patch, reason, powers = false) => {
  const dropped: string[] = [];
  const current = { ...withChannels, mcpAllowLiveSwitches: powers };
  const allowed = filterConfigPatch(channel, patch, current, (_, why) => dropped.push(why));
  expect(dropped).toEqual(reason === null ? [] : [reason]);
  expect(allowed).toEqual(reason === null ? patch : {});
});

const scriptSwitches = ["tradeWhales", "tradeMomentum", "crypto15mEnabled", "copyEnabled"];
/**
 * Scripts may switch the added three off but not on; chat may do both, which is why its row uses
 * this list twice.
 */
const stopSwitches = [...scriptSwitches, "enableTrading", "perpsEnabled", "scriptsLiveEnabled"];
const cryptoGates = [
  "crypto15mDirectionMode",
  "crypto15mEntryThreshold",
  "crypto15mEntryMax",
  "crypto15mMinDeltaPct",
  "crypto15mTimeDelayMin",
];

/** Of all settings, those that each may switch on, switch off and set to another value. The rest is refused. */
test.each<[PatchChannel, on: string[], off: string[], other: string[]]>([
  [
    "mcp",
    [],
    [
      ...stopSwitches,
      "terminalNotifications",
      // Sources and records.
      "tradeConvergence",
      "mainRecordSignals",
      "whaleActivityWs",
      "crypto15mSpotWs",
      "crypto15mRtdsWs",
      "crypto15mRecordSignals",
      "crypto15mArbDetect",
      "crypto15mImbalanceDetect",
      "crypto15mIndicatorDetect",
      "crypto15mWsBook",
      "perpsRealtime",
      "copyActivityWs",
      // What lets an engine buy more, or in another way.
      "unlimitedDailyNewPositions",
      "crypto15mModelFinalMinute",
      "crypto15mTakerFak",
      "crypto15mMakerEscalate",
      "crypto15mAutosizeToMinNotional",
      "perpsCrossMargin",
      "copyAllowReentries",
    ],
    [],
  ],
  ["remote", stopSwitches, [...stopSwitches, "autopilotEnabled"], [...cryptoGates, "mcpTradeMode"]],
  ["script", scriptSwitches, [...stopSwitches, "autopilotEnabled"], [...cryptoGates, "mcpTradeMode"]],
])("%s may change nothing else", (channel, on, off, other) => {
  // Tries each value alone on each setting and returns the keys that got through at least once.
  // Looking for the key with "in" also counts values such as false and null.
  const settable = (...values: unknown[]) =>
    Object.keys(defaultConfig).filter((key) =>
      values.some((value) => key in filterConfigPatch(channel, { [key]: value }, withChannels, () => {})),
    );
  // The copies keep sort, which works in place, from reordering lists that the rows share.
  expect(settable(true).sort()).toEqual([...on].sort());
  expect(settable(false).sort()).toEqual([...off].sort());
  // For chat and scripts, 7 fits the four numeric gates, "paper" the trade mode and "model" the
  // direction mode; null, [] and {} fit nothing.
  expect(settable(null, 7, "paper", "live", "model", [], {}).sort()).toEqual([...other].sort());
});

test.each<[PatchChannel, ConfigPatch]>([
  ["remote", { remoteEnabled: false }],
  ["remote", { remoteTelegramEnabled: false }],
  ["script", { scriptsLiveEnabled: false }],
])("a %s patch that arrives after %j only stops things", (channel, change) => {
  // The crypto engine is on here so that the patch's false is a real stop. In chat, enableTrading:
  // true and the entry limit of 1 pass the whitelist, and only the later look at the current
  // settings takes them out again.
  const current = { ...withChannels, ...change, crypto15mEnabled: true };
  const patch = {
    enableTrading: true,
    scriptsLiveEnabled: true,
    copyEnabled: true,
    crypto15mEntryMax: 1,
    crypto15mEnabled: false,
  };
  const stops = { crypto15mEnabled: false, mcpTradeMode: "off" };
  expect(filterConfigPatch(channel, { ...patch, mcpTradeMode: "off" }, current, () => {})).toEqual(stops);
});

test("a dropped setting is named on the terminal, and its name can't steer that", () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  // Runs even when an expectation fails, so console.error isn't left silent for later tests.
  onTestFinished(() => log.mockRestore());
  const title = "\x1B]0;title\x07";
  // No report function is passed, so the default one prints. A run of characters outside space to
  // ~ becomes a single question mark: \r, \n and the escape character together give the first one.
  filterConfigPatch("script", { maxOpenPositions: 5, [`a\r\n${title}b\x9B2J`]: 1 }, defaultConfig);
  expect(log.mock.calls.flat()).toEqual([
    "[script] dropped config key 'maxOpenPositions': not patchable from this channel",
    "[script] dropped config key 'a?]0;title?b?2J': not patchable from this channel",
  ]);
});
