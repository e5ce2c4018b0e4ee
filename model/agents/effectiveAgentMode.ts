import type { AppConfig } from "../config/appConfig";
import type { AgentMode, AgentRecord } from "./agentRecord";

/** Where an agent's orders really go. Without an account mode, the account counts as live. */
export function effectiveAgentMode(
  tradeMode: AppConfig["mcpTradeMode"],
  agent: AgentRecord | null | undefined,
  accountMode?: AppConfig["accountMode"],
): "off" | AgentMode {
  if (!agent || (tradeMode !== "paper" && tradeMode !== "live")) return "off";
  return tradeMode === "paper" || accountMode === "paper" ? "paper" : agent.mode;
}
