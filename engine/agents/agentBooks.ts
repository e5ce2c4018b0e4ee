import type { AgentRecord } from "#model/agents/agentRecord";
import { effectiveAgentMode } from "#model/agents/effectiveAgentMode";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { dropFloatError } from "#model/values/dropFloatError";
import { AccountState } from "../money/accountState";
import { roundCents } from "../money/dollars";
import type { AccountName, Fill, Holding } from "../money/ledger";
import { sideKey } from "../money/sideKey";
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
  const isOwn = ({ orderId }: Fill) => orderId !== null && orderIds.has(orderId);
  const fills = listOwnFills(ledger.account("wallet").fills().toReversed(), isOwn);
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
  return { holdings: state.holdings(), lossTodayUsd: lossBetween(atMidnightUsd, totalUsd) };
}

/** The agents' fills, oldest first like all of them, and what others sold once only the agents' contracts were left. */
function listOwnFills(fills: Fill[], isOwn: (fill: Fill) => boolean): Fill[] {
  const held = new Map<string, { all: number; own: number }>();
  return fills.flatMap((fill) => {
    const { all, own } = held.get(sideKey(fill)) ?? { all: 0, own: 0 };
    const change = fill.action === "buy" ? fill.size : -fill.size;
    const left = dropFloatError(all + change);
    const ownLeft = isOwn(fill) ? dropFloatError(own + change) : Math.min(own, left);
    held.set(sideKey(fill), { all: left, own: ownLeft });
    if (isOwn(fill)) return fill;
    const size = own - ownLeft;
    const share = size / fill.size;
    return size > 0 ? { ...fill, size, amountUsd: fill.amountUsd * share, feeUsd: fill.feeUsd * share } : [];
  });
}

function lossBetween(fromUsd: number, toUsd: number): number {
  return Math.max(0, roundCents(fromUsd - toUsd));
}
