/*
 * Renders the result of a script's replay, or what takes its place: a loading note during a run,
 * and an explanation before the first one. The figures are shown as the report gives them, and
 * only the main t-stat gets a verdict here. The signal replay and the log appear only when the
 * report has them.
 */
import type { Maybe } from "#model/engine/maybe";
import type { ScriptReplay } from "#model/engine/scripts";
import { formatNumber, isMissing, isPositive } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { AssetTallies, Caveats, DrawdownStat, TradeStats } from "../../backtest/BacktestFigures";
import { BacktestStat, BacktestStatGrid } from "../../widgets/stats";
import { CodeBlock } from "../CodeBlock";
import type { ScriptBacktest } from "../useSelectedScript";

interface ScriptBacktestResultProps {
  backtest: ScriptBacktest | undefined;
  isRunning: boolean;
  /** The editor holds other code than was replayed. */
  isStale: boolean;
}

/**
 * An absolute t of about 2 is the customary mark for significance at the 5% level in larger
 * samples.
 */
const SIGNIFICANT_T_STAT = 2;

export function ScriptBacktestResult({ backtest, isRunning, isStale }: ScriptBacktestResultProps) {
  // Comes before the look at `backtest`, so that an earlier result does not pass for the new one
  // during a run.
  if (isRunning) return <LoadingNote text="Replaying your script over every recorded window…" />;
  if (!backtest) {
    return (
      <p className="script-tab-note">
        Run a backtest to replay this script over the app's recorded real-book ticks — taker fills at the
        recorded ask, Polymarket fees included, same safety rails as live.
      </p>
    );
  }
  const { report: result, sinceDays } = backtest;
  const { scriptError, tStat, nClusters, signalResult, scriptLogs } = result;
  return (
    <>
      <p className="tavrek-hint">
        Last {sinceDays} days
        {isStale && (
          <span className="tavrek-warn"> · The code in the editor is not the code that was replayed.</span>
        )}
      </p>
      <NoticeBox tone="bad">{scriptError && `Script died mid-run: ${scriptError}`}</NoticeBox>
      <BacktestStatGrid>
        <TradeStats result={result} scannedText="windows" />
        <BacktestStat
          label="t-stat"
          value={formatNumber(tStat, 2)}
          sub={describeSignificance(tStat, nClusters)}
        />
        <DrawdownStat usd={result.maxDrawdownUsd} />
      </BacktestStatGrid>
      <AssetTallies byAsset={result.byAsset} />
      {signalResult && <SignalReplay replay={signalResult} />}
      {scriptLogs && scriptLogs.length > 0 && (
        <CodeBlock label="Log of the backtest" size="small">
          {scriptLogs.join("\n")}
        </CodeBlock>
      )}
      <Caveats caveats={result.caveats} />
    </>
  );
}

/**
 * Signals have a report of their own, with its own caveats. Its t-stat stands without a verdict.
 */
function SignalReplay({ replay }: { replay: ScriptReplay }) {
  return (
    <section className="script-signal-replay">
      <h4>Whale / momentum signal replay (decide_signal)</h4>
      <BacktestStatGrid>
        <TradeStats result={replay} tradesLabel="Follows" scannedText="signals scanned" />
        <BacktestStat label="t-stat" value={formatNumber(replay.tStat, 2)} />
      </BacktestStatGrid>
      <Caveats caveats={replay.caveats} />
    </section>
  );
}

/**
 * The sign does not count: a t-stat of -2.4 over 31 closes gives "significant-ish · 31 closes",
 * while 1.9 gives "noise-level · 31 closes".
 */
function describeSignificance(tStat: Maybe<number>, closes: Maybe<number>): string {
  // A missing t-stat is no evidence, so it reads as noise.
  const verdict =
    !isMissing(tStat) && Math.abs(tStat) >= SIGNIFICANT_T_STAT ? "significant-ish" : "noise-level";
  // Without a positive number of closes, the verdict stands alone.
  return isPositive(closes) ? `${verdict} · ${formatNumber(closes)} closes` : verdict;
}
