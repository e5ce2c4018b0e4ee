/*
 * Builds the wording the agent editor shows beside its money caps, minimum edge and mode. Nothing
 * is stored here: the cap and edge texts come from rails that were already resolved, the mode
 * texts from the app's config. Where an agent is set to live, the account mode is looked at before
 * the trade mode of all agents, because real money is spent only when both are live.
 */
import type { AgentMode } from "#model/agents/agentRecord";
import type { EffectiveAgentRails } from "#model/agents/effectiveAgentRails";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import { formatUsd } from "#ui/kit/formatters";

export interface LimitTexts {
  placeholder: string;
  hint: string;
}

/** A global cap of 0 is no cap. An agent's own 0 is a cap like any other. */
export function moneyCapTexts(rails: EffectiveAgentRails, cap: "maxOrderUsd" | "dailySpendUsd"): LimitTexts {
  const global = rails.global[cap];
  const placeholder = global > 0 ? `global ${global}` : "no cap";
  // The agent's own cap has to be tested before the global one. With no global cap and an agent
  // cap of 0 that binds, the hint then names an enforced zero; in the other order it would claim
  // there is no cap.
  if (rails.agentBinds[cap]) return { placeholder, hint: `Enforced: ${formatUsd(rails[cap])} (this agent)` };
  if (global <= 0) return { placeholder, hint: "Enforced: no cap (global)" };
  const scope = cap === "dailySpendUsd" ? ", shared by all agents" : "";
  return { placeholder, hint: `Enforced: ${formatUsd(global)} (global ${formatUsd(global)}${scope})` };
}

export function minEdgeTexts({ minEdgeCents, agentBinds, global }: EffectiveAgentRails): LimitTexts {
  const source = agentBinds.minEdgeCents ? "this agent's" : "global — an agent value can only raise it";
  return {
    placeholder: `global ${global.minEdgeCents}`,
    hint: `After Polymarket's fee. Used: ${minEdgeCents}¢ (${source}).`,
  };
}

/** What the agent's own mode comes to, under the account mode and the trade mode of all agents. */
export function modeNote(mode: AgentMode, config: AppConfig): string {
  if (mode === "paper")
    return "Real order books, imaginary money. Its record builds without risking anything.";
  const { mcpTradeMode } = config;
  // With the app in Paper, a trade mode of live still comes to paper trading, so "off" is the one
  // case that trades nothing.
  const traded = mcpTradeMode === "off" ? "nothing" : "paper";
  if (!isAccountLive(config)) {
    return `Set to live, but the app is in Paper, so it trades ${traded}. It only spends real money once the app is Live (Settings → Account → Go live) and agent trading is Live.`;
  }
  return mcpTradeMode === "live"
    ? "LIVE: its orders spend your real balance, inside every cap and approval."
    : `Set to live, but agent trading is ${mcpTradeMode} right now, so it trades ${traded}. It only goes live when agent trading is Live (use Go live on the AI Agents page).`;
}

/** When setting the agent to live takes effect. */
export function liveTimingNote(config: AppConfig): string {
  if (!isAccountLive(config)) {
    const steps = config.mcpTradeMode === "live" ? "" : " and use Go live";
    return `The app is in Paper right now: nothing changes until you switch the app to Live${steps}.`;
  }
  if (config.mcpTradeMode !== "live") {
    return "Agent trading is not Live right now: nothing changes until you use Go live.";
  }
  // Only an explicit false counts as approvals being off; an unset value adds no warning.
  const approvals = config.mcpLiveApproval === false ? " Approvals are off: it won't ask you per order." : "";
  return `Agent trading is Live right now, so this applies as soon as you save.${approvals}`;
}
