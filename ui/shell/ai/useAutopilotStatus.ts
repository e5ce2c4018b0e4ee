import type { AutopilotStatus } from "#model/engine/autopilot";
import { tavrek } from "#ui/bridge";
import { type EngineData, type EngineDataOptions, useEngineData } from "../store/useEngineData";

const STATUS_PERIOD_MS = 5000;

/** What Autopilot does now, and its runs. */
export function useAutopilotStatus(options?: EngineDataOptions): EngineData<AutopilotStatus> {
  return useEngineData(["autopilotStatus"], readAutopilotStatus, { everyMs: STATUS_PERIOD_MS, ...options });
}

/** Fails where the host answers null: the engine is down, silent, or too old for Autopilot. */
export async function readAutopilotStatus(): Promise<AutopilotStatus> {
  const status = await tavrek.autopilot.status();
  if (!status) throw new Error("Autopilot could not be read.");
  return status;
}
