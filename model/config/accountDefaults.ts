import { defaultAgent } from "../agents/agentRecord";
import type { ConfigWord } from "./configWords";

export const terminalDefaults = {
  /** Offline mode: the terminal contacts no data provider. */
  terminalOfflineMode: false,
  /** Desktop notification when a standing instruction fires. */
  terminalNotifications: true,
  /** Derived: true exactly when accountMode is "paper". */
  terminalPaperMode: true,
  /** Paper starting balance, US dollars. */
  terminalPaperBankrollUsd: 1000,
};

export const aiAnalysisDefaults = {
  /** AI market analysis on. */
  aiEnabled: false,
  aiProvider: "anthropic" as ConfigWord<"aiProvider">,
  /** Model name of the provider. */
  aiModel: "claude-opus-5",
  /** Let the analysis search the web (providers that can). */
  aiWebSearch: false,
};

export const remoteControlDefaults = {
  /** Remote control master switch. */
  remoteEnabled: false,
  /** Discord bot on. */
  remoteDiscordEnabled: false,
  /** Telegram bot on. */
  remoteTelegramEnabled: false,
  /** Allow orders from chat. */
  remoteTradingEnabled: false,
  /** Largest chat-placed order, US dollars; 0 = no cap. */
  remoteMaxOrderUsd: 100,
};

export const accountDefaults = {
  accountMode: "paper" as ConfigWord<"accountMode">,
};

/** The agent server and the limits of the agents that trade through it. */
export const agentServerDefaults = {
  /** The agent server runs; off closes its port. */
  mcpEnabled: false,
  /** Loopback port of the agent server. */
  mcpPort: 47615,
  mcpTradeMode: "paper" as ConfigWord<"mcpTradeMode">,
  /** Largest agent order, US dollars. */
  mcpMaxOrderUsd: 25,
  /** Agent spend per day, US dollars. */
  mcpDailySpendUsd: 100,
  /** Agent open positions at most. */
  mcpMaxPositions: 10,
  /** Minimum edge per share after the fee against the agent's own forecast, cents. */
  mcpMinEdgeCents: 3,
  /** Agent daily loss stop, US dollars. */
  mcpDailyLossUsd: 50,
  /** Live agent orders wait for the user's approval. */
  mcpLiveApproval: true,
  /** The agents, the default agent first, at most 12. */
  mcpAgents: [defaultAgent("paper")],
  /** Whole-account powers: agents' configuration patches may also switch things on. */
  mcpAllowLiveSwitches: false,
  /** Agents may write and run strategy scripts. */
  mcpScriptsEnabled: false,
  /** Starting cash of each agent's own paper account, US dollars. */
  mcpPaperBankrollUsd: 1000,
  /** HTTP API of the agent server on. */
  mcpHttpEnabled: false,
};

export const autopilotDefaults = {
  /** Autopilot switch. */
  autopilotEnabled: false,
  /** Minutes between runs. */
  autopilotIntervalMin: 60,
  /** Runs per day at most. */
  autopilotMaxRunsPerDay: 12,
  /** Tokens per day at most. */
  autopilotDailyTokenBudget: 1500000,
  /** Tool calls per run at most. */
  autopilotMaxSteps: 15,
  /** Standing instructions for every run; empty = the default mission. */
  autopilotMission: "",
  /** Id of the agent that runs Autopilot. */
  autopilotAgentId: "default",
};
