import type { ConfigPatch } from "#model/config/appConfig";

/** What Reset writes. Sizing, loss limits, take-profits, the model and the rules keep their values. */
export const cryptoDefaults = {
  crypto15mDirectionMode: "favorite",
  crypto15mTimeDelayMin: 8,
  crypto15mEntryThreshold: 0.95,
  crypto15mEntryMax: 0.98,
  crypto15mExitThreshold: 0.4,
  crypto15mStopLossPct: 0,
  crypto15mMinRsi: 0,
  crypto15mMinMacdHist: 0,
  crypto15mMinDeltaPct: 0,
  crypto15mEntryDiff: 0.02,
  // Not the "taker" of a new configuration.
  crypto15mEntryStyle: "maker",
  crypto15mMakerCancelMin: 1,
  crypto15mHoursStartUtc: 0,
  crypto15mHoursEndUtc: 24,
} satisfies ConfigPatch;
