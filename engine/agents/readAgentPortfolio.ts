/*
 * Gathers what one agent holds, has spent and has lost, as the figures an order is checked
 * against. The order's mode picks the book, and its market and side decide what counts as already
 * held.
 */
import { findSide } from "../money/sideKey";
import type { World } from "../world/world";
import { countPaperPositions, paperAccountOf, readLiveBook, readPaperBook } from "./agentBooks";
import { type AgentOrder, createAgentOrderLog } from "./agentOrderLog";
import type { AgentPortfolio } from "./findOrderRefusal";

/** On paper every agent has money and a loss stop of its own; real money is one pot for all of them. */
export function readAgentPortfolio(world: World, order: Omit<AgentOrder, "id">): AgentPortfolio {
  const { mode, agentId } = order;
  const log = world.part(createAgentOrderLog);
  const isLive = mode === "live";
  const own = isLive ? readLiveBook(world, agentId) : readPaperBook(world, agentId);
  const all = isLive ? readLiveBook(world) : own;
  // Keeps both sides of the market: with 10 YES and 5 NO held, an order for YES gets a heldSize of
  // 10 but a marketSize of 15.
  const inMarket = own.holdings.filter(({ conditionId }) => conditionId === order.conditionId);
  return {
    heldSize: findSide(inMarket, order)?.size ?? 0,
    marketSize: inMarket.reduce((sum, { size }) => sum + size, 0),
    ownPositions: own.holdings.length,
    positions: isLive ? all.holdings.length : countPaperPositions(world),
    lossTodayUsd: all.lossTodayUsd,
    ownSpentTodayUsd: log.spentTodayUsd(agentId),
    spentTodayUsd: log.spentTodayUsd(),
    paperCashUsd: isLive ? null : world.exchange.freeCashUsd(paperAccountOf(agentId)),
  };
}
