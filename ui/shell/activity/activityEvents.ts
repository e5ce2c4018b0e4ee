import type { AgentOrderUpdate, ToolCallEvent } from "#model/engine/events";

/** What an AI agent has just done. */
export type ActivityEvent = AgentCallEvent | AgentMessageEvent;

export interface AgentCallEvent extends Omit<ToolCallEvent, "kind"> {
  kind: "agentCall";
  /** Whether the agent connected to the agent server, or called one of its tools. */
  call: ToolCallEvent["kind"];
}

/** An order update, or another message of an agent. */
export interface AgentMessageEvent {
  kind: "agent";
  mode: NonNullable<AgentOrderUpdate["mode"]>;
  message: string;
  /** Set while the order waits for the user's approval. */
  approvalId: number | null;
  decision: "approved" | "rejected" | null;
  /** The order that the message is about was never placed. */
  isRefused?: boolean;
}

export interface ActivityRecord {
  /** Counts every record of the page from 1. */
  seq: number;
  /** Milliseconds since the epoch. */
  at: number;
  ev: ActivityEvent;
}
