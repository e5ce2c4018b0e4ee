import { useEffect, useMemo } from "react";
import { withAutopilotRun } from "#model/agents/goLive/tradingModes";
import type { AppConfig } from "#model/config/appConfig";
import { tavrek } from "#ui/bridge";
import { useConfig } from "../store/useConfig";
import { useEngineData } from "../store/useEngineData";
import { readAutopilotStatus } from "./readAutopilotStatus";

const STATUS_PERIOD_MS = 5000;

/** The settings as they act now, for whatever tells who can spend real money. Not to be written back. */
export function useActingConfig(): AppConfig {
  const config = useConfig();
  const { data, reload } = useEngineData(["autopilotStatus"], readAutopilotStatus, {
    everyMs: STATUS_PERIOD_MS,
  });
  // The first sign of a run that has just begun, and it comes before its first order.
  useEffect(() => tavrek.mcp.onToolCall(reload), [reload]);
  const isRunning = data?.running === true;
  return useMemo(() => withAutopilotRun(config, isRunning), [config, isRunning]);
}
