import { useEffect } from "react";
import type { AgentScoreboard } from "#model/engine/ai";
import { activityBus } from "#ui/shell/activity/activityBus";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { fetchScoreboard } from "./hostReaders";

export const SCOREBOARD_POLL_MS = 60_000;
const RELOAD_AFTER_FORECAST_MS = 1500;

/** The forecast scoreboard. Undefined until the first answer; null, when it can't be read, is an answer. */
export function useScoreboard({ reloadsAfterForecast = false } = {}): AgentScoreboard | null | undefined {
  const { last, loading, invalidate } = useEngineData(["viewScoreboard"], fetchScoreboard, {
    everyMs: SCOREBOARD_POLL_MS,
  });
  useEffect(
    () => (reloadsAfterForecast ? watchForecasts(invalidate) : undefined),
    [reloadsAfterForecast, invalidate],
  );
  return last ?? (loading ? undefined : null);
}

/** A burst of forecasts causes one reload, after the last of them. */
function watchForecasts(reload: () => unknown): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const unsubscribe = activityBus.subscribe(({ ev }) => {
    if (ev.kind !== "agentCall" || ev.tool !== "record_forecast" || ev.outcome !== "ok") return;
    clearTimeout(timer);
    timer = setTimeout(reload, RELOAD_AFTER_FORECAST_MS);
  });
  return () => {
    clearTimeout(timer);
    unsubscribe();
  };
}
