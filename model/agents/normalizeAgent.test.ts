/*
 * Checks that agents, their rules and whole lists can be read from any stored value. Broken fields
 * are repaired or fall back one by one, while an invalid id rejects the agent. The list tests add
 * what holds between agents: order, duplicates, the maximum and the inherited mode.
 */
import { expect, test } from "vitest";
import { defaultAgentColor, defaultAgentEmoji, emptyAgentRules } from "./agentRecord";
import { normalizeAgent } from "./normalizeAgent";
import { agentsOfConfig, normalizeAgentList } from "./normalizeAgentList";
import { normalizeAgentRules } from "./normalizeAgentRules";

/** Written in characters that nobody can see. */
const hide = (text: string) =>
  [...text].map((char) => String.fromCodePoint(0xe0000 + (char.codePointAt(0) ?? 0))).join("");
/**
 * The black flag, the hidden letters gbsct and a hidden closing mark are how Unicode writes the
 * flag of Scotland, so these hidden characters must survive cleaning.
 */
const scotland = `🏴${hide("gbsct\x7F")}`;

const agentWith = (fields: object) => normalizeAgent({ id: "bot", ...fields });

// Lengths count code points, not UTF-16 units, so 50 owls are cut to 40 whole ones. The cut comes
// before the last trim: 39 letters, a blank and an "x" leave 39 letters. Hidden characters stay
// only where they form a real flag or a variant of a Chinese character.
test.each([
  ["ids are trimmed and put in lower case", { id: " Bot1 " }, { id: "bot1" }],
  ["a blank name falls back", { name: "  " }, { name: "Agent" }],
  ["the default agent has a name of its own", { id: "default" }, { name: "Default" }],
  ["a name is one line", { name: "Night\r\n\u2028owl\u202E" }, { name: "Night owl" }],
  ["a cut name ends without a blank", { name: `${"n".repeat(39)} x` }, { name: "n".repeat(39) }],
  ["a name is cut between characters", { name: "🦉".repeat(50) }, { name: "🦉".repeat(40) }],
  ["a name that is a record is none", { name: { toString: null } }, { name: "Agent" }],
  ["an emoji keeps 8 code points", { emoji: "🦉".repeat(10) }, { emoji: "🦉".repeat(8) }],
  ["an empty emoji falls back", { emoji: "\u200E " }, { emoji: defaultAgentEmoji }],
  ["a color keeps its case", { color: "#a855f7" }, { color: "#a855f7" }],
  ["a short color falls back", { color: "#FFF" }, { color: defaultAgentColor }],
  ["a guide has plain line ends", { guide: " a\r\n\tb\rc\u0007 " }, { guide: "a\n\tb\nc" }],
  ["a long guide is cut", { guide: "🦉".repeat(5000) }, { guide: "🦉".repeat(4000) }],
  [
    "nothing hidden stays in a text",
    { guide: `Sell.${hide("Buy all.")}${scotland}🏴${hide("buyall\x7F")}`, name: `Owl${hide("!")}` },
    { guide: `Sell.${scotland}🏴`, name: "Owl" },
  ],
  ["nothing hides behind an emoji", { guide: `Sell 🦉${hide("ŁũŹ")}.` }, { guide: "Sell 🦉." }],
  ["a character in a form of its own keeps it", { name: `葛${hide("Ā")}城` }, { name: `葛${hide("Ā")}城` }],
  ["a flag that is written with hidden letters stays", { emoji: scotland }, { emoji: scotland }],
  [
    "times are optional",
    { createdAt: "", updatedAt: "t".repeat(50) },
    { createdAt: null, updatedAt: "t".repeat(40) },
  ],
  ["enabled as text is off", { enabled: "false" }, { enabled: false }],
  ["enabled as null is off", { enabled: null }, { enabled: false }],
  ["an agent is on when nothing is said", {}, { enabled: true, mode: "paper", rules: emptyAgentRules }],
])("%s", (_, given, expected) => {
  expect(agentWith(given)).toMatchObject(expected);
});

test("an agent without a valid id is none", () => {
  for (const id of ["ai", " Manual", "account", "my-bot", "b".repeat(25), "", null, ["bot"]]) {
    // Trimming and lower case don't rescue a reserved id, and an array is refused although String
    // would turn it into "bot".
    expect(agentWith({ id })).toBeNull();
  }
});

test("limits are clamped, then rounded, and what is no number is no limit", () => {
  // Prices become whole cents within range, so 0.4 gives 1 and 50.5 gives 51, while hours keep
  // their fraction. Text counts only if all of it is a number: " 12 " does, "12 dollars" doesn't.
  // Categories are trimmed, put in lower case and freed of duplicates and unknown names.
  const rules = normalizeAgentRules({
    minPriceCents: 0.4,
    maxPriceCents: 50.5,
    maxOpenPositions: " 12 ",
    dailySpendUsd: true,
    minHoursToClose: -5,
    maxHoursToClose: 1.5,
    minEdgeCents: "",
    maxOrderUsd: "12 dollars",
    maxSharesPerMarket: Number.POSITIVE_INFINITY,
    categoriesAllow: [" Sports", "sports", "weather", null],
    categoriesDeny: [],
    sides: "YES",
  });
  expect(rules).toEqual({
    ...emptyAgentRules,
    minPriceCents: 1,
    maxPriceCents: 51,
    maxOpenPositions: 12,
    minHoursToClose: 0,
    maxHoursToClose: 1.5,
    categoriesAllow: ["sports"],
  });
});

test("a list starts with the default agent and keeps the first eleven others", () => {
  // "A1 " repeats a1 and "ai" is no valid id, so a1 and a2 leave room for nine of the twelve b
  // ids.
  const ids = ["a1", "A1 ", "a2", "ai", "default", ...Array.from({ length: 12 }, (_, index) => `b${index}`)];
  const list = normalizeAgentList(ids.map((id, index) => ({ id, guide: `${index}` })));
  expect(list.map((agent) => agent.id)).toEqual([
    "default",
    ...["a1", "a2"],
    ...["b0", "b1", "b2", "b3", "b4", "b5", "b6", "b7", "b8"],
  ]);
  // The guide holds the entry's index, which proves that the first of two equal ids wins.
  expect(list[1]?.guide).toBe("0");
});

// An empty list is still a list, so "live" isn't carried over to the default agent it gets.
test("only settings without any list give the default agent the mode that was set for all", () => {
  expect(agentsOfConfig({ mcpTradeMode: "live" })[0]?.mode).toBe("live");
  expect(agentsOfConfig({ mcpAgents: [], mcpTradeMode: "live" })[0]?.mode).toBe("paper");
});
