import type { ConfigWord } from "./configWords";

/** The Perps market maker. */
export const perpsEngineDefaults = {
  /** Perps market maker switch. */
  perpsEnabled: false,
  perpsSelectMode: "rewards" as ConfigWord<"perpsSelectMode">,
  /** Markets quoted in manual mode. */
  perpsMarkets: [] as string[],
  /** Markets picked automatically, 1 to 30. */
  perpsMarketCount: 4,
  /** Market categories for automatic picking. */
  perpsCategories: ["crypto"] as string[],
  /** Quote distance, basis points. */
  perpsQuoteBps: 3,
  /** Quotes per side. */
  perpsLevels: 1,
  /** Extra distance per further level, basis points. */
  perpsLevelStepBps: 3,
  /** Notional of each quote, US dollars. */
  perpsSizeUsd: 100,
  /** Position per market at which adding stops, US dollars. */
  perpsMaxInventoryUsd: 300,
  /** Inventory skew, basis points. */
  perpsSkewBps: 4,
  /** Requote band, basis points. */
  perpsRequoteBps: 1.5,
  /** Pull quotes when the mid moves this much within the window, basis points; 0 = off. */
  perpsVolPullBps: 20,
  /** Window of the pull-on-move test, seconds. */
  perpsVolWindowSec: 10,
  /** Time a pulled market stays out, seconds. */
  perpsPullCooldownSec: 20,
  /** Pull a market whose mid is this far from the index, basis points; 0 = off. */
  perpsMaxIndexDevBps: 40,
  /** Leverage set per market before its first quote. */
  perpsLeverage: 3,
  /** Cross margin (else isolated). */
  perpsCrossMargin: false,
  /** Daily loss stop, US dollars, negative; 0 = off. */
  perpsDailyLossLimit: -50,
  /** Lifetime loss stop, US dollars; 0 = off. */
  perpsLifetimeLossLimitUsd: 0,
  /** Turn a market off for the day when recent fills mark out worse than this, basis points; 0 = off. */
  perpsMarkoutKillBps: 15,
  /** Fills averaged by the markout test. */
  perpsMarkoutMinFills: 20,
  /** Stop quoting for the day at this traded volume, US dollars; 0 = off. */
  perpsDailyVolumeTargetUsd: 0,
  /** Engine tick, seconds. */
  perpsPollSec: 2,
  /** Live price feed between ticks. */
  perpsRealtime: true,
  /** Full order-book refresh with live prices, seconds. */
  perpsBookRefreshSec: 10,
};

export const copyTradingDefaults = {
  /** Copy-trading switch. */
  copyEnabled: false,
  /** Followed wallet addresses, lower case. */
  copyWallets: [] as string[],
  copySizingMode: "fixed" as ConfigWord<"copySizingMode">,
  /** Dollars per copy. */
  copyFixedUsd: 10,
  /** Fraction of balance per copy. */
  copyBalancePct: 0.02,
  /** Skip their positions smaller than this, US dollars. */
  copyMinTradeUsd: 25,
  /** Copied positions open at most. */
  copyMaxConcurrent: 10,
  /** Highest entry price, cents. */
  copyEntryMaxCents: 95,
  /** Lowest entry price, cents. */
  copyEntryMinCents: 0,
  /** Daily loss stop, US dollars, negative; 0 = off. */
  copyDailyLossLimit: -50,
  /** Lifetime loss breaker, fraction of the starting bankroll; 0 = off. */
  copyLifetimeLossLimitPct: 0.5,
  /** Lifetime loss breaker in US dollars; above 0 it overrides the fraction. */
  copyLifetimeLossLimitUsd: 0,
  copyPollSec: 10,
  copyFastPollSec: 5,
  copyActivityWs: true,
  copyMirrorReductions: true,
  copyReduceThreshold: 0.25,
  /** Copy only positions opened after following began. */
  copyOnlyNewEntries: true,
  /** Copy repeat buys into a copied market. */
  copyAllowReentries: false,
};

export const strategyScriptDefaults = {
  /** Master switch for real orders of strategy scripts (shadow scripts run either way). */
  scriptsLiveEnabled: false,
  scriptPollSec: 5,
  /** Highest entry price, cents. */
  scriptMaxEntryCents: 97,
  /** Largest order, contracts. */
  scriptMaxContracts: 20,
  /** Open positions per script at most. */
  scriptMaxOpen: 2,
  /** Daily loss stop, US dollars. */
  scriptDailyLossUsd: 25,
  scriptMaxEnabled: 10,
  scriptHookTimeoutSec: 1,
  /** General markets offered to a script each tick, highest volume first; 0 = hook off. */
  scriptMarketLimit: 150,
  scriptMarketMinVolume: 5000,
  /** Largest spread of an offered market, cents. */
  scriptMarketMaxSpreadCents: 2,
};
