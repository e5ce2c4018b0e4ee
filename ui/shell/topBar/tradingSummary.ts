/*
 * Boils the config down to who trades and with which money, and puts that into words.
 * `summarizeTrading` is the one place that combines account mode, engine switches and agent state;
 * `tradingHeadline` words its result, and `agentsStatusText` calls it again and adds approvals and
 * Autopilot from the config. Nothing is stored, so each call reflects the config it is given.
 */
import { liveAgents } from "#model/agents/goLive/agentSelections";
import { agentAccessOff, agentsTradingLive } from "#model/agents/goLive/tradingModes";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";

/** Who trades, and with which money. */
export interface TradingSummary {
  isPaper: boolean;
  /** Switched on, whether or not they may send orders. */
  enginesOn: number;
  /**
   * "paper" means that agents may trade but not with real money; "off" means that their trading or
   * their access is switched off.
   */
  agents: "live" | "paper" | "off";
  liveAgentNames: string[];
}

/** The engines that can trade by themselves, and what counts as switched on. */
export const engineChips: { key: string; label: string; isOn: (config: AppConfig) => boolean }[] = [
  { key: "main", label: "Main", isOn: (config) => config.enableTrading },
  { key: "crypto", label: "Crypto", isOn: (config) => config.crypto15mEnabled },
  { key: "perps", label: "Perps", isOn: (config) => config.perpsEnabled },
  // Settings edited by hand may hold no list: the bar must stand all the same.
  { key: "copy", label: "Copy", isOn: (config) => config.copyEnabled && config.copyWallets?.length > 0 },
  { key: "scripts", label: "Scripts", isOn: (config) => config.scriptsLiveEnabled },
];

/**
 * No config yet counts as Paper with nothing on, so callers can pass null and never announce live
 * trading by mistake.
 */
export function summarizeTrading(config: AppConfig | null): TradingSummary {
  if (!config) return { isPaper: true, enginesOn: 0, agents: "off", liveAgentNames: [] };
  const areAgentsOff = config.mcpTradeMode === "off" || agentAccessOff(config);
  const agentsOffLive = areAgentsOff ? "off" : "paper";
  // `enginesOn` ignores the account mode: two engines switched on in Paper still count as 2, and
  // `tradingHeadline` needs that to say that they send nothing.
  return {
    isPaper: !isAccountLive(config),
    enginesOn: engineChips.filter(({ isOn }) => isOn(config)).length,
    agents: agentsTradingLive(config) ? "live" : agentsOffLive,
    liveAgentNames: liveAgents(config).map(({ name }) => name),
  };
}

/** What can spend real money right now, in a few words. */
export function tradingHeadline({ isPaper, enginesOn, agents }: TradingSummary): string {
  // Must come before the counts, or two engines held in Paper would read "2 engines live". Paper
  // with no engine on falls through to "All engines paused".
  if (isPaper && enginesOn > 0) return "Paper: engines send nothing";
  const engines = `${enginesOn} ${enginesOn === 1 ? "engine" : "engines"}`;
  if (agents === "live") return enginesOn === 0 ? "AI agents live" : `${engines} + AI agents live`;
  return enginesOn === 0 ? "All engines paused" : `${engines} live`;
}

export function agentsStatusText(config: AppConfig | null): string {
  const { agents, liveAgentNames } = summarizeTrading(config);
  // The null check also narrows `config` for the lines below, which read its fields directly.
  if (!config || agents === "off") return "AI agents: trading off.";
  if (agents === "paper") {
    const autopilot = config.autopilotEnabled ? " (Autopilot on)" : "";
    return `AI agents trade on paper${autopilot} — no real money. Go live for them on the AI Agents page.`;
  }
  // Only a literal false means that approvals are off; null or a missing value reads as waiting
  // for approval.
  const approvals =
    config.mcpLiveApproval === false
      ? "approvals OFF, they order without asking"
      : "each order waits for your approval";
  // Brings the full stop along: with Autopilot on, the text ends "…without asking. Autopilot is
  // on. Click to stop them."
  const autopilot = config.autopilotEnabled ? ". Autopilot is on." : ".";
  const names = liveAgentNames.join(", ");
  return `AI agents LIVE on real money: ${names} — ${approvals}${autopilot} Click to stop them.`;
}
