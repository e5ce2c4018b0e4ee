/*
 * Gives each verdict its wording and colour class, once as a short chip and once as a full
 * sentence. Both tables are keyed by the whole ScoreVerdict type, so a new verdict doesn't compile
 * until each has an entry. A verdict has the same tone in both, which a change to one table has to
 * carry over to the other.
 */
import type { ScoreVerdict } from "#model/engine/ai";

/** A text with the class of its tone. */
interface TonedText {
  text: string;
  /**
   * A CSS class name, put on the element as it stands.
   */
  tone: string;
}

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
