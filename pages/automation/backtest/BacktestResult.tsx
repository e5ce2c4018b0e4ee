/*
 * Shows the outcome of the latest backtest in one of three forms: a placeholder when there is no
 * run, an explanation when the engine had nothing to replay, or the summary with charts.
 * `BacktestResult` makes that choice from the run it is given and hands the same run down. Texts
 * that differ by engine are looked up with the engine stored in the run, not with the one now
 * selected in the form.
 */
import { memo, useEffect, useRef } from "react";
import type { CryptoBacktestResult } from "#model/engine/backtests";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { isMissing } from "#ui/kit/formatters";
import { Pill } from "#ui/kit/Pill";
import { BacktestStat, BacktestStatGrid } from "../widgets/stats";
import { BacktestCharts } from "./BacktestCharts";
import { AssetTallies, Caveats, DrawdownStat, TradeStats } from "./BacktestFigures";
import type { BacktestEngine } from "./backtestStrategies";
import { noDataHeadline } from "./noDataTexts";

/** A result and what it was asked for: the setup may have been changed since. */
export interface BacktestRun {
  engine: BacktestEngine;
  strategyName: string;
  /**
   * The length asked for, in days back from the run, not the number of days that had trades.
   */
  sinceDays: number;
  result: CryptoBacktestResult;
}

export interface BacktestResultProps {
  /**
   * Null before the first run, and again after the engine gave no answer.
   */
  run: BacktestRun | null;
  isRunning: boolean;
}

/**
 * `name` and `scanned` word the summary, `recorded` completes the sentence shown when there is no
 * data. The Record type forces an entry for each engine.
 */
const engineTexts: Record<BacktestEngine, { name: string; scanned: string; recorded: string }> = {
  crypto15m: {
    name: "Crypto up/down",
    scanned: "windows scanned",
    recorded: "every up/down window with its outcome (only the interval selected on the Crypto page)",
  },
  main: {
    name: "Main engine",
    scanned: "signals scanned",
    recorded: "every whale and momentum signal with its outcome, starting at once",
  },
};

/**
 * Memoized because the page also renders for changes that don't concern the result, such as new
 * collection statistics. The run object stays the same between runs, so the charts are not drawn
 * again for those.
 */
export const BacktestResult = memo(function BacktestResult({ run, isRunning }: BacktestResultProps) {
  const summary = useRef<HTMLDivElement>(null);
  // Depends on the identity of the run: a repeat with equal figures is a new object and scrolls
  // again, while a change of `isRunning` does not. The optional call skips the scroll where the
  // DOM has no such method.
  useEffect(() => {
    if (run) summary.current?.scrollIntoView?.({ block: "nearest", behavior: "smooth" });
  }, [run]);

  // The replaying text appears just when there is nothing older to show. During a later run the
  // old result stays up and is marked busy.
  if (!run) {
    return (
      <EmptyState
        title={isRunning ? "Replaying your recorded history…" : "No backtest yet"}
        description="The trades, the equity curve and the hours and days that earned or lost will appear here."
      />
    );
  }
  const { windowsScanned, noData } = run.result;
  // The scanned count decides if there is one: 40 scanned with 0 trades is still a result, 0
  // scanned is not. Without a count, the absence of `noData` is taken to mean that there is data.
  const hasData = isMissing(windowsScanned) ? !noData : windowsScanned > 0;
  return (
    <section aria-label="Backtest result" aria-busy={isRunning} className="tavrek-stack backtest-result">
      <div ref={summary}>{hasData ? <Summary run={run} /> : <NoData run={run} />}</div>
      {hasData && <BacktestCharts result={run.result} />}
    </section>
  );
});

/**
 * The interval pill and the hint about an old backend exclude each other, and both concern crypto
 * runs alone, since the main engine replays signals and not windows.
 */
function Summary({ run: { engine, strategyName, sinceDays, result } }: { run: BacktestRun }) {
  return (
    <Card
      header={
        <>
          <h3 className="backtest-result-title" title={strategyName}>
            {strategyName}
          </h3>
          <span className="tavrek-hint">
            {engineTexts[engine].name} · last {sinceDays} days
          </span>
          <span>
            {engine === "crypto15m" && result.interval && <Pill>replayed {result.interval} windows</Pill>}
          </span>
        </>
      }
    >
      <div className="tavrek-card-body tavrek-stack">
        {engine === "crypto15m" && !result.interval && (
          <p className="tavrek-hint tavrek-warn">
            backend predates per-interval backtests — update/rebuild the app
          </p>
        )}
        <BacktestStatGrid>
          <TradeStats result={result} scannedText={engineTexts[engine].scanned} />
          <DrawdownStat usd={result.maxDrawdownUsd} />
          <BacktestStat label="Days traded" value={result.byDay.length} />
        </BacktestStatGrid>
        <AssetTallies byAsset={result.byAsset} />
        <Caveats caveats={result.caveats} />
      </div>
    </Card>
  );
}

function NoData({ run: { engine, result } }: { run: BacktestRun }) {
  // `noData` may be absent even here, as a count of 0 is enough to arrive, hence the optional
  // access below.
  const { noData, caveats } = result;
  const explanation = `Backtests run on history that this app collects while it runs. Leave it open — monitoring is enough, no live trading is needed — and it records ${engineTexts[engine].recorded}. Check back after a few hours; the charts sharpen every day it runs.`;
  // The engine's first caveat, if there is one, takes the place of the general explanation. The
  // pills set the needed interval against the recorded one, such as "strategy needs 5m" beside
  // "recording 15m". They are left out for the reason "assets", where the interval is not the
  // problem. Recording counts as off just when `recordingOn` is exactly false, not when it is
  // absent.
  return (
    <EmptyState
      title={noDataHeadline(noData)}
      description={caveats[0] ?? explanation}
      action={
        noData?.recordingInterval &&
        noData.reason !== "assets" && (
          <div className="tavrek-chips backtest-mismatch">
            <Pill tone="warn">strategy needs {noData.interval}</Pill>
            <Pill>
              {noData.recordingOn === false ? "collection off" : `recording ${noData.recordingInterval}`}
            </Pill>
          </div>
        )
      }
    />
  );
}
