import type { BackendInfo } from "./backendInfo";

/** The engine has not taken the newest settings, so it may be in another account mode than they say. */
export function isConfigPending({ configError, isModePending }: BackendInfo): boolean {
  return Boolean(configError || isModePending);
}
