/*
 * Cuts the profile down to what its scope may apply, then names the keys whose values differ from
 * the current settings.
 */
import type { AppConfig, ConfigKey } from "../config/appConfig";
import { normalizeScope } from "./profileScopes";
import { scopeConfigSlice } from "./scopeConfigSlice";
import type { StrategyProfile } from "./strategyProfile";

/** The settings that would change if the profile were applied now. */
export function listProfileChanges({ config, scope }: StrategyProfile, current: AppConfig): ConfigKey[] {
  const applied = scopeConfigSlice(config, normalizeScope(scope));
  const keys = Object.keys(applied) as ConfigKey[];
  // Compared as JSON, separate lists with equal content match, but a reordered list counts as
  // changed.
  return keys.filter((key) => JSON.stringify(applied[key]) !== JSON.stringify(current[key]));
}
