import type { AgentMode } from "../agents/agentRecord";
import type { ConfigPatch } from "../config/appConfig";
import type { AccountSnapshot, BotPosition, SignalRecord } from "./ledger";
import type { Expected, Maybe } from "./maybe";
import type { ContractSide } from "./terminalMarkets";
import type { StandingKind } from "./terminalOrders";

/** What the engine reports unasked, by event name. */
export interface EngineEvents {
  "backend:ready": unknown;
  /** Whether the saved wallet connects to the exchange. Send it at each start, too. */
  "backend:authChanged": { authOk: boolean };
  "remote:configPatch": ConfigPatchEvent;
  "mcp:configPatch": ConfigPatchEvent;
  "script:configPatch": ConfigPatchEvent;
  /** Every few seconds, and at once when money has moved: pages then read all other figures of it again. */
  "account:update": AccountSnapshot;
  "position:new": BotPosition;
  "position:update": BotPosition;
  "signal:new": SignalRecord;
  "signal:batch": { signals: SignalRecord[] };
  "credentials:changed": unknown;
  "data:reset": unknown;
  "crypto15m:autoOff": AutoOffEvent;
  "script:status": ScriptStatusEvent;
  "script:log": ScriptLogEvent;
  "mcp:order": AgentOrderUpdate;
  "mcp:toolCall": ToolCallEvent;
  "terminal:standing": StandingEvent;
}

/**
 * Only a request: the host drops every key that the sender may not change. The next `setConfig` tells what it took;
 * none comes when it took nothing.
 */
export interface ConfigPatchEvent {
  patch?: ConfigPatch;
}

/**
 * The crypto engine switched itself off at its take-profit; both figures are dollars. The gain counts from 0 again, or
 * nobody could switch it on.
 */
export interface AutoOffEvent {
  gained: Expected<number>;
  target: Expected<number>;
}

export interface ScriptStatusEvent {
  id: string;
  enabled: boolean;
  lastError?: string | null;
}

interface ScriptLogEvent {
  id: string;
  lines: string[];
}

/** An order of an agent or another act of it; engines send what applies. */
export interface AgentOrderUpdate {
  /** Set only while the order waits for the user's approval. */
  approvalId?: number | null;
  /** "action" and "off" come with other messages, such as that an approval has expired. */
  mode?: AgentMode | "action" | "off";
  /**
   * With a live order, a word that `model/agents/agentOrderTexts.ts` doesn't list tells the user that it was sent. Send
   * "unknown" while nobody knows whether it was placed: "error" tells here that it was refused.
   */
  status?: string;
  message?: string | null;
  agentName?: string;
  action?: "buy" | "sell";
  side?: ContractSide;
  /** Shares. */
  size?: number | null;
  /** Cents. */
  price?: number | null;
  /** The market's question. */
  title?: string | null;
}

/**
 * One tool call of an agent, or its connection to the agent server. The Agent Hub lives from these, and drops one
 * without `client`, `outcome` or `summary`.
 */
export interface ToolCallEvent {
  kind: "connect" | "call";
  /** As the client calls itself; "Autopilot (MODEL)" for Autopilot. */
  client: string;
  /** "mcp", or another word for programs that use the HTTP API. */
  transport: Maybe<string>;
  model: Maybe<string>;
  /** Named as in `engine/agents/agentTools.ts`: the live views and Autopilot's missions know tools by these names. */
  tool: Maybe<string>;
  outcome: "ok" | "refused" | "error";
  reason: Maybe<string>;
  summary: Expected<string>;
  /** "0x" and 64 hexadecimal digits; any other counts as missing. */
  conditionId: Maybe<string>;
  title: Maybe<string>;
  /** The forecast of YES, 1 to 99. */
  fairCents: Maybe<number>;
  /** Of `side`, after fees. */
  edgeCents: Maybe<number>;
  /** Of YES, 1 to 99. */
  midCents: Maybe<number>;
  side: ContractSide | null;
  mode: AgentMode | null;
  durationMs: Maybe<number>;
  /** Further calls folded into this report. */
  suppressed: Expected<number>;
  agentId: Maybe<string>;
  agentName: Maybe<string>;
}

/** A standing instruction reached its trigger. */
export interface StandingEvent {
  kind: StandingKind;
  title: Maybe<string>;
  conditionId: string;
  priceCents: Maybe<number>;
  triggerCents: Maybe<number>;
  /** The trigger was hit, but nothing was sold. */
  blocked: boolean;
  /** What happened, in the engine's words. */
  result: Maybe<string>;
}
