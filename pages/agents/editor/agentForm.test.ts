/*
 * Checks the way from an agent to its form and back, the messages for wrong input, and the
 * templates. Most cases begin with the form of a default agent and change just the fields in
 * question. A fixed time is passed in where a record is made, so whole records can be compared.
 */
import { describe, expect, it } from "vitest";
import { defaultAgent, emptyAgentRules } from "#model/agents/agentRecord";
import {
  type AgentForm,
  type AgentFormErrors,
  agentFromForm,
  agentToForm,
  toggleCategory,
  validateAgentForm,
} from "./agentForm";
import { agentFromTemplate, agentTemplates } from "./agentTemplates";

/**
 * Passed in place of the default current time, which would differ between the call and the
 * expected value.
 */
const NOW = new Date("2026-03-05T10:00:00Z");
/**
 * The rest of the form comes from the default agent and has to be valid, so that the errors of a
 * case stem from its change alone.
 */
const formWith = (change: Partial<AgentForm>) => ({ ...agentToForm(defaultAgent()), ...change });

describe("validateAgentForm", () => {
  const price = "A price from 1 to 99¢.";
  const positions = "A whole number from 0 to 200.";
  const reversed = "The max must be at least the min.";

  // Each row holds a label, the change to the form and the complete set of expected errors; an
  // empty object means that the form can be saved.
  it.each<[string, Partial<AgentForm>, AgentFormErrors]>([
    ["a blank name", { name: "  " }, { name: "Give it a name." }],
    ["a name of 40 emoji", { name: ` ${"🦉".repeat(40)} ` }, {}],
    ["a name of 41 letters", { name: "x".repeat(41) }, { name: "At most 40 characters." }],
    ["a taken name", { name: "  sports sam " }, { name: "Another agent already has this name." }],
    [
      "a name that is taken once saved",
      { name: "Sports  Sam" },
      { name: "Another agent already has this name." },
    ],
    ["a guide of 4000 emoji", { guide: "🦉".repeat(4000) }, {}],
    ["a guide of 4001 letters", { guide: "x".repeat(4001) }, { guide: "At most 4000 characters." }],
    [
      "the bounds",
      { minPriceCents: "1", maxPriceCents: "99", maxOpenPositions: "0", minEdgeCents: "50" },
      {},
    ],
    ["fractions where they may be", { minHoursToClose: "0.5", maxOrderUsd: "4,5" }, {}],
    ["half a position", { maxOpenPositions: "1.5" }, { maxOpenPositions: positions }],
    ["no number", { maxOpenPositions: "1..5" }, { maxOpenPositions: positions }],
    ["a comma that may mean thousands", { dailySpendUsd: "1,000" }, { dailySpendUsd: "Dollars, 0 or more." }],
    ["reversed prices", { minPriceCents: "60", maxPriceCents: "40" }, { maxPriceCents: reversed }],
    ["reversed hours", { minHoursToClose: "10", maxHoursToClose: "9" }, { maxHoursToClose: reversed }],
    ["equal prices", { minPriceCents: "50", maxPriceCents: "50" }, {}],
    ["a wrong min before the order", { minPriceCents: "100", maxPriceCents: "40" }, { minPriceCents: price }],
    ["a wrong max before the order", { minPriceCents: "60", maxPriceCents: "0" }, { maxPriceCents: price }],
    [
      "a category in both lists",
      { categoriesAllow: ["sports", "world"], categoriesDeny: ["world"] },
      { categoriesDeny: "A category cannot be both allowed and blocked." },
    ],
  ])("judges %s", (_, change, errors) => {
    // The whole object is compared, so an extra message fails the case as well. Strict equality
    // also rejects a key that is present with the value undefined, which would make the editor's
    // key count treat a valid form as invalid.
    expect(validateAgentForm(formWith(change), ["Sports Sam"])).toStrictEqual(errors);
  });
});

it("moves a category between the lists, and drops it at a second pick", () => {
  // Both calls below start from this same form. The second expects "sports" still in the allow
  // list, so it also shows that the first call left its input alone.
  const form = formWith({ categoriesAllow: ["sports", "world"], categoriesDeny: ["crypto"] });
  expect(toggleCategory(form, "categoriesDeny", "sports")).toEqual({
    categoriesAllow: ["world"],
    categoriesDeny: ["crypto", "sports"],
  });
  expect(toggleCategory(form, "categoriesDeny", "crypto")).toEqual({
    categoriesAllow: ["sports", "world"],
    categoriesDeny: [],
  });
});

it("saves an empty box as no rule and 0 as a rule, and keeps id, birth and switch", () => {
  // The switch is off and the birth date set, so a save that fell back to defaults for either
  // would be noticed.
  const agent = { ...defaultAgent(), createdAt: "2026-01-01T00:00:00.000Z", enabled: false };
  // Covers the cases that are easily mixed up: "0" must become the number 0 and not null, "4,5"
  // must become 4.5, and the untouched boxes must stay null.
  const form = { ...agentToForm(agent), name: " Sam ", maxOpenPositions: "0", maxOrderUsd: "4,5" };
  expect(agentFromForm(form, agent, NOW)).toEqual({
    ...agent,
    name: "Sam",
    updatedAt: NOW.toISOString(),
    rules: { ...emptyAgentRules, maxOpenPositions: 0, maxOrderUsd: 4.5 },
  });
  // A default agent carries no birth date, so its first save has to set one.
  expect(agentFromForm(form, defaultAgent(), NOW).createdAt).toBe(NOW.toISOString());
});

// Null joins the list as the blank choice, so it goes through the same checks as the templates.
// The key comes first in each pair because it fills the %s in the test name.
it.each([...agentTemplates, null].map((template) => [template?.key ?? "blank", template] as const))(
  "makes a paper agent of %s that passes the editor unchanged",
  (_, template) => {
    const agent = agentFromTemplate(template, [], NOW);
    expect(agent).toMatchObject({
      name: template?.name ?? "New agent",
      guide: template?.guide ?? "",
      rules: { ...emptyAgentRules, ...template?.rules },
      mode: "paper",
      enabled: true,
    });
    // A template with a limit out of range or a reversed pair would open in the editor with errors
    // the user did not cause.
    expect(validateAgentForm(agentToForm(agent), [])).toEqual({});
    // The round trip through typed text must lose nothing. Using the same NOW keeps updatedAt
    // equal as well.
    expect(agentFromForm(agentToForm(agent), agent, NOW)).toEqual(agent);
  },
);
