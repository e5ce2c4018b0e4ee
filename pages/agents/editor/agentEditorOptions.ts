import { agentLimitRanges } from "#model/agents/normalizeAgentRules";

/** The numbers that an agent's rules can hold; the label says so where another one was typed. */
export const ruleBounds = {
  minPriceCents: { ...agentLimitRanges.minPriceCents, label: "A price from 1 to 99¢" },
  maxPriceCents: { ...agentLimitRanges.maxPriceCents, label: "A price from 1 to 99¢" },
  minHoursToClose: { ...agentLimitRanges.minHoursToClose, label: "Hours, 0 to 8760" },
  maxHoursToClose: { ...agentLimitRanges.maxHoursToClose, label: "Hours, 0 to 8760" },
  maxSharesPerMarket: {
    ...agentLimitRanges.maxSharesPerMarket,
    label: "A whole number of shares, 0 or more",
  },
  maxOpenPositions: { ...agentLimitRanges.maxOpenPositions, label: "A whole number from 0 to 200" },
  minEdgeCents: { ...agentLimitRanges.minEdgeCents, label: "Cents, 0 to 50" },
  dailySpendUsd: { ...agentLimitRanges.dailySpendUsd, label: "Dollars, 0 or more" },
  maxOrderUsd: { ...agentLimitRanges.maxOrderUsd, label: "Dollars, 0 or more" },
};

/** Offered by the agent editor. */
export const agentEmojis = ["🤖", "🔎", "🏀", "📈", "🔄", "⏳", "🧠", "🦉", "🎯", "⚖️", "🗳️", "🌦️"] as const;

/** Beside the box in which an agent's guide is written. */
export const agentGuideTips = [
  'Say what it trades and what it skips: "NBA totals only; skip injuries you can\'t verify."',
  'Say how it decides: "Form your own number from the rules and the news before looking at the price."',
  'Say when NOT to trade: "If your edge is under a few cents, record the forecast and move on."',
  "Keep it short. Rules below are enforced by the app; the guide is how it should think.",
] as const;
