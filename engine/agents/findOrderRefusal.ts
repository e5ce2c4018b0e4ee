import type { AgentMode, AgentRecord } from "#model/agents/agentRecord";
import { type EffectiveAgentRails, effectiveAgentRails } from "#model/agents/effectiveAgentRails";
import { formatHoursWindow, joinCategoryLabels } from "#model/agents/summarizeAgentRules";
import type { AppConfig } from "#model/config/appConfig";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderAction } from "#model/engine/terminalOrders";
import type { Market } from "../markets/market";
import { amountOf } from "../money/dollars";
import { formatCents, formatUsd } from "../orders/orderTexts";
import { edgeAfterFee } from "./forecastEdge";

/** An order of an agent, with everything that decides whether it may be sent. */
export interface AgentOrderCase {
  config: AppConfig;
  agent: Pick<AgentRecord, "rules">;
  mode: "off" | AgentMode;
  action: OrderAction;
  side: ContractSide;
  size: number;
  /** Its limit. */
  priceCents: number;
  /** What it would pay for a contract now. */
  paidCents: number;
  category: Market["category"];
  hoursToClose: number;
  /** The agent's newest one for this market. */
  forecast: { fairCents: number; ageMin: number } | null;
  portfolio: AgentPortfolio;
}

/** What the agent holds, lost and spent where the order goes: in its own paper account, or in the wallet. */
export interface AgentPortfolio {
  /** Contracts of the order's side that its own orders bought. */
  heldSize: number;
  /** The same for both sides of its market. */
  marketSize: number;
  ownPositions: number;
  /** Of all agents. */
  positions: number;
  lossTodayUsd: number;
  /** Real money that went into buys today; nothing is counted on paper. */
  ownSpentTodayUsd: number;
  spentTodayUsd: number;
  /** Null where the exchange itself looks after the cash. */
  paperCashUsd: number | null;
}

/** Of an agent that holds nothing and has done nothing today. */
export const emptyPortfolio: AgentPortfolio = {
  heldSize: 0,
  marketSize: 0,
  ownPositions: 0,
  positions: 0,
  lossTodayUsd: 0,
  ownSpentTodayUsd: 0,
  spentTodayUsd: 0,
  paperCashUsd: null,
};

/** A reason, or nothing when the rule is kept. */
type Rule = (order: AgentOrderCase, rails: EffectiveAgentRails) => string | false | null;

const FORECAST_TTL_MIN = 30;

/** Where the user finds the cap that stopped an order. */
const capScopes = { own: "in its own rules", all: "for all agents" } as const;

type CapScope = keyof typeof capScopes;

const ruleForAll: Rule = ({ mode }) =>
  mode === "off" && "Agent trading is off: it can read and forecast only.";

const sellRules: Rule[] = [
  ruleForAll,
  ({ size, portfolio }) =>
    size > portfolio.heldSize && `It can only sell what it opened: ${portfolio.heldSize} contracts.`,
];

