import { normalizeAgentId } from "../agents/agentId";
import { normalizeAgentList } from "../agents/normalizeAgentList";
import { normalizeAiProvider } from "../ai/aiProviderId";
import { isRecord } from "../values/isRecord";
import type { AppConfig, ConfigKey, ConfigPatch } from "./appConfig";
import { legacyConfigKeys } from "./configKeyGroups";
import { findWord } from "./configWords";

type Cleaners = { [Key in ConfigKey]?: (value: unknown) => AppConfig[Key] | null };

/** Settings that other rules rest on; null drops the key. */
const cleaners: Cleaners = {
  mcpAgents: (value) => (Array.isArray(value) ? normalizeAgentList(value) : null),
  autopilotAgentId: normalizeAgentId,
  mcpTradeMode: (value) => findWord("mcpTradeMode", value),
  accountMode: (value) => findWord("accountMode", value),
  aiProvider: normalizeAiProvider,
  /** It follows the account's mode. */
  terminalPaperMode: () => null,
};

/** What of a page's patch may be saved. Keys without a rule of their own pass as they came. */
export function sanitizeConfigPatch(patch: unknown): ConfigPatch {
  if (!isRecord(patch)) return {};
  const cleaned = Object.entries(patch).flatMap(([key, value]) => {
    if (value === undefined || legacyConfigKeys.includes(key)) return [];
    if (!Object.hasOwn(cleaners, key)) return [[key, value]];
    const allowed = cleaners[key as ConfigKey]?.(value);
    return allowed === null ? [] : [[key, allowed]];
  });
  return Object.fromEntries(cleaned);
}
