import { type AppConfig, defaultConfig } from "../config/appConfig";
import type { AgentRules } from "./agentRecord";

export interface GlobalAgentRails {
  maxOrderUsd: number;
  dailySpendUsd: number;
  minEdgeCents: number;
  maxOpenPositions: number;
}

type CombinedRail = Exclude<keyof GlobalAgentRails, "maxOpenPositions">;

export interface EffectiveAgentRails extends Record<CombinedRail, number> {
  /** Where the agent's own rule is the one that applies. */
  agentBinds: Record<CombinedRail, boolean>;
  global: GlobalAgentRails;
}

export const globalAgentRailDefaults: GlobalAgentRails = globalRailsOf(defaultConfig);

/** The limits that hold for one agent: its own where they are stricter than those of all agents. */
export function effectiveAgentRails(config: AppConfig | null, rules: AgentRules): EffectiveAgentRails {
  const global = config ? globalRailsOf(config) : globalAgentRailDefaults;
  const agentBinds = {
    maxOrderUsd: isStricterCap(rules.maxOrderUsd, global.maxOrderUsd),
    dailySpendUsd: isStricterCap(rules.dailySpendUsd, global.dailySpendUsd),
    minEdgeCents: rules.minEdgeCents !== null && rules.minEdgeCents > global.minEdgeCents,
  };
  const railOf = (rail: CombinedRail) => (agentBinds[rail] ? (rules[rail] ?? global[rail]) : global[rail]);
  return {
    maxOrderUsd: railOf("maxOrderUsd"),
    dailySpendUsd: railOf("dailySpendUsd"),
    minEdgeCents: railOf("minEdgeCents"),
    agentBinds,
    global,
  };
}

/** A global cap of 0 is none, so that any cap of the agent is stricter. */
function isStricterCap(own: number | null, global: number): boolean {
  return own !== null && (global <= 0 || own < global);
}

function globalRailsOf(config: AppConfig): GlobalAgentRails {
  return {
    maxOrderUsd: config.mcpMaxOrderUsd ?? defaultConfig.mcpMaxOrderUsd,
    dailySpendUsd: config.mcpDailySpendUsd ?? defaultConfig.mcpDailySpendUsd,
    minEdgeCents: config.mcpMinEdgeCents ?? defaultConfig.mcpMinEdgeCents,
    maxOpenPositions: config.mcpMaxPositions ?? defaultConfig.mcpMaxPositions,
  };
}
