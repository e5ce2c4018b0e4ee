/*
 * Turns an agent's request into a logged order and follows it to its end. A request is drafted,
 * held against the current rules and market, and then logged as blocked, kept as pending for the
 * user, or sent to the practice exchange. The log entry carries the state from there on: a pending
 * order ends by the user's answer or by expiry, an unknown one when it is settled. Preview,
 * placing and approval share one check, so they judge by the same rules, and the exchange is
 * reached only after that check has passed.
 */
import { agentOrderSummary } from "#model/agents/agentOrderTexts";
import type { AgentRecord } from "#model/agents/agentRecord";
import { enabledAgents } from "#model/agents/goLive/agentSelections";
import type { ActionReply } from "#model/engine/agents";
import { roundCents } from "../money/dollars";
import type { ExchangeOrder, ExchangeRequest } from "../money/exchangeOrder";
import type { AccountName } from "../money/ledger";
import { describePlaced } from "../orders/orderTexts";
import { HOUR_MS, MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import { modeOf, paperAccountOf } from "./agentBooks";
import type { AgentClient } from "./agentClients";
import { type AgentOrder, createAgentOrderLog } from "./agentOrderLog";
import { type AgentOrderRequest, draftAgentOrder } from "./draftAgentOrder";
import { findOrderRefusal } from "./findOrderRefusal";
import { createForecastStore } from "./forecastStore";
import { readAgentPortfolio } from "./readAgentPortfolio";

/** Takes every order of the agents: checks it, asks the user where that is wished, and sends it. */
interface AgentOrderRouter {
  /** Why such an order would be blocked; null when it may be sent. */
  preview(who: AgentClient, request: AgentOrderRequest): string | null;
  /**
   * Returns the logged order even when it was blocked; its status tells what became of it.
   */
  place(who: AgentClient, request: AgentOrderRequest): AgentOrder;
  /** The user's answer to an order that waits for it. */
  decide(id: number, approve: boolean): ActionReply;
  /** Asks the exchange what became of an order whose outcome is unknown. */
  settleUnknown(id: number): ActionReply;
}

/**
 * Spread over an order, so what it holds replaces the order's fields and what it leaves out stays.
 */
type Outcome = Pick<AgentOrder, "ok" | "status" | "message"> & Partial<AgentOrder>;

/**
 * The message in expireOld spells out the ten minutes, so the two change together.
 */
const APPROVAL_TTL_MS = 10 * MINUTE_MS;
const CHECK_EVERY_MS = 5000;
/** The share of live orders, sent without approval, that get no answer in time. */
const UNKNOWN_SHARE = 0.08;

export function createAgentOrderRouter(world: World): AgentOrderRouter {
  const log = world.part(createAgentOrderLog);
  const forecasts = world.part(createForecastStore);
  const random = world.random.fork("agent orders");

  // The mode is fixed here and stays with the order, which is why decide asks again whether the
  // agent still trades live.
  function draft(who: AgentClient, request: AgentOrderRequest): Omit<AgentOrder, "id"> {
    const isLive = modeOf(world, who.agent) === "live";
    return draftAgentOrder(who, request, isLive ? "live" : "paper", world.now());
  }

  // Reads price, forecast and portfolio at the moment of the call, so an order that passed in
  // place can still be refused in decide.
  function findRefusal(order: Omit<AgentOrder, "id">, agent: AgentRecord): string | null {
    const { config, markets, now } = world;
    const market = markets.find(order.conditionId);
    if (!market || !markets.isOpen(market)) return "This market is closed for trading.";
    const forecast = forecasts.findLatest(agent.id, order.conditionId);
    // The rules judge the average price that the exchange expects, and the limit only where there
    // is no estimate. With a limit of 42¢ and an estimate of 40¢, 40¢ counts.
    return findOrderRefusal({
      ...order,
      paidCents: world.exchange.estimate(requestOf(order)).avgCents ?? order.priceCents,
      config,
      agent,
      mode: modeOf(world, agent),
      category: market.category,
      hoursToClose: (market.closesAt - now()) / HOUR_MS,
      forecast: forecast && {
        fairCents: forecast.fairValueCents,
        ageMin: (now() - Date.parse(forecast.createdAt)) / MINUTE_MS,
      },
      portfolio: readAgentPortfolio(world, order),
    });
  }

  // The order reaches the exchange before chance decides whether its answer gets lost, so an
  // unknown order may well have been filled.
  function send(order: Omit<AgentOrder, "id">, { mayTimeOut }: { mayTimeOut: boolean }): Outcome {
    const placed = world.exchange.place(requestOf(order));
    // Without mayTimeOut no random number is drawn, so paper and approved orders leave the
    // sequence as it was.
    if (!mayTimeOut || !random.chance(UNKNOWN_SHARE)) return readOutcome(placed);
    const message = "The practice exchange did not answer in time: it may have filled, or not.";
    // The exchangeId lets settleUnknown find the order later. There is no committedUsd here, so
    // the draft's amount stands until then.
    return { ok: false, status: "unknown", message, exchangeId: placed.id };
  }

  // Tells the user about an order and hands it back unchanged, so callers can wrap it around a log
  // call. A question takes the place of the result text.
  function announce(order: AgentOrder, question?: string): AgentOrder {
    const { id, mode, status, agentId, action, side, size, priceCents: price, title, ok } = order;
    const agentName = enabledAgents(world.config).find((agent) => agent.id === agentId)?.name;
    const placed = ok && findPlaced(order);
    const result = placed ? describePlaced(placed, title) : order.message;
    const message = question ?? `${agentName ?? "An agent"}: ${result}`;
    world.emit("mcp:order", {
      approvalId: status === "pending" ? id : null,
      mode,
      status: ok ? "filled" : status,
      message,
      agentName,
      action,
      side,
      size,
      price,
      title,
    });
    return order;
  }

  // Looks only in the account that the order's mode and agent lead to; undefined if the exchange
  // has no such order there.
  const findPlaced = ({ mode, agentId, exchangeId }: AgentOrder) =>
    world.exchange.orders(accountOf(mode, agentId)).find(({ id }) => id === exchangeId);

  // An order expires at exactly ten minutes of age, counted from when it was drafted.
  function expireOld(): void {
    for (const order of log.listPending()) {
      if (world.now() - Date.parse(order.at) < APPROVAL_TTL_MS) continue;
      log.change({ ...order, status: "expired", message: "Nobody answered within 10 minutes." });
      world.emit("mcp:order", { mode: "action", message: `Order #${order.id} expired: nobody answered it.` });
    }
  }

  world.upkeep(CHECK_EVERY_MS, expireOld);

  return {
    preview: (who, request) => findRefusal(draft(who, request), who.agent),

    place(who, request) {
      const order = draft(who, request);
      // The draft has no id; the log's entry brings it.
      const add = (outcome: Outcome) => log.add([{ ...order, ...outcome }])[0] as AgentOrder;
      const refusal = findRefusal(order, who.agent);
      if (refusal) return announce(add({ ok: false, status: "blocked", message: refusal }));
      const isLive = order.mode === "live";
      // Paper orders never wait for approval, and only live ones sent straight away may time out.
      if (!isLive || !world.config.mcpLiveApproval) return announce(add(send(order, { mayTimeOut: isLive })));
      const waiting = add({ ok: false, status: "pending", message: "Waits for your approval." });
      const summary = agentOrderSummary({ ...waiting, price: waiting.priceCents });
      return announce(waiting, `${summary} with practice money.`);
    },

    decide(id, approve) {
      // The computer may just have woken, with the next check yet to come.
      expireOld();
      const order = log.find(id);
      if (order?.status !== "pending") return { ok: false, message: `Order #${id} no longer waits for you.` };
      // Rejecting comes before the checks of mode and agent, so a waiting order can be dismissed
      // even in Paper.
      if (!approve) {
        log.change({ ...order, status: "rejected", message: "You rejected it." });
        return { ok: true, message: `Order #${id} was rejected. Nothing was sent.` };
      }
      if (world.config.accountMode !== "live") {
        return { ok: false, message: "The app is in Paper now, so this can only be rejected." };
      }
      // Looked up afresh, because the agent may have been changed, switched off or deleted while
      // the order waited.
      const agent = enabledAgents(world.config).find((candidate) => candidate.id === order.agentId);
      const isStillLive = agent !== undefined && modeOf(world, agent) === "live";
      const refusal = isStillLive ? findRefusal(order, agent) : "Its agent no longer trades live.";
      const outcome = refusal
        ? { ok: false, status: "blocked", message: refusal }
        : send(order, { mayTimeOut: false });
      // A fill becomes "approved" and gets the time of sending, which can fall on a later day than
      // the draft. A blocked or refused outcome keeps its own status.
      const { ok, message } = announce(
        log.change({
          ...order,
          ...outcome,
          ...(outcome.ok && { status: "approved", sentAt: world.nowIso() }),
        }),
      );
      return { ok, message };
    },

    // The ok tells that the question is settled, not that the order was filled. A second call
    // finds another status and returns false.
    settleUnknown(id) {
      const order = log.find(id);
      if (order?.status !== "unknown") return { ok: false, message: `Order #${id} is settled already.` };
      const placed = findPlaced(order);
      const outcome = placed ? readOutcome(placed) : neverArrived;
      log.change({ ...order, ...outcome });
      return { ok: true, message: outcome.message };
    },
  };
}

/**
 * FAK fills what it can at once and drops the rest, so less than the size may be filled.
 */
function requestOf(order: Omit<AgentOrder, "id">): ExchangeRequest {
  const { mode, agentId, conditionId, side, action, priceCents, size } = order;
  const account = accountOf(mode, agentId);
  return { account, origin: "ai", conditionId, side, action, priceCents, size, orderType: "FAK" };
}

function accountOf(mode: AgentOrder["mode"], agentId: string): AccountName {
  return mode === "live" ? "wallet" : paperAccountOf(agentId);
}

/**
 * The zero replaces the amount that the order held while its outcome was unknown.
 */
const neverArrived: Outcome = {
  ok: false,
  status: "refused",
  message: "The practice exchange never received this order.",
  committedUsd: 0,
};

/**
 * A partial fill counts as ok: 3 of 10 is enough. The undefined status then clears an earlier
 * "unknown". A buy of $4.10 with a fee of $0.05 commits $4.15, a sale nothing.
 */
function readOutcome(placed: ExchangeOrder): Outcome {
  const { action, filledSize, amountUsd, feeUsd } = placed;
  const ok = filledSize > 0;
  return {
    ok,
    status: ok ? undefined : "refused",
    message: describePlaced(placed),
    committedUsd: action === "buy" ? roundCents(amountUsd + feeUsd) : 0,
    exchangeId: placed.id,
  };
}
