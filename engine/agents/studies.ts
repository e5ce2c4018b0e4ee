import { effectiveAgentRails } from "#model/agents/effectiveAgentRails";
import type { ToolCallEvent } from "#model/engine/events";
import type { Complete } from "#model/engine/maybe";
import type { RandomSource } from "../world/randomSource";
import type { World } from "../world/world";
import { modeOf, readLiveBook, readPaperBook } from "./agentBooks";
import type { AgentClient } from "./agentClients";
import { createAgentOrderLog } from "./agentOrderLog";
import type { AgentTool } from "./agentTools";
import { callTool, type ToolContext } from "./callTool";
import { findCalledMarket, pickMarket } from "./pickMarket";
import { findTradeIdea } from "./tradeIdea";

/** A piece of work of an agent: one market, and the tools that it still means to call. */
export interface Study extends Pick<ToolContext, "market" | "held" | "idea"> {
  steps: AgentTool[];
}

interface StudyPlan {
  /** Of all studies. */
  share: number;
  steps: AgentTool[];
  /** About something that the agent holds. */
  isAboutPosition?: true;
}

const tradingSteps: AgentTool[] = ["preview_order", "place_order"];

export const studyPlans = {
  trade: {
    share: 0.36,
    steps: ["discover_markets", "get_market", "get_order_book", "record_forecast", ...tradingSteps],
  },
  research: {
    share: 0.16,
    steps: ["search_markets", "get_market", "get_resolution_risk", "record_forecast"],
  },
  comparison: {
    share: 0.06,
    steps: ["get_price_history", "get_related_markets", "get_cross_venue", "record_forecast"],
  },
  /** Only when no agent has called anything for a while. */
  call: { share: 0, steps: ["record_forecast"] },
  tend: {
    share: 0.12,
    steps: ["get_portfolio", "get_market", "record_forecast", "close_position"],
    isAboutPosition: true,
  },
  review: { share: 0.07, steps: ["get_status", "get_my_agent", "get_trade_history"] },
  orders: { share: 0.04, steps: ["get_orders", "manage_standing_instructions", "cancel_order"] },
  people: { share: 0.04, steps: ["get_trader", "manage_watchlist"] },
  hunch: { share: 0.03, steps: ["get_market", "get_trade_tape", "place_order"] },
  engines: { share: 0.04, steps: ["get_engine_activity", "perps", "set_engines"] },
  backtest: { share: 0.04, steps: ["research_data", "parlay_schedule", "backtest_main_engine"] },
  scripts: {
    share: 0.04,
    steps: ["list_scripts", "get_script_docs", "validate_script", "backtest_script"],
  },
} satisfies Record<string, StudyPlan>;

/** How often an agent tries an order that its own forecast doesn't support. */
const CARELESS_SHARE = 0.1;

/** Null when no market suits. */
export function startStudy(
  world: World,
  random: RandomSource,
  who: AgentClient,
  plan: StudyPlan = drawPlan(random),
): Study | null {
  const { steps } = plan;
  // An order at the ask would rarely still fill by the time the user has approved it.
  if (plan === studyPlans.trade && needsApproval(world, who)) {
    const isWaiting = world.part(createAgentOrderLog).listPending().length > 0;
    return (
      (!isWaiting && startTradeStudy(world, random, who)) ||
      startStudy(world, random, who, studyPlans.research)
    );
  }
  const position = plan.isAboutPosition ? pickPosition(world, random, who) : null;
  if (position) return { ...position, steps };
  const market =
    findCalledMarket(world, random, who.agent) ?? pickMarket(world, random, who.agent.rules, world.now());
  return market && { market, held: null, steps: plan.isAboutPosition ? studyPlans.research.steps : steps };
}

/** A short study that is certain to end in an order; null when the agent's rules and caps allow none. */
export function startTradeStudy(world: World, random: RandomSource, who: AgentClient): Study | null {
  const idea = findTradeIdea(world, random, who);
  const steps: AgentTool[] = ["discover_markets", "get_market", "record_forecast", ...tradingSteps];
  return idea && { market: idea.order.market, held: null, idea, steps };
}

/** Calls the next tool. A call that fails ends the study, as a preview does that finds something against the order. */
export function continueStudy(
  world: World,
  random: RandomSource,
  who: AgentClient,
  { market, held, idea, steps: [tool = "get_status", ...rest] }: Study,
): { call: Complete<ToolCallEvent>; study: Study } {
  const call = callTool({ world, random, who, market, held, idea }, tool);
  const isSensible = (step: AgentTool) => {
    if (step === "close_position") return call.side !== held?.side;
    const { minEdgeCents } = effectiveAgentRails(world.config, who.agent.rules);
    return !tradingSteps.includes(step) || (call.edgeCents ?? 0) >= minEdgeCents;
  };
  const isJudged = tool === "record_forecast" && !idea && !random.chance(CARELESS_SHARE);
  const steps = isJudged ? rest.filter(isSensible) : rest;
  return { call, study: { market, held, idea, steps: call.reason === null ? steps : [] } };
}

function needsApproval(world: World, { agent }: AgentClient): boolean {
  return world.config.mcpLiveApproval && modeOf(world, agent) === "live";
}

function pickPosition(
  world: World,
  random: RandomSource,
  { agent }: AgentClient,
): Omit<Study, "steps"> | null {
  const isLive = modeOf(world, agent) === "live";
  const { holdings } = isLive ? readLiveBook(world, agent.id) : readPaperBook(world, agent.id);
  if (holdings.length === 0) return null;
  const held = random.pick(holdings);
  const market = world.markets.find(held.conditionId);
  return market && { market, held };
}

function drawPlan(random: RandomSource): StudyPlan {
  const plans: StudyPlan[] = Object.values(studyPlans);
  return random.share(plans.map((plan) => [plan.share, plan])) ?? studyPlans.trade;
}
