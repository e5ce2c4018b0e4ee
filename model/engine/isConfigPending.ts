import type { BackendInfo } from "./backendInfo";

/** The engine has not taken the newest settings, so it may be in another account mode than they say. */
export function isConfigPending({ configError, isModePending }: BackendInfo): boolean {
  return Boolean(configError || isModePending);
}

/** It is slow to take the newest settings, or refused them: what it does may still follow the ones before. */
export function isConfigUnconfirmed({ configError, isConfigOnItsWay }: BackendInfo): boolean {
  return Boolean(configError || isConfigOnItsWay);
}
