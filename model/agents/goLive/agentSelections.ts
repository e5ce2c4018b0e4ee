import { isAccountLive } from "../../config/accountMode";
import type { AppConfig, ConfigPatch } from "../../config/appConfig";
import { type AgentRecord, DEFAULT_AGENT_ID } from "../agentRecord";
import { agentsOfConfig } from "../normalizeAgentList";

export function enabledAgents(config: AppConfig): AgentRecord[] {
  return agentsOfConfig(config).filter(({ enabled }) => enabled);
}

/** The agents that are set to trade real money, whether or not one of them can act now. */
export function liveAgents(config: AppConfig): AgentRecord[] {
  if (config.mcpTradeMode !== "live") return [];
  return enabledAgents(config).filter(({ mode }) => mode === "live");
}

/** The live agents that something lets act: AI clients reach them all, Autopilot runs only its own. */
export function liveAgentsInReach(config: AppConfig): AgentRecord[] {
  const agents = liveAgents(config);
  if (config.mcpEnabled) return agents;
  if (!config.autopilotEnabled) return [];
  const autopilotAgentId = config.autopilotAgentId || DEFAULT_AGENT_ID;
  return agents.filter(({ id }) => id === autopilotAgentId);
}

/** The agents that a change lets place real orders without asking the user. */
export function agentsFreedBy(config: AppConfig, change: ConfigPatch): AgentRecord[] {
  const freeIds = agentsWithoutApproval(config).map(({ id }) => id);
  const changed = { ...config, ...change };
  // AI clients may reach an agent already, but perhaps none does: only Autopilot makes it trade by itself.
  const startsToRun = (id: string) =>
    changed.autopilotEnabled && id === changed.autopilotAgentId && id !== config.autopilotAgentId;
  return agentsWithoutApproval(changed).filter(({ id }) => !freeIds.includes(id) || startsToRun(id));
}

/** The agent that a run of Autopilot lets place real orders without asking the user, though others may reach it too. */
export function agentsFreedByRun(config: AppConfig): AgentRecord[] {
  return agentsWithoutApproval({ ...config, mcpEnabled: false, autopilotEnabled: true });
}

function agentsWithoutApproval(config: AppConfig): AgentRecord[] {
  return isAccountLive(config) && config.mcpLiveApproval === false ? liveAgentsInReach(config) : [];
}

/** The ticks that the go-live panel starts with. */
export function initialLiveAgentIds(config: AppConfig): string[] {
  const enabled = enabledAgents(config);
  const live = enabled.filter(({ mode }) => mode === "live");
  const ticked = live.length === 0 && enabled.length === 1 ? enabled : live;
  return ticked.map(({ id }) => id);
}

export function pickedAgents(config: AppConfig, ids: readonly string[]): AgentRecord[] {
  return enabledAgents(config).filter(({ id }) => ids.includes(id));
}

export function pickedAgentNames(config: AppConfig, panel: { liveAgentIds: readonly string[] }): string[] {
  return pickedAgents(config, panel.liveAgentIds).map(({ name }) => name);
}
