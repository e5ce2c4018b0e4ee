import type { BackendInfo } from "./backendInfo";

/** The engine has not taken the newest settings, so it may be in another account mode than they say. */
export function isConfigPending({ configError, isModePending }: BackendInfo): boolean {
  return Boolean(configError || isModePending);
}

/** As above, or it may not know yet of a switch that was turned off, or of a smaller limit. Needs a fresh answer. */
export function mayTradeByOldConfig(info: BackendInfo): boolean {
  return isConfigPending(info) || info.isConfigOnItsWay === true;
}
