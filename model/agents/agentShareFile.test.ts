/*
 * Checks what an agent keeps and loses when it is shared, imported or duplicated. Both ways in
 * must yield a new id, paper mode and fresh times.
 */
import { expect, it } from "vitest";
import { defaultAgent, emptyAgentRules } from "./agentRecord";
import { agentShareText, parseAgentFile } from "./agentShareFile";
import { duplicateAgent } from "./duplicateAgent";

const now = new Date("2026-01-02T03:04:05.000Z");
/**
 * Live and switched off, the opposite of what an import must produce, so a value carried over from
 * the source would show.
 */
const scout = {
  ...defaultAgent("live"),
  id: "scout",
  name: "Scout",
  guide: "Look.\nThink.",
  rules: { ...emptyAgentRules, maxOrderUsd: 5 },
  enabled: false,
};
const newOnPaper = { mode: "paper", createdAt: now.toISOString(), updatedAt: now.toISOString() };

// Compares the whole text, so any additional field in the file fails the test. The rules are
// listed from `emptyAgentRules` and follow it when a rule is added.
it("shares an agent's character and nothing that could arm it", () => {
  expect(agentShareText(defaultAgent())).toBe(`{
  "tavrekWendrelAgent": 1,
  "agent": {
    "name": "Default",
    "emoji": "🤖",
    "color": "#A855F7",
    "guide": "",
    "rules": {
${Object.entries(emptyAgentRules)
  .map(([rule, value]) => `      "${rule}": ${JSON.stringify(value)}`)
  .join(",\n")}
    }
  }
}`);
});

it("imports a shared agent as a new one on paper, whatever its file claims", () => {
  const file = JSON.parse(agentShareText(scout));
  // `toEqual` covers the complete agent, so the foreign id, the mode and the token would each be
  // noticed if they came through.
  Object.assign(file.agent, { id: "default", mode: "live", enabled: false, token: "secret" });
  const result = parseAgentFile(JSON.stringify(file), ["scout"], now);
  expect(result).toEqual({
    ok: true,
    agent: { ...scout, ...newOnPaper, enabled: true, id: expect.stringMatching(/^[a-z0-9]{8}$/) },
  });
});

// The limit is 64 * 1024 = 65,536 characters: a text of exactly that length passes it and fails as
// JSON instead. The version must be the number 1, not "1". Titles show the row's index, since the
// long texts would flood them.
it.each([
  ["x".repeat(65_537), "That file is too big to be an agent."],
  ["x".repeat(65_536), "Not valid JSON."],
  ["null", "Not a Tavrek Wendrel agent file."],
  ['{"tavrekWendrelAgent":"1","agent":{}}', "Not a Tavrek Wendrel agent file."],
  ['{"tavrekWendrelAgent":1,"agent":[]}', "Not a Tavrek Wendrel agent file."],
])("refuses what is no agent (%#)", (text, error) => {
  expect(parseAgentFile(text)).toEqual({ ok: false, error });
});

// Unlike an import, a copy keeps `enabled` as it was, here false.
it("duplicates an agent onto paper", () => {
  const copy = duplicateAgent(scout, ["scout"], now);
  expect(copy).toEqual({ ...scout, ...newOnPaper, name: "Scout (copy)", id: copy.id });
  expect(copy.id).not.toBe("scout");
});
