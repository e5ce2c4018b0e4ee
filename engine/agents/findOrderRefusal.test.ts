/*
 * Checks findOrderRefusal by changing one sound paper buy a little at a time and looking for a
 * telling piece of the refusal, or for null. The rules are tried in order and the first broken one
 * is reported, so each changed order has to keep the rules that come before the one it is meant to
 * break. A separate test covers global caps of 0.
 */
import { expect, test } from "vitest";
import { emptyAgentRules } from "#model/agents/agentRecord";
import { withDefaultConfig } from "#model/config/appConfig";
import { type AgentOrderCase, emptyPortfolio, findOrderRefusal } from "./findOrderRefusal";

/**
 * The empty portfolio has null as its paper cash, which turns the cash rule off; a real amount is
 * needed for that rule to be tested at all.
 */
const portfolio: AgentOrderCase["portfolio"] = { ...emptyPortfolio, paperCashUsd: 1000 };

/** Ten contracts at 40¢ that the agent thinks are worth 50¢. */
const buy: AgentOrderCase = {
  config: withDefaultConfig({}),
  agent: { rules: emptyAgentRules },
  mode: "paper",
  action: "buy",
  side: "yes",
  size: 10,
  priceCents: 40,
  paidCents: 38,
  category: "sports",
  hoursToClose: 5,
  forecast: { fairCents: 50, ageMin: 1 },
  portfolio,
};

/**
 * Replaces the whole agent, starting from empty rules, so a case can spread it next to
 * withPortfolio without either undoing the other.
 */
const ruled = (rules: Partial<typeof emptyAgentRules>) => ({
  agent: { rules: { ...emptyAgentRules, ...rules } },
});
const withPortfolio = (changes: Partial<typeof portfolio>) => ({ portfolio: { ...portfolio, ...changes } });

// The base order costs $4, which explains most limits below: $97 spent plus $4 passes the daily
// $100, $2 plus $4 passes an own cap of $5, and $3 of paper cash is too little. 63 contracts cost
// $25.20, just over $25. For one market, 6 held plus 10 more pass 15.
test.each<[string, Partial<AgentOrderCase>, string | null]>([
  ["a sound buy", {}, null],
  ["trading off", { mode: "off" }, "trading is off"],
  ["no forecast", { forecast: null }, "forecast_id"],
  ["an old forecast", { forecast: { fairCents: 50, ageMin: 31 } }, "older than 30 minutes"],
  // 3.5¢ less a fee of 0.75¢.
  ["an edge that the fee eats", { priceCents: 46.5 }, "after fees; the minimum is 3¢"],
  ["the other side of the forecast", { side: "no" }, null],
  ["a barred category", ruled({ categoriesDeny: ["sports"] }), "Sports"],
  ["a category that is not on the list", ruled({ categoriesAllow: ["crypto"] }), "Sports"],
  ["the wrong side", ruled({ sides: "no" }), "NO only"],
  ["a price below the range", ruled({ minPriceCents: 39 }), "39¢"],
  ["a price above the range", ruled({ maxPriceCents: 37 }), "37¢"],
  ["a close too near", ruled({ minHoursToClose: 6 }), "6h"],
  ["a close too far", ruled({ maxHoursToClose: 4 }), "4h"],
  ["forecasts only", ruled({ maxOpenPositions: 0 }), "forecasts only"],
  [
    "too many contracts of one market",
    { ...ruled({ maxSharesPerMarket: 15 }), ...withPortfolio({ marketSize: 6 }) },
    "15",
  ],
  ["an order above the cap", { size: 63 }, "per-order cap of $25.00"],
  ["an own cap of 0, which allows nothing", ruled({ maxOrderUsd: 0 }), "per-order cap of $0.00"],
  [
    "a day's real spend",
    { mode: "live", ...withPortfolio({ spentTodayUsd: 97 }) },
    "daily cap is $100.00 for all agents",
  ],
  ["a day's spend on paper", withPortfolio({ spentTodayUsd: 97 }), null],
  [
    "its own daily cap",
    { mode: "live", ...ruled({ dailySpendUsd: 5 }), ...withPortfolio({ ownSpentTodayUsd: 2 }) },
    "daily cap is $5.00 in its own rules",
  ],
  ["a bad day", withPortfolio({ lossTodayUsd: 50 }), "daily loss stop"],
  [
    "too many positions of all agents",
    withPortfolio({ positions: 10 }),
    "Agent trading already holds 10 positions, the most allowed for all agents",
  ],
  ["more of what it holds", withPortfolio({ positions: 10, heldSize: 5 }), null],
  [
    "too many positions of its own",
    { ...ruled({ maxOpenPositions: 2 }), ...withPortfolio({ ownPositions: 2 }) },
    "It already holds 2 positions, the most allowed in its own rules",
  ],
  ["an empty paper account", withPortfolio({ paperCashUsd: 3 }), "paper cash"],
  [
    "selling what is not its own",
    { action: "sell", ...withPortfolio({ heldSize: 9 }) },
    "only sell what it opened",
  ],
  ["selling on a bad day", { action: "sell", ...withPortfolio({ heldSize: 10, lossTodayUsd: 500 }) }, null],
])("%s", (_, changes, reason) => {
  // The spread is shallow: a changed field replaces that of the base order as a whole.
  const refusal = findOrderRefusal({ ...buy, ...changes });
  if (reason === null) expect(refusal).toBeNull();
  else expect(refusal).toContain(reason);
});

test("a global cap of 0 is none", () => {
  const config = withDefaultConfig({ mcpMaxOrderUsd: 0, mcpDailySpendUsd: 0, mcpDailyLossUsd: 0 });
  // 500 contracts at 40¢ cost $200, more than the per-order and daily caps that the cases above
  // run into, so null shows that 0 lifted both. Live mode is needed because the daily cap isn't
  // checked on paper.
  const order = {
    ...buy,
    config,
    mode: "live",
    size: 500,
    ...withPortfolio({ paperCashUsd: null }),
  } as const;
  expect(findOrderRefusal(order)).toBeNull();
});
