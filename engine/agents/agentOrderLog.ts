import { DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { Complete } from "#model/engine/maybe";
import type { AgentOrderRecord } from "#model/engine/mcp";
import { sumUsd } from "../money/dollars";
import { dropOldest } from "../world/dropOldest";
import type { Shape } from "../world/shape";
import { lastMidnight } from "../world/time";
import type { World } from "../world/world";

/** An order as it is kept. */
export interface AgentOrder extends Omit<Complete<AgentOrderRecord>, "agentName"> {
  agentId: string;
  /** Null while the exchange has not seen it. */
  exchangeId: string | null;
  /** Of an order that waited for its approval. */
  sentAt?: string;
}

/** Every order that an agent attempted. */
interface AgentOrderLog {
  /** Numbers the orders; those of the past may come in any order. */
  add(orders: Omit<AgentOrder, "id">[]): AgentOrder[];
  change(order: AgentOrder): AgentOrder;
  find(id: number): AgentOrder | undefined;
  listPending(): AgentOrder[];
  /** Newest first, as pages read them. */
  describe(limit: number): Complete<AgentOrderRecord>[];
  describePending(): Complete<AgentOrderRecord>[];
  /** Real money that went into buys since midnight UTC: of one agent, or of all. */
  spentTodayUsd(agentId?: string): number;
  /** The exchange's ids of real orders: of one agent, or of all. */
  listLiveIds(agentId?: string): Set<string>;
}

/** Of each agent. */
const KEPT_ORDERS = 250;

const orderShape: Shape = {
  at: "date",
  agentId: "string",
  conditionId: "string",
  id: "number",
  committedUsd: "number",
};

export function createAgentOrderLog(world: World): AgentOrderLog {
  const section = world.saved.section(
    "agentOrders",
    { orders: [] as readonly AgentOrder[], lastId: 0 },
    { orders: [orderShape] },
  );

  /** A live position counts towards its agent's limits until its market's day is over. */
  function isNeeded({ at, status, mode, exchangeId, conditionId }: AgentOrder): boolean {
    const midnight = lastMidnight(world.now());
    if (status === "pending" || Date.parse(at) >= midnight) return true;
    if (mode !== "live" || exchangeId === null) return false;
    return (world.markets.find(conditionId)?.closesAt ?? 0) >= midnight;
  }

  function listLive(agentId?: string): AgentOrder[] {
    return section.value.orders.filter(
      (order) => order.mode === "live" && (agentId === undefined || order.agentId === agentId),
    );
  }

  function describeAll(orders: readonly AgentOrder[]): Complete<AgentOrderRecord>[] {
    const names = new Map(agentsOfConfig(world.config).map(({ id, name }) => [id, name]));
    return orders.map(({ exchangeId: _, sentAt: _sent, agentId, ...order }) => ({
      ...order,
      ...(agentId !== DEFAULT_AGENT_ID && { agentId }),
      ...(names.has(agentId) && { agentName: names.get(agentId) }),
    }));
  }

  const log: AgentOrderLog = {
    add(drafts) {
      const { orders, lastId } = section.value;
      const added = drafts.map((order, index) => ({ ...order, id: lastId + index + 1 }));
      const all = [...orders, ...added].sort((a, b) => a.at.localeCompare(b.at));
      const { kept } = dropOldest(all, { ownerOf: ({ agentId }) => agentId, length: KEPT_ORDERS, isNeeded });
      section.save({ orders: kept, lastId: lastId + added.length });
      return added;
    },
    change(order) {
      section.save({ orders: section.value.orders.map((old) => (old.id === order.id ? order : old)) });
      return order;
    },
    find: (id) => section.value.orders.find((order) => order.id === id),
    listPending: () => section.value.orders.filter(({ status }) => status === "pending"),
    describe: (limit) => describeAll(section.value.orders.slice(-limit).reverse()),
    describePending: () => describeAll(log.listPending()),
    spentTodayUsd(agentId) {
      const today = new Date(lastMidnight(world.now())).toISOString();
      const buys = listLive(agentId).filter(({ action, at, sentAt = at, ok, status }) => {
        // Until its outcome is known, an order counts as filled.
        return action === "buy" && sentAt >= today && (ok || status === "unknown");
      });
      return sumUsd(buys, ({ committedUsd }) => committedUsd);
    },
    listLiveIds: (agentId) => new Set(listLive(agentId).flatMap(({ exchangeId }) => exchangeId ?? [])),
  };
  return log;
}
