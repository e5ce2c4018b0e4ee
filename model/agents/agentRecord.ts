export const DEFAULT_AGENT_ID = "default";
/** The default agent and at most 11 others. */
export const MAX_AGENTS = 12;
/** Code points kept of a name. */
export const AGENT_NAME_MAX = 40;
/** Code points kept of a guide. */
export const AGENT_GUIDE_MAX = 4000;

export const defaultAgentEmoji = "\u{1F916}";
export const defaultAgentColor = "#A855F7";

export const agentCategories = [
  { id: "sports", label: "Sports" },
  { id: "politics", label: "Politics" },
  { id: "economics", label: "Economics" },
  { id: "crypto", label: "Crypto" },
  { id: "climate", label: "Climate" },
  { id: "entertainment", label: "Entertainment" },
  { id: "world", label: "World" },
] as const;

export type AgentCategory = (typeof agentCategories)[number]["id"];

export type AgentMode = "paper" | "live";

/** The guardrails of one agent. Null in a limit means no limit of that kind. */
export interface AgentRules {
  categoriesAllow: AgentCategory[] | null;
  categoriesDeny: AgentCategory[] | null;
  minPriceCents: number | null;
  maxPriceCents: number | null;
  minHoursToClose: number | null;
  maxHoursToClose: number | null;
  sides: "yes" | "no" | "both";
  maxSharesPerMarket: number | null;
  maxOpenPositions: number | null;
  minEdgeCents: number | null;
  dailySpendUsd: number | null;
  maxOrderUsd: number | null;
}

/** A named identity through which an AI client, or Autopilot, trades. */
export interface AgentRecord {
  id: string;
  name: string;
  emoji: string;
  /** "#" and six hexadecimal digits. */
  color: string;
  createdAt: string | null;
  updatedAt: string | null;
  /** What the agent is told before it works. */
  guide: string;
  rules: AgentRules;
  mode: AgentMode;
  enabled: boolean;
}

export const emptyAgentRules: Readonly<AgentRules> = Object.freeze({
  categoriesAllow: null,
  categoriesDeny: null,
  minPriceCents: null,
  maxPriceCents: null,
  minHoursToClose: null,
  maxHoursToClose: null,
  sides: "both",
  maxSharesPerMarket: null,
  maxOpenPositions: null,
  minEdgeCents: null,
  dailySpendUsd: null,
  maxOrderUsd: null,
});

/** The built-in agent, always the first of the list. */
export function defaultAgent(mode: string = "paper"): AgentRecord {
  return {
    id: DEFAULT_AGENT_ID,
    name: "Default",
    emoji: defaultAgentEmoji,
    color: defaultAgentColor,
    createdAt: null,
    updatedAt: null,
    guide: "",
    rules: { ...emptyAgentRules },
    mode: mode === "live" ? "live" : "paper",
    enabled: true,
  };
}
