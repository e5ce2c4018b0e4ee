/*
 * Defines three starting setups, for 5-minute, 15-minute and hourly windows, and tells whether a
 * config still matches one of them. Each patch spreads a shared base and adds its own interval and
 * entry conditions, so a change to the base reaches all three. No marker of the loaded preset is
 * kept; it is recognised by comparing a few settings.
 */
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";

/** Settings of the crypto engine to start with. They never switch it on. */
export interface QuickStartPreset {
  id: string;
  name: string;
  /**
   * Has to equal `crypto15mInterval` in the patch; nothing here derives one from the other.
   */
  interval: CryptoInterval;
  blurb: string;
  patch: ConfigPatch;
}

/**
 * The zeros and `false` values matter: a patch leaves the settings it doesn't name as they were,
 * so streak sizing or an exit threshold from before would stay on if its key were missing.
 */
const quickStartBase = {
  crypto15mDirectionMode: "favorite",
  crypto15mUseRules: false,
  crypto15mPairedMode: false,
  crypto15mEntryThreshold: 0.7,
  crypto15mEntryMax: 0.92,
  crypto15mSizingMode: "fixed",
  crypto15mOrderSize: 5,
  crypto15mStreakSizing: false,
  crypto15mMaxConcurrent: 2,
  crypto15mDailyLossLimit: -10,
  crypto15mExitThreshold: 0,
  crypto15mStopLossPct: 0,
  crypto15mTakeProfit: 0,
  crypto15mTakeProfitPct: 0,
  crypto15mSellIntoStrength: false,
} satisfies ConfigPatch;

/**
 * The blurbs repeat the 70% threshold and the minutes by hand, so a change to those values needs a
 * change of text too.
 */
export const quickStartPresets: readonly QuickStartPreset[] = [
  {
    id: "qs-5m",
    name: "5-minute markets",
    interval: "5m",
    blurb:
      "Fastest feedback loop — a result every 5 minutes. Enters the 70%+ favorite in the last ~2.5 minutes when the spot has actually moved.",
    patch: {
      ...quickStartBase,
      crypto15mInterval: "5m",
      crypto15mTimeDelayMin: 2.5,
      crypto15mMinDeltaPct: 0.0005,
    },
  },
  {
    id: "qs-15m",
    name: "15-minute markets",
    interval: "15m",
    blurb:
      "The classic. Enters the 70%+ favorite in the last ~7 minutes once the underlying has moved — the band that sometimes runs hot.",
    patch: {
      ...quickStartBase,
      crypto15mInterval: "15m",
      crypto15mTimeDelayMin: 7,
      crypto15mMinDeltaPct: 0.001,
    },
  },
  {
    id: "qs-1h",
    name: "Hourly markets",
    interval: "hourly",
    blurb:
      "Slower and calmer — one result an hour. Enters the 70%+ favorite in the last ~25 minutes behind a bigger required move.",
    patch: {
      ...quickStartBase,
      crypto15mInterval: "hourly",
      crypto15mTimeDelayMin: 25,
      crypto15mMinDeltaPct: 0.002,
    },
  },
];

/** The settings that tell which preset is loaded; the others may have been changed since. */
const identifyingKeys = [
  "crypto15mInterval",
  "crypto15mDirectionMode",
  "crypto15mEntryThreshold",
  "crypto15mTimeDelayMin",
] as const;

/**
 * Comparing as text lets "0.7" match 0.7. Another order size leaves a preset active, another
 * direction doesn't, and without a config none is active.
 */
export function quickStartActive(preset: QuickStartPreset, config: AppConfig | null): boolean {
  // Older settings hold numbers as texts.
  return config !== null && identifyingKeys.every((key) => String(config[key]) === String(preset.patch[key]));
}
