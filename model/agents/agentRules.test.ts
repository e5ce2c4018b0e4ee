/*
 * Pins down how an agent's own settings combine with the global ones, and how its rules read as
 * text. The mode and the rails take the stricter side, and `agentBinds` tells whether the agent's
 * own value is the one that counts. `rulesWith` fills up partial rules, so each row names just the
 * limits it is about.
 */
import { describe, expect, it } from "vitest";
import { withDefaultConfig } from "../config/appConfig";
import { type AgentMode, type AgentRules, defaultAgent, emptyAgentRules } from "./agentRecord";
import { effectiveAgentMode } from "./effectiveAgentMode";
import { effectiveAgentRails } from "./effectiveAgentRails";
import { summarizeAgentRules } from "./summarizeAgentRules";

const rulesWith = (rules: Partial<AgentRules>): AgentRules => ({ ...emptyAgentRules, ...rules });

// Live needs every given mode to be live, while an account mode that is undefined holds nothing
// back. A null in the second column stands for a missing agent, which is off.
it.each([
  ["off", "live", "live", "off"],
  ["paper", "live", "live", "paper"],
  ["live", "live", "paper", "paper"],
  ["live", "live", undefined, "live"],
  ["live", "live", "live", "live"],
  ["live", "paper", "live", "paper"],
  ["live", null, "live", "off"],
] as const)("agents %s, this one %s, account %s: %s", (tradeMode, own, accountMode, mode) => {
  const agent = own && defaultAgent(own as AgentMode);
  expect(effectiveAgentMode(tradeMode, agent, accountMode)).toBe(mode);
});

describe("rails", () => {
  // Zero differs by side: a global 0 means no cap, so 30 applies, but an agent's own 0 is a real
  // cap that allows nothing. Null is how an agent sets none.
  it.each([
    [25, 10, 10],
    [25, 30, 25],
    [25, null, 25],
    [25, 0, 0],
    [0, 30, 30],
    [0, null, 0],
  ])("global cap %d, own cap %s: %d", (global, own, cap) => {
    const config = withDefaultConfig({ mcpMaxOrderUsd: global, mcpDailySpendUsd: global });
    const rails = effectiveAgentRails(config, rulesWith({ maxOrderUsd: own, dailySpendUsd: own }));
    expect([rails.maxOrderUsd, rails.dailySpendUsd]).toEqual([cap, cap]);
    // With 25 and 10 the agent's cap binds; with 25 and 30 the result is 25, so it does not.
    expect(rails.agentBinds.maxOrderUsd).toBe(own !== null && cap === own);
  });

  it("lets an agent only raise the minimum edge", () => {
    // Without a configuration the minimum is 3. An own value of 2 is lifted to 3, an equal one
    // does not count as binding, and 4 does.
    const edges = [2, 3, 4].map((minEdgeCents) => effectiveAgentRails(null, rulesWith({ minEdgeCents })));
    expect(edges.map((rails) => rails.minEdgeCents)).toEqual([3, 3, 4]);
    expect(edges.map((rails) => rails.agentBinds.minEdgeCents)).toEqual([false, false, true]);
  });
});

it("sums rules up in a fixed order", () => {
  const rules: AgentRules = {
    categoriesAllow: ["sports", "politics", "crypto"],
    categoriesDeny: ["world"],
    minPriceCents: 20,
    maxPriceCents: 80,
    minHoursToClose: 1.5,
    maxHoursToClose: 168,
    sides: "yes",
    maxSharesPerMarket: 25,
    maxOpenPositions: 5,
    minEdgeCents: 4,
    dailySpendUsd: 10,
    maxOrderUsd: 10,
  };
  // 168 hours read as 7 days. The two limits in dollars are set but give no line.
  expect(summarizeAgentRules(rules)).toEqual([
    "Only Sports, Politics or Crypto",
    "Never World",
    "20–80¢ entries",
    "Closes within 7 days",
    "≥ 1.5h to close",
    "YES only",
    "≤ 25 shares/market",
    "≤ 5 positions",
    "Edge ≥ 4¢",
  ]);
});

// 48 and 73 hours stay in hours. With no position allowed, the limit of 50 shares is left out as
// pointless, whereas an edge of 0 is still a limit and is listed.
it.each([
  [{}, []],
  [{ minPriceCents: 20 }, ["Entries ≥ 20¢"]],
  [{ maxPriceCents: 80 }, ["Entries ≤ 80¢"]],
  [{ maxHoursToClose: 48 }, ["Closes within 48h"]],
  [{ maxHoursToClose: 73 }, ["Closes within 73h"]],
  [{ maxOpenPositions: 0, maxSharesPerMarket: 50 }, ["Forecasts only — no orders"]],
  [{ minEdgeCents: 0 }, ["Edge ≥ 0¢"]],
])("sums up %j", (rules, lines) => {
  expect(summarizeAgentRules(rulesWith(rules))).toEqual(lines);
});
