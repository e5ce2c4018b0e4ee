import type { ProfileScope } from "../profiles/strategyProfile";
import type { AppConfig, ConfigKey } from "./appConfig";

type Exits = { [Key in ConfigKey]?: (config: AppConfig) => boolean };

/** At once where today's loss has reached the limit already. */
const sellsOut = (config: AppConfig) => config.flattenOnDailyStop && config.stopLossOnDay < 0;
const sellsIntoStrength = (config: AppConfig) => config.crypto15mSellIntoStrength;

/** The settings by which an engine sells what it holds in Live, also while it is off, each with when it counts. */
const engineExits: Partial<Record<ProfileScope, Exits>> = {
  main: {
    takeProfitPct: (config) => config.takeProfitPct > 0,
    stopLossOnDay: sellsOut,
    flattenOnDailyStop: sellsOut,
  },
  crypto: {
    crypto15mExitThreshold: (config) => config.crypto15mExitThreshold > 0,
    crypto15mStopLossPct: (config) => config.crypto15mStopLossPct > 0,
    crypto15mTakeProfit: (config) => config.crypto15mTakeProfit > 0,
    crypto15mTakeProfitPct: (config) => config.crypto15mTakeProfitPct > 0,
    crypto15mSellIntoStrength: sellsIntoStrength,
    crypto15mSellStrengthCents: sellsIntoStrength,
  },
};

export function isExit(key: ConfigKey, config: AppConfig): boolean {
  return Object.values(engineExits).some((exits) => exits[key]?.(config));
}

export function hasExits(scope: ProfileScope, config: AppConfig): boolean {
  return Object.values(engineExits[scope] ?? {}).some((counts) => counts(config));
}
