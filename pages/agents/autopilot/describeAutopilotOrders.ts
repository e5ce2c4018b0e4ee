/*
 * Turns the trade mode that results from the global setting, the chosen agent and the account mode
 * into one sentence for the switch-on dialog.
 */
import { effectiveAgentMode } from "#model/agents/effectiveAgentMode";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { AppConfig } from "#model/config/appConfig";

/** What Autopilot's orders would spend, under the modes as they are set now. */
export function describeAutopilotOrders(config: AppConfig): string {
  const agent = agentsOfConfig(config).find(({ id }) => id === config.autopilotAgentId);
  switch (effectiveAgentMode(config.mcpTradeMode, agent, config.accountMode)) {
    case "off":
      return "It places no orders: agent trading is read only.";
    case "paper":
      return "Its orders are on paper: imaginary money.";
    case "live":
      // Only an explicit false drops the approval sentence; an unset value reads as approval
      // required.
      return config.mcpLiveApproval === false
        ? "Its orders are REAL: they spend your USDC, without asking you per order."
        : "Its orders are REAL: they spend your USDC, each after your approval.";
  }
}
