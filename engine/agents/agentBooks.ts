import type { AgentRecord } from "#model/agents/agentRecord";
import { effectiveAgentMode } from "#model/agents/effectiveAgentMode";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { AccountState } from "../money/accountState";
import { roundCents } from "../money/dollars";
import type { AccountName, Fill, Holding } from "../money/ledger";
import { lastMidnight } from "../world/time";
import type { World } from "../world/world";
import { createAgentOrderLog } from "./agentOrderLog";

/** What agents hold in one book, and what they have lost there since midnight UTC. */
interface AgentBook {
  holdings: Holding[];
  /** Realised and open losses together, never below 0. */
  lossTodayUsd: number;
}

export function paperAccountOf(agentId: string): AccountName {
  return `agent:${agentId}`;
}

/** Where an agent's orders go now. */
export function modeOf({ config }: World, agent: AgentRecord) {
  return effectiveAgentMode(config.mcpTradeMode, agent, config.accountMode);
}

export function readPaperBook({ ledger, now }: World, agentId: string): AgentBook {
  const account = ledger.account(paperAccountOf(agentId));
  const [atMidnightUsd = 0, totalUsd = 0] = account.totalsAt([lastMidnight(now()), now()]);
  return { holdings: account.holdings(), lossTodayUsd: lossBetween(atMidnightUsd, totalUsd) };
}

export function countPaperPositions({ config, ledger }: World): number {
  return agentsOfConfig(config).reduce(
    (sum, { id }) => sum + ledger.account(paperAccountOf(id)).holdings().length,
    0,
  );
}

/**
 * The part of the wallet that orders of one agent bought, or of all; the user's own contracts stay out of it, and so do
 * those that the user has sold.
 */
export function readLiveBook(world: World, agentId?: string): AgentBook {
  const { ledger, markets, now } = world;
  const orderIds = world.part(createAgentOrderLog).listLiveIds(agentId);
  const wallet = ledger.account("wallet");
  const fills = wallet
    .fills()
    .filter(({ orderId }) => orderId !== null && orderIds.has(orderId))
    .reverse();
  const state = new AccountState(markets, 0);
  const playUntil = (moment: number, part: Fill[]) => {
    for (const fill of part) state.play(fill);
    state.settleUntil(moment);
    return roundCents(state.cashUsd + state.positionsUsd(moment));
  };
  const midnight = lastMidnight(now());
  const fillsToday = fills.filter(({ at }) => at > midnight);
  const atMidnightUsd = playUntil(midnight, fills.slice(0, fills.length - fillsToday.length));
  const totalUsd = playUntil(now(), fillsToday);
  const holdings = state
    .holdings()
    .map((holding) => {
      const leftSize = wallet.holding(holding.conditionId, holding.side)?.size ?? 0;
      return { ...holding, size: Math.min(holding.size, leftSize) };
    })
    .filter(({ size }) => size > 0);
  return { holdings, lossTodayUsd: lossBetween(atMidnightUsd, totalUsd) };
}

function lossBetween(fromUsd: number, toUsd: number): number {
  return Math.max(0, roundCents(fromUsd - toUsd));
}
