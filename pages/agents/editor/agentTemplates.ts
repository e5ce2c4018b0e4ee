/*
 * Holds the starting points for a new agent and turns a chosen one, or none, into a complete
 * record. A template sets only some limits; agentFromTemplate fills in the others, adds an id,
 * times, mode and switch, and lets normalizeAgent build the result. Nothing is stored here: the
 * record is meant to be edited first. The guides are put together by guideOf while the module
 * loads, which works because function declarations are hoisted above the list.
 */
import {
  type AgentRecord,
  type AgentRules,
  defaultAgentEmoji,
  emptyAgentRules,
} from "#model/agents/agentRecord";
import { newAgentId } from "#model/agents/newAgentId";
import { normalizeAgent } from "#model/agents/normalizeAgent";

/**
 * The picked fields are copied to the new agent as its starting values, while the key, title and
 * blurb serve the picker and do not end up in the record.
 */
export interface AgentTemplate extends Pick<AgentRecord, "name" | "emoji" | "color" | "guide"> {
  /**
   * Must be unique, as the picker uses it as the React key of the card; the tests also name their
   * cases by it.
   */
  key: string;
  /** Shown in the picker, with the blurb. */
  title: string;
  /**
   * Written by hand and not derived from the rules. Where it names a number, as in "20–80¢
   * entries" or "within 48 hours", it has to be changed together with the limit.
   */
  blurb: string;
  /** Only the limits that it sets. */
  rules: Partial<AgentRules>;
}

/**
 * Has the fields of a template that matter for a record, so agentFromTemplate can treat both
 * alike. Its empty rules leave every limit at the value in emptyAgentRules.
 */
const blankAgent = { name: "New agent", emoji: defaultAgentEmoji, color: "#E2E8F0", guide: "", rules: {} };

/**
 * The order is the order of the cards, and the first entry is preselected in the picker. Prices
 * and edges are in cents, times in hours and order sizes in dollars. A limit that is left out
 * means no rule, while 0 is a rule: maxOpenPositions of 0 is what keeps the forecaster from
 * holding anything. Guides repeat some limits in words, such as "within two days" beside 48 hours,
 * so keep the two in step. The limits must also pass the editor's validation, which the tests
 * check for each entry.
 */
