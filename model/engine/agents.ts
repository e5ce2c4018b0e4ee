import type { AiProviderId } from "../ai/aiProviderId";
import type { AgentScoreboard, AiAnalysis, AiKeyResult, AiModelList, AiStatus, ProviderCheck } from "./ai";
import type { AutopilotStatus } from "./autopilot";
import type { AgentActivityLog, AgentPaperAccount, AgentPaperClosing, McpStatus, SeenMcpClient } from "./mcp";
import type { NoParams } from "./noParams";
import type {
  ChatPlatform,
  PairedAccount,
  PairingCode,
  PairingResult,
  RemoteStatus,
  RemoteTestResult,
} from "./remote";

/** Requests about AI agents, AI providers, Autopilot and remote control. */
export interface AgentMethods {
  mcpStatus: { params: NoParams; reply: McpStatus };
  mcpSync: { params: NoParams; reply: McpStatus };
  /** From then on the agent's old token is refused. */
  mcpRotateToken: { params: { agentId: string }; reply: McpStatus };
  mcpPaper: { params: { agentId: string; reset: boolean; limit: number }; reply: AgentPaperAccount };
  /**
   * An approved order is checked once more against the price, the caps and today's loss before it is sent. One that
   * has waited for 10 minutes is not sent any more, and one that two windows approve at once is sent once. Refuse to
   * approve in Paper. Only `mcp:order` tells the user what an approved order has come to, unless the reply refuses it.
   */
  mcpDecide: { params: { id: number; approve: boolean }; reply: ActionReply };
  mcpSettleUnknown: { params: { id: number }; reply: ActionReply };
  mcpActivity: { params: { limit: number }; reply: AgentActivityLog };
  /** Within 10 seconds. */
  mcpSeen: { params: NoParams; reply: { clients: SeenMcpClient[] } };
  /** Within 20 seconds. The text holds the agent's token: it goes to the clipboard, never to a page. */
  mcpHttpSnippet: { params: { agentId: string }; reply: { text: string } };
  mcpAgentClosePaper: { params: { agentId: string }; reply: AgentPaperClosing };

  aiStatus: { params: NoParams; reply: AiStatus };
  aiAnalyze: { params: { conditionId: string }; reply: AiAnalysis };
  /** An empty key removes the stored one. */
  aiSetKey: { params: { provider: AiProviderId; key: string }; reply: AiKeyResult };
  aiListModels: { params: { provider: AiProviderId }; reply: AiModelList };
  aiCheckProvider: { params: { provider: AiProviderId }; reply: ProviderCheck };
  /** Within 20 seconds. */
  aiScoreboard: { params: { recent: number }; reply: AgentScoreboard };

  /** Within 20 seconds. */
  autopilotStatus: { params: NoParams; reply: AutopilotStatus };
  /** Within 20 seconds. Works while Autopilot is off, too. The user stops that run by switching `mcpTradeMode` off. */
  autopilotRunNow: { params: NoParams; reply: ActionReply };

  remoteStatus: { params: NoParams; reply: RemoteStatus };
  /** An empty token removes the stored one. */
  remoteSetToken: { params: { platform: ChatPlatform; token: string }; reply: ActionReply };
  remotePairCode: { params: { platform: ChatPlatform }; reply: PairingCode };
  remoteAddPaired: { params: { platform: ChatPlatform; id: string; label?: string }; reply: PairingResult };
  remoteUnpair: { params: { platform: ChatPlatform; id: string }; reply: { paired: PairedAccount[] } };
  remoteSync: { params: NoParams; reply: RemoteStatus };
  remoteTest: { params: NoParams; reply: RemoteTestResult };
}

export interface ActionReply {
  ok: boolean;
  message: string;
}
