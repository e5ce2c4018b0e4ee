import { cleanAgentName } from "#model/agents/agentText";
import type { Maybe } from "#model/engine/maybe";
import type { AgentOrderRecord, McpAgentState } from "#model/engine/mcp";
import { formatCentsExact, isMissing, missingMark } from "./formatters";

/** BUY 10 YES @ 42¢. The price is not rounded: the user approves the order by this text. */
export function orderText({ action, size, side, priceCents }: Partial<AgentOrderRecord>): string {
  return `${inCapitals(action)} ${formatSize(size)} ${inCapitals(side)} @ ${formatCentsExact(priceCents)}`;
}

/** Clients name themselves: a name of any length would part an order from the buttons that decide it. */
export function viaClientText(client: Maybe<string>): string {
  return client ? ` via ${cleanAgentName(client)}` : "";
}

/** Whether an AI client is connected as an agent. */
export function clientCountText(agent: Pick<McpAgentState, "sessions"> | undefined): string {
  if (!agent) return "status unknown";
  if (!agent.sessions) return "no client connected";
  return `${agent.sessions} ${agent.sessions === 1 ? "client" : "clients"} connected`;
}

function inCapitals(word: Maybe<string>): string {
  return typeof word === "string" ? word.toUpperCase() : missingMark;
}

function formatSize(size: Maybe<number>): string {
  if (isMissing(size)) return missingMark;
  return Number.isInteger(size) ? String(size) : size.toFixed(2);
}
