import { useEffect, useMemo, useState } from "react";
import { type ActingConfig, type UnscheduledRun, withAutopilotRun } from "#model/agents/goLive/tradingModes";
import { tavrek } from "#ui/bridge";
import { usePolledData } from "#ui/kit/polling/usePolledData";
import { useBackendRunning } from "../store/useBackendRunning";
import { useConfig } from "../store/useConfig";
import { readAutopilotStatus } from "./useAutopilotStatus";

const STATUS_PERIOD_MS = 5000;

/** The settings with the run of Autopilot that is, or may be, in progress. */
export function useActingConfig(): ActingConfig {
  const config = useConfig();
  const run = useAutopilotRun();
  return useMemo(() => withAutopilotRun(config, run), [config, run]);
}

function useAutopilotRun(): UnscheduledRun | null {
  const isEngineRunning = useBackendRunning();
  // No remembered answer will do: a run may have begun since.
  const { data, error, invalidate } = usePolledData(
    readAutopilotStatus,
    STATUS_PERIOD_MS,
    [isEngineRunning],
    isEngineRunning,
  );
  // The first sign of a run that has just begun, and it comes before its first order. No older answer rules one out.
  const [isOutdated, setIsOutdated] = useState(false);
  useEffect(
    () =>
      tavrek.mcp.onToolCall(() => {
        setIsOutdated(true);
        void invalidate().then(() => setIsOutdated(false));
      }),
    [invalidate],
  );
  if (!isEngineRunning) return null;
  if (!data || error) return "unknown";
  if (data.running) return "running";
  return data.running !== false || isOutdated ? "unknown" : null;
}