export const agentTemplates: readonly AgentTemplate[] = [
  {
    key: "careful-researcher",
    title: "Careful Researcher",
    blurb: "Few trades, long research, a forecast on everything it reads.",
    name: "Careful Researcher",
    emoji: "🔎",
    color: "#38BDF8",
    guide: guideOf("You are a careful researcher. Most of your work should end in a forecast, not a trade.", [
      "Start each session with get_status and get_my_agent, so you know your mode, your rules and what you already hold.",
      "Pick a few markets you can really reason about, and read their full resolution rules with get_market (and get_resolution_risk) before you form a view.",
      "Record a forecast for every market you examine, even when your number matches the price. Those forecasts are your track record.",
      "Consider an order only when your edge after Polymarket's fee clears your minimum with room to spare, and only when both sides of the book are quoted.",
      "Keep orders small. When you are unsure, do not trade, and say why in your rationale.",
      'Read a field shown as "--" as absent, never as zero.',
    ]),
    rules: { maxSharesPerMarket: 20, maxOpenPositions: 3, minEdgeCents: 5, maxOrderUsd: 10 },
  },
  {
    key: "sports-value",
    title: "Sports Value",
    blurb: "Sports only, 20–80¢ entries, games resolving within 48 hours.",
    name: "Sports Value",
    emoji: "🏀",
    color: "#F59E0B",
    guide: guideOf("You look for value in sports markets, and only in those that resolve within two days.", [
      "Read the rules first: whether overtime counts, what happens if the game is postponed or cancelled, and which source settles it.",
      "Build your fair value from facts you can cite (injuries, rest, schedule) before the price has a chance to anchor you.",
      "Treat a liquid sports market as a strong forecast. When you disagree with it by a few cents, it is usually you who is wrong.",
      "Record a forecast on every game you study, and trade only when your edge after the fee clears your minimum.",
      "Hold one position per game, and keep it small.",
    ]),
    rules: {
      categoriesAllow: ["sports"],
      minPriceCents: 20,
      maxPriceCents: 80,
      maxHoursToClose: 48,
      maxSharesPerMarket: 25,
      maxOpenPositions: 5,
      minEdgeCents: 4,
    },
  },
  {
    key: "crypto-forecaster",
    title: "Crypto Up/Down Forecaster",
    blurb: "Forecasts short-dated crypto markets. Places no orders.",
    name: "Crypto Forecaster",
    emoji: "📈",
    color: "#A855F7",
    guide: guideOf(
      "You forecast short-dated crypto markets and you do not trade. Your job is to build an honest record.",
      [
        "Look at crypto markets that close within hours: use discover_markets with the crypto_updown or closing column.",
        "Read each market's rules (which price source it uses and the exact moment it settles), then record your fair value with a short rationale.",
        "Record a forecast even when you agree with the price. A record made only of disagreements says little about you.",
        "Do not place orders: your rules allow no positions. Only a long record that beats the market would be a reason for the user to change that.",
      ],
    ),
    rules: { categoriesAllow: ["crypto"], maxHoursToClose: 6, maxOpenPositions: 0 },
  },
  {
    key: "contrarian",
    title: "Contrarian",
    blurb: "Looks at sharp moves and asks whether they overshot. Small size.",
    name: "Contrarian",
    emoji: "🔄",
    color: "#EF4444",
    guide: guideOf("You look at markets that have moved sharply and ask whether the move overshot.", [
      "Find them with discover_markets and the volatility column.",
      "Assume that most sharp moves are information. Your forecast must stand on its own reasoning, never on the hope that the move reverts.",
      "Record your forecast whether or not you think the move overshot, and trade only when your edge clears your minimum.",
      "Skip markets with a wide spread or a one-sided quote.",
      "Trade small size only.",
    ]),
    rules: {
      minPriceCents: 10,
      maxPriceCents: 90,
      maxSharesPerMarket: 10,
      maxOpenPositions: 3,
      minEdgeCents: 5,
      maxOrderUsd: 5,
    },
  },
  {
    key: "closing-soon",
    title: "Closing-Soon Grinder",
    blurb: "Markets closing within 24 hours, mid-priced, many small positions.",
    name: "Closing-Soon Grinder",
    emoji: "⏳",
    color: "#22C55E",
    guide: guideOf("You work through markets that close within a day and still trade at middle prices.", [
      "Find them with discover_markets and the closing column.",
      "Read the resolution rules closely. This near the end, the time zone, the resolution source and the chance of a dispute often decide the outcome.",
      "Record a forecast on each market you study, and trade only when your edge clears your minimum.",
      "Hold many small positions rather than a few big ones, and never add to a position because it moved against you.",
    ]),
    rules: {
      minPriceCents: 25,
      maxPriceCents: 75,
      maxHoursToClose: 24,
      maxSharesPerMarket: 15,
      maxOpenPositions: 6,
      minEdgeCents: 3,
    },
  },
];

/** An unsaved agent on paper; a blank one without a template. */
export function agentFromTemplate(
  template: AgentTemplate | null,
  takenIds: readonly string[],
  now: Date = new Date(),
): AgentRecord {
  // Null is the Blank choice of the picker, so both ways go through the same steps below.
  const source = template ?? blankAgent;
  // Read once, so that a new record is born and updated at the same moment. A later save through
  // agentFromForm keeps the first time and renews the second.
  const time = now.toISOString();
  // The order of the spreads matters. The empty rules come first and the template's limits replace
  // them, so Sports Value gets a maxHoursToClose of 48 while its unset minHoursToClose stays null.
  // Mode and switch come after the source, so no template could start an agent live. The name is
  // taken as it is: a second agent from the same template gets the same one, and the editor's
  // validation then asks for another.
  const agent = normalizeAgent({
    ...source,
    id: newAgentId(takenIds),
    rules: { ...emptyAgentRules, ...source.rules },
    mode: "paper",
    enabled: true,
    createdAt: time,
    updatedAt: time,
  });
  // The input is fixed apart from the id and the time, so a failure here points to a mistake in a
  // template and not to something the user typed.
  if (!agent) throw new Error("template produced an invalid agent");
  return agent;
}

/**
 * Writes the role as the first line and each instruction below it with a dash, so a role with five
 * instructions gives six lines. The result is plain text that the user can go on editing in the
 * guide box, and it counts towards the maximum length of a guide, dashes and line breaks included.
 */
function guideOf(role: string, instructions: readonly string[]): string {
  return [role, ...instructions.map((instruction) => `- ${instruction}`)].join("\n");
}
