import type { AgentMode } from "../../../model/agents/agentRecord";
import type { ContractSide } from "../../../model/engine/terminalMarkets";

/** What an AI agent has just done. */
export type ActivityEvent = AgentCallEvent | AgentMessageEvent;

export interface AgentCallEvent {
  kind: "agentCall";
  /** Whether the agent connected to the agent server, or called one of its tools. */
  call: "connect" | "call";
  client: string;
  transport: string | null;
  model: string | null;
  tool: string | null;
  outcome: "ok" | "refused" | "error";
  reason: string | null;
  summary: string;
  conditionId: string | null;
  title: string | null;
  /** 1 to 99. */
  fairCents: number | null;
  edgeCents: number | null;
  /** 1 to 99. */
  midCents: number | null;
  side: ContractSide | null;
  mode: AgentMode | null;
  durationMs: number | null;
  /** Further calls folded into this one. */
  suppressed: number;
  agentId: string | null;
  agentName: string | null;
}

/** News of an order, or another message of an agent. */
export interface AgentMessageEvent {
  kind: "agent";
  mode: AgentMode | "action" | "off";
  message: string;
  /** Set while the order waits for the user's approval. */
  approvalId: number | null;
  decision: "approved" | "rejected" | null;
}

export interface ActivityRecord {
  /** Counts every record of the page from 1. */
  seq: number;
  /** Milliseconds since the epoch. */
  at: number;
  ev: ActivityEvent;
}
