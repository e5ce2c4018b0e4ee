import { accountLivePatch, isAccountLive } from "../../config/accountMode";
import type { AppConfig, ConfigPatch } from "../../config/appConfig";
import { formatUsdAbs } from "../../values/formatUsdAbs";
import type { AgentRecord } from "../agentRecord";
import { agentsOfConfig } from "../normalizeAgentList";
import { type AgentCaps, agentCapKeys, agentCapsOf, validateAgentCaps } from "./agentCaps";
import { pickedAgents } from "./agentSelections";

/** What the user decides before agents go live. */
export interface GoLiveChoices {
  caps: AgentCaps;
  /** Ask before each live order. */
  approval: boolean;
  /** Without it, approvals stay on whatever `approval` says. */
  approvalOffAck: boolean;
  liveAgentIds: readonly string[];
}

/** All that going live writes; null while a cap is invalid or no agent is picked. */
export function agentsGoLivePatch(config: AppConfig, choices: GoLiveChoices): ConfigPatch | null {
  const { caps, liveAgentIds } = choices;
  if (validateAgentCaps(caps) || pickedAgents(config, liveAgentIds).length === 0) return null;
  const storedCaps = agentCapsOf(config);
  const changedCaps = agentCapKeys.filter((key) => caps[key] !== storedCaps[key]);
  return {
    mcpTradeMode: "live",
    ...(!isAccountLive(config) && accountLivePatch),
    ...Object.fromEntries(changedCaps.map((key) => [key, caps[key]])),
    mcpLiveApproval: needsApproval(choices),
    mcpAgents: agentsWithLiveIds(config, liveAgentIds),
  };
}

/** The whole list, with the picked agents live and all others on paper, also those switched off. */
export function agentsWithLiveIds(config: AppConfig, ids: readonly string[]): AgentRecord[] {
  return agentsOfConfig(config).map((agent) => ({
    ...agent,
    mode: agent.enabled && ids.includes(agent.id) ? "live" : "paper",
  }));
}

/** What going live permits, in one paragraph. */
export function agentsGoLiveSummary(choices: GoLiveChoices, liveNames: readonly string[] = []): string {
  const { caps } = choices;
  const limits = [
    `${formatUsdAbs(caps.mcpMaxOrderUsd)} per order`,
    `at most ${caps.mcpMaxPositions} open positions`,
    `buys stop after ${formatUsdAbs(caps.mcpDailyLossUsd)} lost in a day`,
  ].join(", ");
  const approval = needsApproval(choices) ? "each needing your approval" : "WITHOUT asking you per order";
  const permission = `Your agents can place real orders on Polymarket, up to ${formatUsdAbs(caps.mcpDailySpendUsd)}/day (${limits}), ${approval}.`;
  if (liveNames.length === 0) return permission;
  return `${permission} Live: ${liveNames.join(", ")}. Every other agent trades on paper, and each live agent's own rules and caps still apply on top.`;
}

function needsApproval({ approval, approvalOffAck }: GoLiveChoices): boolean {
  return approval || !approvalOffAck;
}
