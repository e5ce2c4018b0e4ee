import { normalizeAgentId } from "../agents/agentId";
import { DEFAULT_AGENT_ID } from "../agents/agentRecord";
import { normalizeAgentList } from "../agents/normalizeAgentList";
import { normalizeAiProvider } from "../ai/aiProviderId";
import { filterKeys } from "../values/filterKeys";
import { isEmptyObject } from "../values/isEmptyObject";
import { isRecord } from "../values/isRecord";
import { type AppConfig, type ConfigPatch, defaultConfig } from "./appConfig";
import { legacyConfigKeys } from "./configKeyGroups";
import { findWord } from "./configWords";
import { dropMistypedValues } from "./dropMistypedValues";
import { isKnownConfigKey } from "./expectedType";

interface NormalizeOptions {
  /** Settings that never named their mode may be those of a live account. */
  live?: boolean;
  existingUser?: boolean;
}

type StoredConfig = Record<string, unknown>;

const dailyLossLimits = [
  "stopLossOnDay",
  "crypto15mDailyLossLimit",
  "copyDailyLossLimit",
  "perpsDailyLossLimit",
] as const;

/** A whole configuration from any value: every key present, what older versions wrote brought up to date. */
export function normalizeConfig(value: unknown, options: NormalizeOptions = {}): AppConfig {
  const stored: StoredConfig = isRecord(value) ? filterKeys(value, (_, given) => given !== undefined) : {};
  const migrated = {
    ...stored,
    ...migrateAccountMode(stored, options),
    ...migrateMcpConfig(stored),
    ...migrateAiConfig(stored),
  };
  const current = filterKeys(migrated, (key) => !legacyConfigKeys.includes(key));
  return negateLossLimits({ ...defaultConfig, ...dropMistypedValues(readQuotedNumbers(current)) });
}

/** Whoever edits a file may write "5" for 5. In its place, the default could let far more money through. */
function readQuotedNumbers(config: StoredConfig): ConfigPatch {
  const entries = Object.entries(config).map(([key, value]) => {
    const isNumberExpected = isKnownConfigKey(key) && typeof defaultConfig[key] === "number";
    const isQuoted = isNumberExpected && typeof value === "string" && value.trim() !== "";
    return [key, isQuoted ? Number(value) : value];
  });
  return Object.fromEntries(entries);
}

/** An agent or a file that says 50 means a loss of 50, which is -50. The engines take 50 for no limit at all. */
function negateLossLimits(config: AppConfig): AppConfig {
  for (const key of dailyLossLimits) config[key] = 0 - Math.abs(config[key]);
  return config;
}

function migrateAccountMode(stored: StoredConfig, { live, existingUser }: NormalizeOptions): ConfigPatch {
  const { accountMode, terminalPaperMode = false } = stored;
  // Settings that were lost or damaged name no mode either, and must not start to trade.
  const isOlder = accountMode === undefined && terminalPaperMode === false && !isEmptyObject(stored);
  const tradedLive = isOlder && live && existingUser;
  const mode = accountMode === "live" || tradedLive ? "live" : "paper";
  return { accountMode: mode, terminalPaperMode: mode === "paper" };
}

function migrateMcpConfig(stored: StoredConfig): ConfigPatch {
  const tradedLive = stored.mcpLiveTradingEnabled === true;
  const named = stored.mcpTradeMode === undefined && tradedLive ? "live" : stored.mcpTradeMode;
  const mcpTradeMode = findWord("mcpTradeMode", named) ?? defaultConfig.mcpTradeMode;
  const patch: ConfigPatch = {
    mcpTradeMode,
    mcpAgents: normalizeAgentList(stored.mcpAgents, "mcpAgents" in stored ? "paper" : mcpTradeMode),
    autopilotAgentId: normalizeAgentId(stored.autopilotAgentId) ?? DEFAULT_AGENT_ID,
  };
  if (stored.mcpAllowLiveSwitches === undefined && tradedLive) patch.mcpAllowLiveSwitches = true;
  const dailyLimit = stored.mcpDailyLimitUsd;
  if (!Number.isFinite(stored.mcpDailySpendUsd) && typeof dailyLimit === "number") {
    patch.mcpDailySpendUsd = dailyLimit;
  }
  return patch;
}

function migrateAiConfig(stored: StoredConfig): ConfigPatch {
  const aiProvider = normalizeAiProvider(stored.aiProvider) ?? defaultConfig.aiProvider;
  if (typeof stored.aiModel === "string") return { aiProvider };
  const legacyModels: StoredConfig = { openai: stored.aiOpenaiModel, anthropic: stored.aiAnthropicModel };
  const legacyModel = legacyModels[aiProvider];
  const kept = typeof legacyModel === "string" ? legacyModel.trim() : "";
  return { aiProvider, aiModel: kept || (aiProvider === "anthropic" ? defaultConfig.aiModel : "") };
}
