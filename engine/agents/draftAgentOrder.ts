/*
 * Turns an agent's request into the log entry for an order, without an id and with the result
 * fields still at "not sent": not ok, no message, no exchange id.
 */
import type { AgentMode } from "#model/agents/agentRecord";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderAction } from "#model/engine/terminalOrders";
import type { Market } from "../markets/market";
import { amountOf } from "../money/dollars";
import type { AgentClient } from "./agentClients";
import type { AgentOrder } from "./agentOrderLog";

/** What an agent asks for. */
export interface AgentOrderRequest {
  market: Market;
  action: OrderAction;
  side: ContractSide;
  size: number;
  priceCents: number;
}

/** An order that nothing has happened to yet. */
export function draftAgentOrder(
  { agent, client }: AgentClient,
  { market, ...request }: AgentOrderRequest,
  mode: AgentMode,
  at: number,
): Omit<AgentOrder, "id"> {
  // The market itself is left out of the entry; its id and title stand for it. Only buys commit
  // money: 10 contracts at 40¢ commit $4, a sell 0.
  return {
    ...request,
    at: new Date(at).toISOString(),
    mode,
    conditionId: market.conditionId,
    title: market.title,
    committedUsd: request.action === "buy" ? amountOf(request.size, request.priceCents) : 0,
    agentId: agent.id,
    client,
    ok: false,
    message: "",
    exchangeId: null,
  };
}