/** The first broken rule is the one reported. */
const buyRules: Rule[] = [
  ruleForAll,
  ({ forecast }) =>
    forecast === null && "Commit to a fair value first: a buy needs the forecast_id that it follows.",
  ({ forecast }) =>
    (forecast?.ageMin ?? 0) > FORECAST_TTL_MIN &&
    `The forecast is older than ${FORECAST_TTL_MIN} minutes; record a new one.`,
  ({ forecast, side, priceCents }, { minEdgeCents }) => {
    const edgeCents = edgeAfterFee(forecast?.fairCents ?? 0, side, priceCents);
    return (
      edgeCents < minEdgeCents &&
      `The edge is ${formatCents(edgeCents)} after fees; the minimum is ${formatCents(minEdgeCents)}.`
    );
  },

  ({ agent: { rules } }) =>
    (rules.maxOpenPositions === 0 || rules.maxSharesPerMarket === 0) && "Its rules allow forecasts only.",
  ({ agent: { rules }, category }) => {
    const isBarred =
      rules.categoriesDeny?.includes(category) || rules.categoriesAllow?.includes(category) === false;
    return isBarred && `Its rules bar ${joinCategoryLabels([category])} markets.`;
  },
  ({ agent: { rules }, side }) =>
    rules.sides !== "both" && rules.sides !== side && `Its rules allow ${rules.sides.toUpperCase()} only.`,
  ({ agent: { rules }, paidCents }) =>
    paidCents < (rules.minPriceCents ?? 0) &&
    `Its rules allow no entry below ${formatCents(rules.minPriceCents ?? 0)}.`,
  ({ agent: { rules }, paidCents }) =>
    paidCents > (rules.maxPriceCents ?? 100) &&
    `Its rules allow no entry above ${formatCents(rules.maxPriceCents ?? 100)}.`,
  ({ agent: { rules }, hoursToClose }) =>
    hoursToClose < (rules.minHoursToClose ?? 0) &&
    `Its rules ask for ${formatHoursWindow(rules.minHoursToClose ?? 0)} to the close.`,
  ({ agent: { rules }, hoursToClose }) =>
    rules.maxHoursToClose !== null &&
    hoursToClose > rules.maxHoursToClose &&
    `Its rules ask for a close within ${formatHoursWindow(rules.maxHoursToClose)}.`,
  ({ agent: { rules }, size, portfolio }) =>
    rules.maxSharesPerMarket !== null &&
    portfolio.marketSize + size > rules.maxSharesPerMarket &&
    `Its rules allow ${rules.maxSharesPerMarket} contracts a market.`,

  (order, rails) => {
    const capUsd = readCap(rails, "maxOrderUsd");
    const scope = capScopes[rails.agentBinds.maxOrderUsd ? "own" : "all"];
    return (
      costOf(order) > capUsd &&
      `${formatUsd(costOf(order))} is over the per-order cap of ${formatUsd(capUsd)} ${scope}.`
    );
  },
  (order, rails) =>
    rails.agentBinds.dailySpendUsd &&
    checkDailyCap("own", order, order.portfolio.ownSpentTodayUsd, readCap(rails, "dailySpendUsd")),
  (order, { global }) =>
    checkDailyCap(
      "all",
      order,
      order.portfolio.spentTodayUsd,
      global.dailySpendUsd || Number.POSITIVE_INFINITY,
    ),
  ({ config, portfolio }) =>
    config.mcpDailyLossUsd > 0 &&
    portfolio.lossTodayUsd >= config.mcpDailyLossUsd &&
    `The daily loss stop of ${formatUsd(config.mcpDailyLossUsd)} is reached.`,
  ({ agent: { rules }, portfolio }) =>
    checkPositionCap("own", portfolio.heldSize, portfolio.ownPositions, rules.maxOpenPositions),
  ({ portfolio }, { global }) =>
    checkPositionCap("all", portfolio.heldSize, portfolio.positions, global.maxOpenPositions),
  (order) =>
    order.portfolio.paperCashUsd !== null &&
    costOf(order) > order.portfolio.paperCashUsd &&
    `Not enough paper cash: ${formatUsd(order.portfolio.paperCashUsd)} is left.`,
];

/** Why an agent's order is not sent, in words for the agent and its user; null when it may go. */
export function findOrderRefusal(order: AgentOrderCase): string | null {
  const rails = effectiveAgentRails(order.config, order.agent.rules);
  for (const rule of order.action === "buy" ? buyRules : sellRules) {
    const reason = rule(order, rails);
    if (reason) return reason;
  }
  return null;
}

function costOf({ size, priceCents }: AgentOrderCase): number {
  return amountOf(size, priceCents);
}

/** A global cap of 0 is none; an agent's own 0 means it. */
function readCap(rails: EffectiveAgentRails, rail: "maxOrderUsd" | "dailySpendUsd"): number {
  return rails.agentBinds[rail] || rails[rail] > 0 ? rails[rail] : Number.POSITIVE_INFINITY;
}

function checkDailyCap(
  scope: CapScope,
  order: AgentOrderCase,
  spentUsd: number,
  capUsd: number,
): string | false {
  return (
    order.mode === "live" &&
    spentUsd + costOf(order) > capUsd &&
    `Agent spend is at ${formatUsd(spentUsd)} today, and the daily cap is ${formatUsd(capUsd)} ${capScopes[scope]}.`
  );
}

/** More of what is held already takes no further place. */
function checkPositionCap(
  scope: CapScope,
  heldSize: number,
  positions: number,
  cap: number | null,
): string | false {
  return (
    cap !== null &&
    heldSize === 0 &&
    positions >= cap &&
    `${scope === "own" ? "It" : "Agent trading"} already holds ${positions} positions, the most allowed ${capScopes[scope]}.`
  );
}
