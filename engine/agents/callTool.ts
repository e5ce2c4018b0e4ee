/*
 * Plays one tool call of an agent and returns the event that reports it. callTool fills in the
 * general fields, then lays either a failure from findFailure or the result of the tool's entry in
 * toolWork over them; a tool without an entry keeps its plain summary. The entries share state
 * through the world: record_forecast adds to the forecast store, and a later preview_order or
 * place_order reads the latest forecast there to choose its side. A scene with an idea takes the
 * fair value and the buy order from it instead of drawing them.
 */
import { agentOrderSummary } from "#model/agents/agentOrderTexts";
import { effectiveAgentRails } from "#model/agents/effectiveAgentRails";
import type { ToolCallEvent } from "#model/engine/events";
import type { Complete } from "#model/engine/maybe";
import type { ContractSide } from "#model/engine/terminalMarkets";
import { OFFLINE_NOTE } from "../marketData/describeMarket";
import type { Market } from "../markets/market";
import { SMALLEST_ORDER } from "../money/exchangeOrder";
import { formatCents } from "../orders/orderTexts";
import type { RandomSource } from "../world/randomSource";
import type { World } from "../world/world";
import type { AgentClient } from "./agentClients";
import { createAgentOrderRouter } from "./agentOrderRouter";
import { type AgentTool, traitsOf } from "./agentTools";
import type { AgentOrderRequest } from "./draftAgentOrder";
import { findBestSide } from "./forecastEdge";
import { createForecastStore } from "./forecastStore";
import { drawFairValue } from "./pickMarket";
import { startToolCall } from "./startToolCall";
import type { TradeIdea } from "./tradeIdea";

/** What an agent is busy with when it calls a tool. */
export interface ToolContext {
  world: World;
  random: RandomSource;
  who: AgentClient;
  market: Market;
  /** The side that the agent holds, when this is about a position. */
  held: { side: ContractSide; size: number } | null;
  /** Fixes the forecast and the order, and rules out random failures. */
  idea?: TradeIdea;
}

type Result = Partial<Complete<ToolCallEvent>>;

/** The share of calls that fail for reasons that have nothing to do with the agent. */
const ERROR_SHARE = 0.05;
const DEFAULT_ORDER_USD = 25;

/** Tools that do more than read; a read only has a summary. */
const toolWork: Partial<Record<AgentTool, (scene: ToolContext) => Result>> = {
  get_market({ world, market }) {
    const { midCents } = world.markets.quote(market, "yes");
    return { midCents, summary: `YES at ${formatCents(midCents)}: ${market.title}` };
  },

  record_forecast({ world, random, who, market, idea }) {
    const fairCents = idea?.fairCents ?? drawFairValue(world, random, who.agent.id, market, world.now());
    world.part(createForecastStore).add([{ who, market, fairCents, at: world.now() }]);
    // The edge is that of the better side's ask after the fee, not the distance to the YES mid
    // price that the event also shows.
    const { side, edgeCents } = findBestSide(world.markets, market, fairCents);
    const { midCents } = world.markets.quote(market, "yes");
    const summary = `Fair ${fairCents}¢, market ${formatCents(midCents)}: ${market.title}`;
    return { fairCents, midCents, edgeCents, side, summary };
  },

  preview_order(scene) {
    const order = draftBuy(scene);
    const reason = scene.world.part(createAgentOrderRouter).preview(scene.who, order);
    return { side: order.side, reason, summary: `Priced ${summarizeOrder(order)}` };
  },

  // Drafts its own order: without an idea the size is drawn again, so it can differ from one that
  // was previewed before.
  place_order: (scene) => sendOrder(scene, draftBuy(scene)),

  close_position(scene) {
    const { world, market, held } = scene;
    // Without a position the call still goes to the router, as a sell of the smallest order of
    // YES.
    const { side, size } = held ?? { side: "yes", size: SMALLEST_ORDER };
    const { bidCents: priceCents } = world.markets.quote(market, side);
    return sendOrder(scene, { market, action: "sell", side, size, priceCents });
  },

  set_engines: ({ world }) =>
    world.config.mcpAllowLiveSwitches
      ? {}
      : {
          outcome: "refused",
          reason: "Switching engines on is the user's to do: whole-account powers are off.",
        },
};

