import { type AppConfig, defaultConfig } from "../../config/appConfig";

/** The caps that bind all agents together, in the order in which they are shown. */
export const agentCapKeys = [
  "mcpMaxOrderUsd",
  "mcpDailySpendUsd",
  "mcpMaxPositions",
  "mcpDailyLossUsd",
] as const;

export type AgentCapKey = (typeof agentCapKeys)[number];

export type AgentCaps = Pick<AppConfig, AgentCapKey>;

export const agentCapDefaults: AgentCaps = pickCaps(defaultConfig);

/** For a first time with real money. */
export const starterAgentCaps: AgentCaps = {
  mcpMaxOrderUsd: 5,
  mcpDailySpendUsd: 20,
  mcpMaxPositions: 3,
  mcpDailyLossUsd: 10,
};

export const agentCapLabels: Record<AgentCapKey, string> = {
  mcpMaxOrderUsd: "max per order",
  mcpDailySpendUsd: "max spend per day",
  mcpMaxPositions: "max open positions",
  mcpDailyLossUsd: "the daily loss stop",
};

export const MAX_AGENT_POSITIONS = 200;

export function agentCapsOf(config: AppConfig | null): AgentCaps {
  return config ? pickCaps(config) : agentCapDefaults;
}

/** What is wrong with the caps: the first thing only, null when they are all valid. */
export function validateAgentCaps(caps: AgentCaps): string | null {
  if (!isMoneyCap(caps.mcpMaxOrderUsd)) return "Max per order must be at least $1.";
  if (!isMoneyCap(caps.mcpDailySpendUsd)) return "Max spend per day must be at least $1.";
  if (!isMoneyCap(caps.mcpDailyLossUsd)) return "Daily loss stop must be at least $1.";
  const { mcpMaxPositions: positions } = caps;
  const isPositionCap = Number.isInteger(positions) && positions >= 1 && positions <= MAX_AGENT_POSITIONS;
  return isPositionCap ? null : `Max open positions must be a whole number from 1 to ${MAX_AGENT_POSITIONS}.`;
}

function isMoneyCap(usd: number): boolean {
  return Number.isFinite(usd) && usd >= 1;
}

function pickCaps(config: AgentCaps): AgentCaps {
  return Object.fromEntries(agentCapKeys.map((key) => [key, config[key] ?? defaultConfig[key]])) as AgentCaps;
}
