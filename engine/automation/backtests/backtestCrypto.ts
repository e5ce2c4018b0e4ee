/*
 * Replays the crypto engine's entry decision over past windows and reports the trades, their
 * totals and the caveats. The reason for a lack of windows is settled before the replay, because
 * it decides whether any coin is replayed at all. The trades then go to the summary, whose count
 * and t-statistic choose the last caveat.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { BacktestNoData, BacktestRequest, CryptoBacktestResult } from "#model/engine/backtests";
import { pickCoins } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { decideEntry } from "../crypto/entryDecision";
import { windowLengthMs } from "../crypto/pastWindow";
import { describeData } from "./recordedPast";
import { replayWindows } from "./replayWindows";
import { summarizeTrades } from "./summarizeTrades";

const DEFAULT_DAYS = 30;
const MIN_TRADES = 50;

/** Replays the crypto engine's settings, with the request's laid over them. */
export async function backtestCrypto(
  world: World,
  { sinceDays = DEFAULT_DAYS, config: overlay }: Partial<BacktestRequest>,
): Promise<CryptoBacktestResult> {
  // The later spread wins key by key, and an absent overlay adds nothing. The result is a new
  // object, so the world's own settings stay as they are.
  const config = { ...world.config, ...overlay };
  const coins = pickCoins(config.crypto15mAssets);
  const noData = explainMissingWindows(world, config, coins.length);
  // Without coins the replay scans nothing and returns no trades, so the rest needs no special
  // case. An infinite `lastMinutes` is cut to the window's length there.
  const { windowsScanned, trades } = await replayWindows(world, {
    config,
    interval: config.crypto15mInterval,
    coins: noData ? [] : coins,
    sinceDays,
    contracts: config.crypto15mOrderSize,
    lastMinutes: config.crypto15mUseRules ? Number.POSITIVE_INFINITY : config.crypto15mTimeDelayMin,
    decide: (reading) => decideEntry(reading, config).sides,
  });
  // Taken out so that the spread below doesn't carry them into the result; `tStat` still feeds the
  // caveats.
  const { tStat, nClusters, ...summary } = summarizeTrades(trades);
  return {
    windowsScanned,
    contracts: config.crypto15mOrderSize,
    ...summary,
    caveats:
      windowsScanned === 0
        ? []
        : [...describeData(world, sinceDays), ...listCaveats(config, summary.n, tStat)],
    interval: config.crypto15mInterval,
    noData,
  };
}

function listCaveats({ crypto15mOrderSize }: AppConfig, n: number, tStat: number | null): string[] {
  const caveats = [
    "Every bet is held to settlement: stop-loss and take-profit are not replayed.",
    `Every bet has ${crypto15mOrderSize} contracts: sizing by balance or streak is not replayed.`,
    "The limits on open bets and on losses are not replayed, so it may bet more often than it would live.",
  ];
  // 49 trades get the first sentence, whatever their t-statistic. From 50 on a value between -2
  // and 2 gets the second, and null counts as 0.
  if (n < MIN_TRADES) caveats.push(`Only ${n} trades: a result this thin is mostly luck.`);
  else if (Math.abs(tStat ?? 0) < 2) caveats.push("The result can't be told from chance.");
  return caveats;
}

/** Only the interval that the engine trades is being recorded. */
function explainMissingWindows(world: World, config: AppConfig, coinCount: number): BacktestNoData | null {
  // Read from the world's settings, not the merged ones: an overlay may ask for "5m" while "15m"
  // is being recorded.
  const { crypto15mInterval: recordingInterval, crypto15mRecordSignals: recordingOn } = world.config;
  const interval = config.crypto15mInterval;
  const hasWindows = world.now() - world.past.from >= 2 * windowLengthMs(interval);
  const missing = { interval, recordingInterval, recordingOn };
  // The order decides which reason is given: a lack of coins comes before a wrong interval, and
  // that before too short a past.
  if (coinCount === 0) return { reason: "assets", ...missing };
  if (interval !== recordingInterval)
    return { reason: recordingOn ? "interval" : "collection-off", ...missing };
  return hasWindows ? null : { reason: recordingOn ? "none-yet" : "collection-off", ...missing };
}
