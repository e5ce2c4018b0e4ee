import type { AgentRules } from "#model/agents/agentRecord";
import { effectiveAgentRails } from "#model/agents/effectiveAgentRails";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import type { MarketDirectory } from "../markets/marketDirectory";
import { SMALLEST_ORDER } from "../money/exchangeOrder";
import type { RandomSource } from "../world/randomSource";
import { HOUR_MS, MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import { modeOf } from "./agentBooks";
import type { AgentClient } from "./agentClients";
import { type AgentOrderRequest, draftAgentOrder } from "./draftAgentOrder";
import { findOrderRefusal } from "./findOrderRefusal";
import { createForecastStore } from "./forecastStore";
import { findCalledMarket } from "./pickMarket";
import { readAgentPortfolio } from "./readAgentPortfolio";

/** A forecast and the buy that follows from it. */
export interface TradeIdea {
  /** Of YES. */
  fairCents: number;
  order: AgentOrderRequest;
}

const SIZES = [10, SMALLEST_ORDER];
/** The limit lies this far above the ask. */
const SLACK_CENTS = 2;
/** Covers the fee and the rounding of the forecast. */
const EDGE_MARGIN_CENTS = 4;
const PRICE_RANGE_CENTS = [10, 88] as const;
/** How long the limit has to stay fillable: a live order may wait ten minutes for its approval. */
const FILLABLE_MS = { paper: MINUTE_MS / 2, live: 11 * MINUTE_MS };
const PRICE_SAMPLES = 20;

/** A buy that passes all of the agent's rules and caps and will fill; null when they allow none. */
export function findTradeIdea(world: World, random: RandomSource, who: AgentClient): TradeIdea | null {
  const { config, markets } = world;
  const { agent } = who;
  const mode = modeOf(world, agent);
  if (mode === "off") return null;
  const forecasts = world.part(createForecastStore);
  const { minEdgeCents } = effectiveAgentRails(config, agent.rules);
  const open = markets.listOpen();
  const first = random.whole(0, open.length - 1);
  const called = findCalledMarket(world, random, agent);
  const sides: ContractSide[] = random.chance(0.5) ? ["yes", "no"] : ["no", "yes"];
  let portfolio: ReturnType<typeof readAgentPortfolio> | undefined;

  for (const market of [...(called ? [called] : []), ...open.slice(first), ...open.slice(0, first)]) {
    // A market without a forecast is one that the agent doesn't hold, so one reading serves for all of them.
    if (forecasts.findLatest(agent.id, market.conditionId)) continue;
    for (const idea of sides.flatMap((side) => draftIdeas(markets, market, side, minEdgeCents))) {
      const { order, fairCents } = idea;
      portfolio ??= readAgentPortfolio(world, draftAgentOrder(who, order, mode, world.now()));
      const refusal = findOrderRefusal({
        ...order,
        paidCents: markets.quote(market, order.side).askCents,
        config,
        agent,
        mode,
        category: market.category,
        hoursToClose: (market.closesAt - world.now()) / HOUR_MS,
        forecast: { fairCents, ageMin: 0 },
        portfolio,
      });
      if (!refusal && staysFillable(world, order, agent.rules, FILLABLE_MS[mode])) return idea;
    }
  }
  return null;
}

/** One for each size, with a forecast that is just high enough for the price. */
function draftIdeas(
  markets: MarketDirectory,
  market: Market,
  side: ContractSide,
  minEdgeCents: number,
): TradeIdea[] {
  const priceCents = Math.ceil(markets.quote(market, side).askCents) + SLACK_CENTS;
  const worthCents = Math.ceil(priceCents + minEdgeCents + EDGE_MARGIN_CENTS);
  if (priceCents < PRICE_RANGE_CENTS[0] || priceCents > PRICE_RANGE_CENTS[1] || worthCents > 99) return [];
  const fairCents = side === "yes" ? worthCents : 100 - worthCents;
  return SIZES.map((size) => ({ fairCents, order: { market, action: "buy", side, size, priceCents } }));
}

/** Whether somebody sells below its limit all that time, at prices that the agent's rules allow. */
function staysFillable(
  { markets, now }: World,
  { market, side, priceCents }: AgentOrderRequest,
  { minPriceCents, maxPriceCents }: AgentRules,
  spanMs: number,
): boolean {
  if (market.closesAt <= now() + spanMs) return false;
  const times = Array.from({ length: PRICE_SAMPLES }, (_, index) => ((index + 1) / PRICE_SAMPLES) * spanMs);
  return times.every((afterMs) => {
    const { askCents } = markets.quote(market, side, now() + afterMs);
    return askCents < priceCents && askCents >= (minPriceCents ?? 0) && askCents <= (maxPriceCents ?? 100);
  });
}
