import type { AgentMode } from "../agents/agentRecord";
import type { Expected, Maybe } from "./maybe";
import type { ContractSide } from "./terminalMarkets";

/** The agent server and every agent that connects through it. */
export interface McpStatus {
  enabled: boolean;
  /** The server listens on `port`, on 127.0.0.1 only, and refuses requests that come from web pages. */
  running: boolean;
  /** What AI clients start with `--mcp` is told neither port nor token: keep both in the account's folder. */
  port: Expected<number>;
  url: string;
  lastError: Maybe<string>;
  hasToken: boolean;
  tokenMasked: Maybe<string>;
  sessions: AgentServerSession[];
  /** Tools that a connected client sees. */
  toolCount: Expected<number>;
  /** Committed to live buys of all agents since midnight UTC; null when unknown. */
  spentTodayUsd: Maybe<number>;
  lossToday?: AgentLossToday;
  /** Sent by some engines in place of `lossToday`. */
  lossTodayUsd?: number | null;
  audit: AgentAuditEntry[];
  agents: McpAgentState[];
  /** Some engines list these in the activity log only. */
  pendingApprovals?: AgentOrderRecord[];
  fetchedAt: string;
}

export interface McpAgentState {
  id: string;
  /** What the agent may do now, after the master switch and the account mode. */
  mode: "off" | AgentMode;
  /** Name under which AI clients list this agent's server. The application fills it in; engines leave it out. */
  serverName?: string;
  hasToken: boolean;
  /** Number of clients connected as this agent. */
  sessions: Expected<number>;
  spentTodayUsd: Maybe<number>;
}

export interface AgentServerSession {
  id: string;
  connectedAt: string;
  client: string;
  version: Maybe<string>;
  reads: Expected<number>;
  writes: Expected<number>;
  refused: Expected<number>;
  lastSeen: string;
}

interface AgentLossToday {
  /** Realised and open losses together, a positive number. */
  lossUsd: Maybe<number>;
  /** Live positions could not be read, so buys are paused. */
  positionsUnreadable: boolean;
}

export interface AgentAuditEntry {
  at: string;
  client: string;
  tool: string;
  detail: Expected<string>;
  /** "accepted", "refused" or another word of the engine. */
  outcome: string;
}

export interface AgentActivityLog {
  orders: AgentOrderRecord[];
  pending: AgentOrderRecord[];
}

/**
 * An agent buys only after a forecast of its own, and sells or cancels only what its own orders brought. Caps never
 * hold back an exit.
 */
export interface AgentOrderRecord {
  /** A positive whole number up to 2^53 − 1; approvals and unknown outcomes are settled by it. */
  id: number;
  at: string;
  /** The book that the order goes to. */
  mode: AgentMode;
  action: "buy" | "sell";
  side: ContractSide;
  /** Shares. */
  size: Expected<number>;
  priceCents: Expected<number>;
  conditionId: string;
  title: Maybe<string>;
  /** Nothing for a sale. */
  committedUsd: Expected<number>;
  /** Left out for orders of the built-in agent "default". */
  agentId?: string;
  /** Left out when the agent was deleted. */
  agentName?: string;
  client?: string;
  ok: boolean;
  /** "pending", "approved", "unknown" (the outcome could not be learned) or another word of the engine. */
  status?: string;
  /** The result, or the reason of a refusal. */
  message: Expected<string>;
}

/** One agent's own paper book. */
export interface AgentPaperAccount {
  portfolio: AgentPaperPortfolio | null;
  orders: { orders: AgentPaperOrder[] } | null;
}

export interface AgentPaperPortfolio {
  realizedPnlUsd: Expected<number>;
  totalUnrealizedPnlUsd?: number | null;
  positions: AgentPaperPosition[];
}

interface AgentPaperPosition {
  /** Null while the market has no bid to value it at. */
  unrealizedPnlUsd: Maybe<number>;
}

interface AgentPaperOrder {
  /** Shares. */
  filledSize: Expected<number>;
}

export interface AgentPaperClosing {
  ok: boolean;
  message: string;
  /** Only the lengths of the two lists count: positions sold, and positions that stay open. */
  closed?: unknown[];
  open?: unknown[];
}

/** An AI client that reached the agent server since the engine started. */
export interface SeenMcpClient {
  client: string;
  agentId?: string;
  /** It called a tool, rather than only connecting. */
  called: boolean;
}
