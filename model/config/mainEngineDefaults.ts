import type { ConfigWord } from "./configWords";
import type { EntryRule } from "./entryRule";

/** The main whale-and-momentum engine, and what belongs to no other engine. */
export const mainEngineDefaults = {
  /** Network the engine trades on. */
  network: "mainnet",
  /** Main engine switch. */
  enableTrading: false,
  /** Trade whale signals (follow large taker orders). */
  tradeWhales: true,
  /** Trade momentum signals (fade trade clusters). */
  tradeMomentum: true,
  tradeConvergence: false,
  /** Minimum edge for a whale signal, points. */
  minEdgePtsWhale: 5,
  /** Minimum edge for a momentum signal, points. */
  minEdgePtsMomentum: 5,
  /** Minimum confidence for a whale signal, 0 to 100. */
  minConfidenceWhale: 55,
  /** Minimum confidence for a momentum signal, 0 to 100. */
  minConfidenceMomentum: 55,
  /** Lowest entry price, cents. */
  minEntryPriceCents: 15,
  /** Highest entry price, cents. */
  maxEntryPriceCents: 85,
  /** Skip markets resolving later than this many days; 0 = no limit. */
  maxResolutionDays: 0,
  /** Momentum signal types taken. */
  allowedMomentumSignalTypes: ["trade_cluster"] as string[],
  /** Market categories traded: "sports", "politics", "economics", "crypto", "climate", "entertainment", "world"; null = no filtering, an empty list = none. */
  allowedCategories: null as string[] | null,
  /** Categories for whale signals; null = no filtering. */
  allowedWhaleCategories: null as string[] | null,
  /** Categories for momentum signals; null = no filtering. */
  allowedMomentumCategories: null as string[] | null,
  /** Momentum: only fade clusters that run against the current price. */
  contrarianOnly: true,
  /** Use the custom entry rules instead of the gates. */
  useRules: false,
  /** Custom entry rules; every one must pass. */
  rules: [] as EntryRule[],
  sizingMode: "percent" as ConfigWord<"sizingMode">,
  /** Fraction of balance. */
  baseSizeFraction: 0.03,
  /** Fraction of balance on weak signals. */
  minSizeFraction: 0.02,
  /** Fraction of balance on high-conviction signals. */
  maxSizeFraction: 0.06,
  /** Contracts on weak signals (contracts mode). */
  minContracts: 5,
  /** Contracts on high-conviction signals (contracts mode). */
  maxContracts: 20,
  /** Edge at or below which the minimum size is bet, points. */
  sizingBaseEdge: 5,
  /** Edge at or above which the maximum size is bet, points. */
  sizingMaxEdge: 20,
  /** Ceiling per trade, US dollars. */
  hardMaxPositionUsd: 50,
  /** Fraction of balance kept uninvested. */
  minCashReserveFraction: 0.05,
  orderStyle: "limit_cross" as ConfigWord<"orderStyle">,
  /** Cross fallback offset, cents. */
  crossSpreadFallbackOffset: 2,
  /** Cancel an unfilled order after this many seconds; 0 or null = never. */
  orderExpirationSec: 300 as number | null,
  /** Open positions at most. */
  maxOpenPositions: 25,
  /** Positions per event at most. */
  maxPositionsPerEvent: 1,
  /** New positions per day at most. */
  maxDailyNewPositions: 40,
  /** Ignore the daily cap (only the open-positions cap limits entries). */
  unlimitedDailyNewPositions: false,
  /** Fraction of balance across all open trades. */
  maxTotalExposureFraction: 0.75,
  /** Seconds between trade scans. */
  tradeScanInterval: 20,
  /** Seconds between position polls. */
  positionPollInterval: 30,
  /** Seconds between balance polls. */
  balancePollInterval: 60,
  /** Seconds between resolution checks. */
  resolutionCheckInterval: 300,
  /** Seconds between whale scans. */
  whaleScanInterval: 120,
  /** Seconds between momentum scans. */
  momentumScanInterval: 90,
  /** Seconds between market refreshes. */
  marketRefreshInterval: 300,
  /** Older signals are skipped, seconds. */
  maxSignalAgeSec: 120,
  /** Starting bankroll, US dollars; 0 = detect. */
  startBankrollUsd: 0,
  /** Daily loss at which new entries halt, US dollars, negative; 0 = off. */
  stopLossOnDay: -50,
  /** Daily profit at which new entries halt, US dollars; 0 = off. */
  takeProfitOnDay: 0,
  /** Sell a position once it is worth this fraction more than it cost; 0 = off. */
  takeProfitPct: 0,
  /** Also sell open positions when the daily loss stop trips. */
  flattenOnDailyStop: false,
  /** Lifetime loss breaker, fraction of the starting bankroll; 0 = off. */
  lifetimeLossLimitPct: 0.5,
  /** Lifetime loss breaker in US dollars; above 0 it overrides the fraction. */
  lifetimeLossLimitUsd: 0,
  /** Restrict new entries to a weekly window. */
  tradingHoursEnabled: false,
  /** Window start, hours and minutes on the 24-hour clock. */
  tradingHoursStart: "00:00",
  /** Window end; an end before the start runs overnight. */
  tradingHoursEnd: "23:59",
  /** Active days, from "mon" to "sun". */
  tradingDays: ["mon", "tue", "wed", "thu", "fri", "sat", "sun"] as string[],
  /** Offset of the window from UTC, minutes. */
  tradingTimezoneOffsetMin: 0,
  /** Smallest whale order, US dollars (scanner). */
  minWhaleUsd: 2500,
  /** Minimum whale confidence, percent (scanner). */
  minWhaleConfidence: 30,
  minWhaleEdge: 2,
  minMomentumConfidence: 0,
  minMomentumEdge: 5,
  /** Minimum entry price for whale signals, fraction of 1 (scanner). */
  minEntryPriceFrac: 0.5,
  statsChartWindowHours: 168,
  /** Collect whale and momentum signals for research. */
  mainRecordSignals: true,
  /** Taker rebate tier, whole percent: 0, 3, 8, 18, 32, 44 or 50. */
  takerRebatePct: 0,
  whaleActivityWs: true,
  dbCleanupInterval: 3600,
};
