/*
 * Joins the setup form, the recorder card and the result panel into one page. A run goes from the
 * form through `useBacktest` to the engine over the bridge, and its answer comes down to the
 * result panel as `lastRun`, while an error goes back to the form. The collected statistics are
 * read once and shared: the form uses the crypto part to warn about missing windows, the card
 * shows the totals. They are invalidated after a run and after a recorder is switched.
 */
import { useRef, useState } from "react";
import type { BacktestRequest } from "#model/engine/backtests";
import { tavrek } from "#ui/bridge";
import { PageFrame } from "#ui/kit/PageFrame";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { BacktestResult, type BacktestRun } from "./BacktestResult";
import { BacktestSetup } from "./BacktestSetup";
import type { BacktestEngine } from "./backtestStrategies";
import { DataCollectionCard } from "./DataCollectionCard";
import { engineNotRunningText } from "./noDataTexts";
import "./backtest.css";

/** Replays a strategy over the history that this app has recorded. */
export function BacktestPage({ title }: PageProps) {
  const collection = useEngineData(["collectedData"], () => tavrek.trading.collection());
  const { lastRun, isRunning, error, run } = useBacktest(collection.invalidate);
  return (
    <PageFrame
      title={title}
      subtitle="Test a strategy on the crypto windows and signals that the bot records while it runs, with the same entry gates as live and Polymarket’s real fees. See when the profit happens, not just how much."
      problem={collection.error}
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        <BacktestSetup recorded={collection.last?.c15} isRunning={isRunning} error={error} onRun={run} />
        <DataCollectionCard
          stats={collection.last}
          isLoading={collection.loading}
          asOf={collection.asOf}
          onRecorderChange={collection.invalidate}
        />
        <BacktestResult run={lastRun} isRunning={isRunning} />
      </div>
    </PageFrame>
  );
}

/** One run at a time. A run that fails leaves the one before it. */
function useBacktest(onSettled: () => void) {
  const [lastRun, setLastRun] = useState<BacktestRun | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [isRunning, setIsRunning] = useState(false);
  // A ref changes at once, while `isRunning` changes with the next render. Two clicks handled
  // before that render would both see false in the state, and two replays would start.
  const isInFlight = useRef(false);

  const run = async (engine: BacktestEngine, strategyName: string, request: BacktestRequest) => {
    if (isInFlight.current) return;
    isInFlight.current = true;
    setIsRunning(true);
    setError(null);
    try {
      const result = await tavrek.crypto15m[engine === "main" ? "backtestMain" : "backtest"](request);
      // Stores what was asked along with the answer, as the form can change later. A null answer
      // is stored as null, so the old result disappears and the error below explains why.
      setLastRun(result && { engine, strategyName, sinceDays: request.sinceDays, result });
      if (!result) setError(engineNotRunningText);
    } catch (failure) {
      // Leaves `lastRun` alone, so the previous result stays readable beside the error.
      setError(friendlyError(failure));
    }
    // Reached after success and failure alike, because the catch above swallows the error.
    // Returning early from the try block would leave the button blocked for good.
    isInFlight.current = false;
    setIsRunning(false);
    onSettled();
  };
  return { lastRun, isRunning, error, run };
}
