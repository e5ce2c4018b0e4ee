import type { ConfigKeyOf } from "../config/appConfig";
import type { ProfileScope } from "./strategyProfile";

interface ScopeRow {
  /** How the keys of the scope begin; the main scope has every key that no other claims. */
  keyPrefix: string | null;
  /** Applying a profile never starts or stops an engine. */
  switchKey: ConfigKeyOf<boolean>;
  activeProfileKey:
    | "activeProfileId"
    | "activeCryptoProfileId"
    | "activeCopyProfileId"
    | "activePerpsProfileId";
  /** The scope's word in messages. */
  label: string;
}

export const profileScopes: Record<ProfileScope, ScopeRow> = {
  main: {
    keyPrefix: null,
    switchKey: "enableTrading",
    activeProfileKey: "activeProfileId",
    label: "main-engine",
  },
  crypto: {
    keyPrefix: "crypto15m",
    switchKey: "crypto15mEnabled",
    activeProfileKey: "activeCryptoProfileId",
    label: "crypto",
  },
  copy: {
    keyPrefix: "copy",
    switchKey: "copyEnabled",
    activeProfileKey: "activeCopyProfileId",
    label: "copy-trading",
  },
  perps: {
    keyPrefix: "perps",
    switchKey: "perpsEnabled",
    activeProfileKey: "activePerpsProfileId",
    label: "perps",
  },
};

export function normalizeScope(value: unknown): ProfileScope {
  return value === "crypto" || value === "copy" || value === "perps" ? value : "main";
}

export function profileScopeOfKey(key: string): ProfileScope {
  const scopes = Object.keys(profileScopes) as ProfileScope[];
  return scopes.find((scope) => startsWith(key, profileScopes[scope].keyPrefix)) ?? "main";
}

function startsWith(key: string, prefix: string | null): boolean {
  return prefix !== null && key.startsWith(prefix);
}