/** Runs a tool for an agent; returns the event that reports it. */
export function callTool(scene: ToolContext, tool: AgentTool): Complete<ToolCallEvent> {
  const { who, market, random } = scene;
  const { summary } = traitsOf(tool);
  const isAboutMarket = summary.includes("{market}");
  // The order of the spreads matters: later fields win, so a failure or result can replace the
  // summary set here. The tool's work runs only when findFailure returns null, so a failed call
  // records no forecast and places no order.
  return {
    ...startToolCall(who),
    tool,
    summary: summary.replace("{market}", market.title).replace("{category}", market.category),
    conditionId: isAboutMarket ? market.conditionId : null,
    title: isAboutMarket ? market.title : null,
    durationMs: random.whole(40, 900),
    ...(findFailure(scene, tool, isAboutMarket) ?? toolWork[tool]?.(scene)),
  };
}

function findFailure(
  { world, random, idea }: ToolContext,
  tool: AgentTool,
  isAboutMarket: boolean,
): Result | null {
  const { config } = world;
  if (traitsOf(tool).needsScripts && !config.mcpScriptsEnabled) {
    return { outcome: "refused", reason: `Unknown or disabled tool: ${tool}.` };
  }
  if (isAboutMarket && config.terminalOfflineMode) return { outcome: "error", reason: OFFLINE_NOTE };
  // An idea skips the draw altogether, but not the two checks above, which can still stop its
  // call.
  return !idea && random.chance(ERROR_SHARE)
    ? { outcome: "error", reason: "A practice data source did not answer in time." }
    : null;
}

/** The better side by the agent's own forecast; without one it guesses. */
function draftBuy({ world, random, who, market, idea }: ToolContext): AgentOrderRequest {
  if (idea) return idea.order;
  const forecast = world.part(createForecastStore).findLatest(who.agent.id, market.conditionId);
  const { midCents } = world.markets.quote(market, "yes");
  // With no forecast the mid price stands in for one, so the choice falls on the side that loses
  // less to spread and fee.
  const { side, askCents } = findBestSide(world.markets, market, forecast?.fairValueCents ?? midCents);
  const { maxOrderUsd } = effectiveAgentRails(world.config, who.agent.rules);
  const isGreedy = random.chance(0.05);
  // A cap of 0 falls back to the default budget. With a cap of $25, a share of 0.2 and an ask of
  // 40¢ the budget is $5, which buys 12 contracts. A greedy draw has $37.50 and asks for 93
  // contracts at $37.20, deliberately more than the cap.
  const budgetUsd = (maxOrderUsd || DEFAULT_ORDER_USD) * (isGreedy ? 1.5 : random.between(0.08, 0.35));
  const size = Math.max(SMALLEST_ORDER, Math.floor((budgetUsd * 100) / askCents));
  return { market, action: "buy", side, size, priceCents: askCents };
}

function sendOrder({ world, who }: ToolContext, request: AgentOrderRequest): Result {
  const { ok, status, message, mode, side } = world.part(createAgentOrderRouter).place(who, request);
  const order = { mode, side, summary: summarizeOrder(request) };
  // No outcome is set here, so a pending order is reported with the same one as a placed order:
  // that of startToolCall.
  if (ok || status === "pending") return order;
  return { ...order, outcome: status === "unknown" ? "error" : "refused", reason: message };
}

function summarizeOrder({ market, priceCents, ...order }: AgentOrderRequest): string {
  return agentOrderSummary({ ...order, price: priceCents, title: market.title });
}
