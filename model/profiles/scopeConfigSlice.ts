import type { ConfigPatch } from "../config/appConfig";
import { isProtectedConfigKey } from "../config/configKeyGroups";
import { filterKeys } from "../values/filterKeys";
import { profileScopeOfKey, profileScopes } from "./profileScopes";
import type { ProfileScope } from "./strategyProfile";

/** What applying a profile changes: the settings of its engine, never the engine's own switch. */
export function scopeConfigSlice(config: ConfigPatch, scope: ProfileScope): ConfigPatch {
  const { switchKey } = profileScopes[scope];
  return filterKeys(
    config,
    (key) => profileScopeOfKey(key) === scope && key !== switchKey && !isProtectedConfigKey(key),
  );
}
