import type { ProfileScope } from "../profiles/strategyProfile";
import type { AppConfig } from "./appConfig";

const engineExits: Partial<Record<ProfileScope, (config: AppConfig) => boolean>> = {
  main: (config) => config.takeProfitPct > 0 || (config.flattenOnDailyStop && config.stopLossOnDay < 0),
  crypto: (config) =>
    config.crypto15mSellIntoStrength ||
    config.crypto15mExitThreshold > 0 ||
    config.crypto15mStopLossPct > 0 ||
    config.crypto15mTakeProfit > 0 ||
    config.crypto15mTakeProfitPct > 0,
};

/** Whether an engine sells what it holds by itself in Live, also while it is off. */
export function hasExits(scope: ProfileScope, config: AppConfig): boolean {
  return engineExits[scope]?.(config) ?? false;
}
