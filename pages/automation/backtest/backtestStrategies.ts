/*
 * Builds the list of strategies that can be replayed on an engine: the current settings, then the
 * presets for crypto, then the profiles saved for that engine. Each carries an overlay with just
 * the settings that differ, and profile configs are filtered down to those the engine uses.
 */
import type { ConfigPatch } from "#model/config/appConfig";
import { normalizeScope, profileScopeOfKey } from "#model/profiles/profileScopes";
import type { StrategyProfile } from "#model/profiles/strategyProfile";
import { filterKeys } from "#model/values/filterKeys";
import { backtestPresets } from "./backtestPresets";

export type BacktestEngine = "crypto15m" | "main";

/** Something to replay: the current settings, a preset or a profile. */
export interface BacktestStrategy {
  /**
   * Prefixed by kind, so a profile whose own id is "current" or "sniper" can't clash with another
   * entry.
   */
  id: string;
  name: string;
  group?: string;
  /** Laid over the current settings for the replay. */
  overlay: ConfigPatch;
}

export const CURRENT_STRATEGY_ID = "current";

/**
 * Removed from profiles, as they turn live engines on or off and say nothing about how to trade.
 */
const switchKeys = new Set(["enableTrading", "crypto15mEnabled"]);

/** The first is always the current settings. */
export function listBacktestStrategies(
  engine: BacktestEngine,
  profiles: readonly StrategyProfile[],
): [BacktestStrategy, ...BacktestStrategy[]] {
  const isCrypto = engine === "crypto15m";
  // The preset called "current" is left out because the list below opens with its own entry under
  // that id.
  const presets = isCrypto ? backtestPresets.filter(({ id }) => id !== CURRENT_STRATEGY_ID) : [];
  const ownProfiles = profiles.filter(
    ({ scope }) => normalizeScope(scope) === (isCrypto ? "crypto" : "main"),
  );
  // A setting passes if its scope fits the engine: `crypto15mInterval` for crypto,
  // `minConfidenceWhale` for main. Whatever is not of crypto scope counts as main here.
  const isReplayed = (key: string) =>
    !switchKeys.has(key) && (profileScopeOfKey(key) === "crypto") === isCrypto;
  // The tuple type promises at least one entry, which the setup form relies on when the chosen id
  // is no longer found.
  return [
    {
      id: CURRENT_STRATEGY_ID,
      name: isCrypto ? "Current settings" : "Current settings (Strategies-page gates)",
      overlay: {},
    },
    ...presets.map(({ id, name, patch }) => ({ id: `preset:${id}`, name, group: "Presets", overlay: patch })),
    ...ownProfiles.map(({ id, name, config }) => ({
      id: `profile:${id}`,
      name,
      group: "My profiles",
      overlay: filterKeys(config, isReplayed),
    })),
  ];
}
