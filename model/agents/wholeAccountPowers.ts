import type { AppConfig, ConfigPatch } from "../config/appConfig";
import { agentAccessOff } from "./goLive/tradingModes";
import { agentsOfConfig } from "./normalizeAgentList";

/**
 * The change, and the end of the whole-account powers if it shuts agents out, or lets them in again: nobody remembers by
 * then what they were allowed to do.
 */
export function withoutOldPowers(change: ConfigPatch, config: AppConfig): ConfigPatch {
  const isShut = canAgentsAct(config) && !canAgentsAct({ ...config, ...change });
  const isOver = config.mcpAllowLiveSwitches && (isShut || (change.mcpEnabled && !config.mcpEnabled));
  return isOver ? { ...change, mcpAllowLiveSwitches: false } : change;
}

function canAgentsAct(config: AppConfig): boolean {
  return !agentAccessOff(config) && agentsOfConfig(config).some(({ enabled }) => enabled);
}
