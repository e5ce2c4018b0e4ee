/*
 * Supplies the fixed wording for agents: the limits of their rules, the verdicts on their
 * forecasts, and the choices and tips for editing them. The rule limits are spread from the
 * model's own ranges, so a form that uses them can't drift from the model; only the labels are
 * written here, and they repeat the numbers as text, so a changed range needs a changed label.
 * Both verdict tables are keyed by `ScoreVerdict`, so a new verdict doesn't compile until each has
 * a text for it. The two give a verdict the same tone and differ only in length.
 */
import { agentLimitRanges } from "#model/agents/normalizeAgentRules";
import type { ScoreVerdict } from "#model/engine/ai";

/** A text with the class of its tone. */
interface TonedText {
  /**
   * A few words for a card, whole sentences for the scoreboard.
   */
  text: string;
  /**
   * The complete class name, such as "tavrek-warn", and not a bare tone such as "warn".
   */
  tone: string;
}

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

/** On an agent's card. */
export const verdictChips: Record<ScoreVerdict, TonedText> = {
  "too-few": { text: "too few settled", tone: "tavrek-muted" },
  indistinguishable: { text: "no measurable edge", tone: "tavrek-warn" },
  "agent-better": { text: "beats the market", tone: "tavrek-win" },
  "market-better": { text: "market beats it", tone: "tavrek-loss" },
};

/** On the forecast scoreboard. */
export const scoreboardVerdicts: Record<ScoreVerdict, TonedText> = {
  "too-few": {
    text: "Not enough resolved markets to say anything yet. Keep forecasting — and do not size a position off this.",
    tone: "tavrek-muted",
  },
  indistinguishable: {
    text: 'No measurable difference from the market price. The agents’ "edges" are not distinguishable from noise.',
    tone: "tavrek-warn",
  },
  "agent-better": {
    text: "The agents beat the market price on resolved markets, by more than two standard errors. Past markets, not a promise.",
    tone: "tavrek-win",
  },
  "market-better": {
    text: "The market price beat the agents. When they disagreed, the market was usually right — their edges were not edges.",
    tone: "tavrek-loss",
  },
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
