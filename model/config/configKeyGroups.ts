import { filterKeys } from "../values/filterKeys";
import type { ConfigPatch } from "./appConfig";

/** Keys of earlier versions; their values live on under other names. */
export const legacyConfigKeys: readonly string[] = [
  "mcpLiveTradingEnabled",
  "mcpDailyLimitUsd",
  "aiAnthropicModel",
  "aiOpenaiModel",
];

const engineSwitchKeys: readonly string[] = [
  "enableTrading",
  "crypto15mEnabled",
  "copyEnabled",
  "perpsEnabled",
];

/** Where and with what money the account trades, besides the keys that begin with "account". */
const accountKeys = ["network", "terminalPaperMode", "terminalPaperBankrollUsd"];
const protectedKeys = [...accountKeys, "scriptsLiveEnabled", "terminalOfflineMode", "terminalNotifications"];

/** Protected keys belong to the account, not to a strategy: no profile, preset or import changes them. */
export function isProtectedConfigKey(key: string): boolean {
  return (
    protectedKeys.includes(key) || /^(mcp|autopilot|remote|ai|account)/.test(key) || /webhook/i.test(key)
  );
}

/** What an AI agent may never touch: its own limits, the account's mode, addresses and secrets. */
export function isAgentForbiddenKey(key: string): boolean {
  return (
    accountKeys.includes(key) ||
    /^(mcp|remote|ai|autopilot|account|terminalMax)/.test(key) ||
    /webhook|url|token|discord|telegram|key|secret|private|passphrase|funder/i.test(key)
  );
}

/** Switches that keep money or data back, some of them only at times. To switch one off may let more through. */
const guardSwitches: readonly string[] = [
  "contrarianOnly",
  "useRules",
  "flattenOnDailyStop",
  "tradingHoursEnabled",
  "crypto15mUseRules",
  "crypto15mImbalanceGate",
  "crypto15mModelAutopause",
  "crypto15mPairedMode",
  "crypto15mSellIntoStrength",
  "crypto15mStreakSizing",
  "copyOnlyNewEntries",
  "copyMirrorReductions",
  "terminalOfflineMode",
];

export function isGuardSwitch(key: string): boolean {
  return guardSwitches.includes(key);
}

export function stripProtectedKeys(config: ConfigPatch): ConfigPatch {
  return filterKeys(config, (key) => !isProtectedConfigKey(key));
}

/** For settings that travel between computers: they must not switch an engine on. */
export function stripProtectedAndSwitchKeys(config: ConfigPatch): ConfigPatch {
  return filterKeys(config, (key) => !isProtectedConfigKey(key) && !engineSwitchKeys.includes(key));
}
