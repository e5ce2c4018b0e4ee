import { isAccountLive } from "../../config/accountMode";
import type { AppConfig, ConfigPatch } from "../../config/appConfig";
import { isChatOn } from "../../config/isChatOn";
import { liveAgents } from "./agentSelections";

/** With whole-account powers, agents on paper could still start engines and sell what the wallet holds. */
export const agentsPaperPatch = {
  mcpTradeMode: "paper",
  mcpAllowLiveSwitches: false,
} as const satisfies ConfigPatch;

export function agentsTradingLive(config: AppConfig): boolean {
  return isAccountLive(config) && liveAgents(config).length > 0;
}

/** A run of Autopilot that its switch says nothing of; unknown while the engine hasn't said whether there is one. */
export type UnscheduledRun = "running" | "unknown";

/** The settings as they act now, for whatever tells who can spend real money. Not to be written back. */
export interface ActingConfig extends AppConfig {
  unscheduledRun?: UnscheduledRun;
}

/** Until it ends, a run that was started by hand trades as one on the schedule does. What may be one counts too. */
export function withAutopilotRun(config: AppConfig, run: UnscheduledRun | null): ActingConfig {
  const addsNothing = run === null || (run === "unknown" && config.mcpEnabled);
  if (addsNothing || config.autopilotEnabled) return config;
  return { ...config, autopilotEnabled: true, unscheduledRun: run };
}

/** No agent can reach the application. */
export function agentAccessOff(config: AppConfig): boolean {
  return !config.mcpEnabled && !config.autopilotEnabled;
}

/** Orders can come in from a chat. */
export function remoteTradingArmed(config: AppConfig): boolean {
  return config.remoteTradingEnabled && isChatOn(config);
}
