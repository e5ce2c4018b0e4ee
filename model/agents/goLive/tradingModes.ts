import { isAccountLive } from "../../config/accountMode";
import type { AppConfig, ConfigPatch } from "../../config/appConfig";
import { liveAgents } from "./agentSelections";

export const agentsPaperPatch = { mcpTradeMode: "paper" } as const satisfies ConfigPatch;

export function agentsTradingLive(config: AppConfig): boolean {
  return isAccountLive(config) && liveAgents(config).length > 0;
}

/** The settings as they act: until it ends, a run that was started by hand trades as one on the schedule does. */
export function withAutopilotRun(config: AppConfig, isRunning: boolean): AppConfig {
  return isRunning && !config.autopilotEnabled ? { ...config, autopilotEnabled: true } : config;
}

/** No agent can reach the application. */
export function agentAccessOff(config: AppConfig): boolean {
  return !config.mcpEnabled && !config.autopilotEnabled;
}

/** Orders can come in from a chat. */
export function remoteTradingArmed(config: AppConfig): boolean {
  const hasChat = config.remoteDiscordEnabled || config.remoteTelegramEnabled;
  return config.remoteEnabled && config.remoteTradingEnabled && hasChat;
}
