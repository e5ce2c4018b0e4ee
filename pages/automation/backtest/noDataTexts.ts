/*
 * Words the lack of data at two moments: after a run, a headline from the given reason; before
 * one, a warning from the counts of recorded windows. The warning is built only when the count for
 * the interval is known to be zero. Its wording then depends on whether recording is on and for
 * which interval.
 */
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import type { BacktestNoData, BacktestNoDataReason } from "#model/engine/backtests";
import type { CryptoCollection } from "#model/engine/collectionStats";
import { cryptoIntervalLabels } from "../crypto/cryptoWindows";

export type RecordedWindows = Partial<Pick<CryptoCollection, "byInterval" | "recordingInterval">>;

export const engineNotRunningText = "Engine not running — start the app backend first.";

/**
 * Reasons without an entry get the general headline of noDataHeadline.
 */
const headlines = new Map<BacktestNoDataReason, (windows: string) => string>([
  ["interval", (windows) => `No ${windows} recorded`],
  ["none-yet", (windows) => `No ${windows} recorded yet`],
  ["collection-off", () => "Crypto data collection is off"],
  ["assets", (windows) => `No recorded ${windows} for this strategy's coins`],
]);

/** Why a backtest had nothing to replay. */
export function noDataHeadline(noData: BacktestNoData | null | undefined): string {
  const headline = noData?.reason && headlines.get(noData.reason);
  if (!headline) return "No collected data yet";
  // With 5m and the reason “interval” this gives “No 5m windows recorded”; without an interval,
  // “No windows recorded”.
  return headline(noData.interval ? `${noData.interval} windows` : "windows");
}

/** False too while it is unknown what has been recorded. */
export function lacksSettledWindows(
  interval: CryptoInterval,
  recorded: RecordedWindows | null | undefined,
): boolean {
  if (!recorded?.byInterval) return false;
  // A missing entry in known counts means that none were recorded; a resolved of null stays null
  // and fails the comparison with 0.
  const { resolved } = recorded.byInterval[interval] ?? { resolved: 0 };
  return resolved === 0;
}

/** Warns before a backtest that will find no windows of its interval, and says how to collect them. */
export function missingWindowsText(
  interval: CryptoInterval,
  recorded: RecordedWindows | null | undefined,
  isRecording = true,
): string | null {
  if (!lacksSettledWindows(interval, recorded)) return null;
  const recordedInterval = recorded?.recordingInterval;
  // A clause without capital or full stop, since two of the texts below use it in mid-sentence.
  const advice = `select “${cryptoIntervalLabels[interval]}” on the Crypto tab and leave the app open for a few days to collect them (this also changes which windows the crypto engine trades, if it is on)`;

  if (!isRecording) {
    // An hourly strategy with 15m selected needs both steps; if the interval already matches or is
    // unknown, only turning collection on is advised.
    const nextStep = recordedInterval && recordedInterval !== interval ? `, then ${advice}` : "";
    return `No ${interval} windows recorded, and crypto data collection is off — turn it on below${nextStep}. Until then this backtest has nothing to replay.`;
  }
  if (recordedInterval === interval) {
    return `No ${interval} windows recorded yet. The recorder is collecting ${interval} now — leave the app open; this backtest has nothing to replay until windows settle.`;
  }
  const currently = recordedInterval ? ` (currently ${recordedInterval})` : "";
  return `This strategy trades ${interval} windows and none are recorded: the recorder only records the interval selected on the Crypto tab${currently}. To test it, ${advice}.`;
}
