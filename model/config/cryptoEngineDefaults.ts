import type { ConfigWord } from "./configWords";
import type { EntryRule } from "./entryRule";

export type CryptoInterval = ConfigWord<"crypto15mInterval">;

/** The engine of the short crypto up/down markets. */
export const cryptoEngineDefaults = {
  /** Crypto engine switch. */
  crypto15mEnabled: false,
  crypto15mInterval: "15m" as CryptoInterval,
  /** Assets traded; null = all. */
  crypto15mAssets: null as string[] | null,
  crypto15mSizingMode: "fixed" as ConfigWord<"crypto15mSizingMode">,
  /** Contracts per bet (fixed sizing). */
  crypto15mOrderSize: 5,
  /** Fraction of balance per bet (balance sizing). */
  crypto15mBalancePct: 0.02,
  /** Largest loss per bet, fraction of balance; 0 = off. */
  crypto15mMaxLossPct: 0,
  /** Size changes with winning and losing streaks. */
  crypto15mStreakSizing: false,
  /** Size change per consecutive loss, whole percent, compounding. */
  crypto15mStreakLossPct: 20,
  /** Size change per consecutive win, whole percent; 0 = a win resets. */
  crypto15mStreakWinPct: 0,
  /** Ceiling of the streak multiplier, times the base size. */
  crypto15mStreakMaxMult: 4,
  /** Open bets at most, across all assets. */
  crypto15mMaxConcurrent: 7,
  /** Daily loss stop, US dollars, negative; 0 = off. */
  crypto15mDailyLossLimit: -50,
  /** Lifetime loss breaker, fraction of the starting bankroll; 0 = off. */
  crypto15mLifetimeLossLimitPct: 0.5,
  /** Lifetime loss breaker in US dollars; above 0 it overrides the fraction. */
  crypto15mLifetimeLossLimitUsd: 0,
  /** Switch the engine off once realized profit since it was set reaches this, US dollars; 0 = off. */
  crypto15mTakeProfitTotal: 0,
  crypto15mDirectionMode: "favorite" as ConfigWord<"crypto15mDirectionMode">,
  /** Model: minimum probability of the side, fraction of 1. */
  crypto15mModelMinProb: 0.97,
  /** Model: minimum net edge after ask and taker fee, cents. */
  crypto15mModelMinEdgeCents: 2,
  /** Model: allow entries in the last 60 s. */
  crypto15mModelFinalMinute: true,
  /** Model: pause entries while recent confident calls miss. */
  crypto15mModelAutopause: true,
  /** Model: largest book gap, cents. */
  crypto15mModelMaxBookGapCents: 25,
  crypto15mSpotWs: true,
  crypto15mRtdsWs: true,
  /** Buy both sides as a pair. */
  crypto15mPairedMode: false,
  /** Paired: highest cost of the pair, cents. */
  crypto15mPairedMaxCombinedCents: 99,
  crypto15mPairedTilt1Cents: 3,
  crypto15mPairedTilt2Cents: 6,
  crypto15mPairedTilt3Cents: 10,
  /** Rest a sell of winners at the strength target. */
  crypto15mSellIntoStrength: false,
  /** Strength target, cents. */
  crypto15mSellStrengthCents: 80,
  /** Entry window: act only in the last this many minutes of the market. */
  crypto15mTimeDelayMin: 8,
  /** The favorite must be at least this likely, fraction of 1. */
  crypto15mEntryThreshold: 0.95,
  /** Skip entries above this price, fraction of 1. */
  crypto15mEntryMax: 0.98,
  /** Stop-loss price of the held side, fraction of 1; 0 = hold. */
  crypto15mExitThreshold: 0.4,
  /** Take-profit price of the held side; 0 = off. */
  crypto15mTakeProfit: 0,
  /** Sell once down this fraction of cost; 0 = off. */
  crypto15mStopLossPct: 0,
  /** Sell once up this fraction of cost; 0 = off. */
  crypto15mTakeProfitPct: 0,
  /** Minimum RSI, 0 to 100; 0 = off. */
  crypto15mMinRsi: 0,
  /** Minimum MACD histogram magnitude; 0 = off. */
  crypto15mMinMacdHist: 0,
  /** Required move of the underlying from the market's open, fraction; 0 = off. */
  crypto15mMinDeltaPct: 0,
  /** Entry markup through the spread, fraction of 1. */
  crypto15mEntryDiff: 0.02,
  crypto15mEntryStyle: "taker" as ConfigWord<"crypto15mEntryStyle">,
  crypto15mTakerFak: true,
  /** Maker: cancel an unfilled entry this many minutes before close; 0 = keep. */
  crypto15mMakerCancelMin: 1,
  /** Maker: cross the spread at the cancel lead instead of cancelling. */
  crypto15mMakerEscalate: true,
  crypto15mMakerFillSec: 4,
  /** Start of the entry hours, UTC hour. */
  crypto15mHoursStartUtc: 0,
  /** End of the entry hours, UTC hour; a start after the end wraps overnight. */
  crypto15mHoursEndUtc: 24,
  /** Collect crypto up/down data for research. */
  crypto15mRecordSignals: true,
  crypto15mArbDetect: true,
  crypto15mArbMinEdgeCents: 1,
  crypto15mImbalanceDetect: true,
  crypto15mImbalanceLevels: 3,
  /** Enter only when the order-book imbalance backs the side. */
  crypto15mImbalanceGate: false,
  /** Minimum imbalance magnitude for that gate, 0 to 1. */
  crypto15mImbalanceGateMin: 0.2,
  /** Compute MACD and RSI (switched on by the indicator gates). */
  crypto15mIndicatorDetect: true,
  crypto15mWsBook: true,
  /** Use the custom entry rules instead of the favorite gate. */
  crypto15mUseRules: false,
  /** Custom entry rules; every one must pass. */
  crypto15mRules: [] as EntryRule[],
  crypto15mRulesNo: [] as EntryRule[],
  crypto15mPollSec: 4,
  crypto15mModelFmMaxBookGapCents: 75,
  crypto15mAutosizeToMinNotional: false,
};
