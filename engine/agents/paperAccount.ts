/*
 * Describes an agent's paper account and sells off its positions. Both functions find the account
 * by the name that paperAccountOf gives, which the ledger and the exchange share.
 */
import type { AgentPaperAccount, AgentPaperClosing } from "#model/engine/mcp";
import { findSide } from "../money/sideKey";
import { describeHolding } from "../portfolio/describeHolding";
import type { World } from "../world/world";
import { paperAccountOf } from "./agentBooks";

/** The paper money of one agent; `limit` is the most orders to list. */
export function describePaperAccount(world: World, agentId: string, limit: number): AgentPaperAccount {
  const name = paperAccountOf(agentId);
  const account = world.ledger.account(name);
  const { realizedUsd, unrealizedUsd } = account.totals();
  // Offline, the unrealized result is null rather than a number, while the realized one is still
  // shown.
  return {
    portfolio: {
      realizedPnlUsd: realizedUsd,
      totalUnrealizedPnlUsd: world.config.terminalOfflineMode ? null : unrealizedUsd,
      positions: account.holdings().map((holding) => describeHolding(world, name, holding)),
    },
    orders: { orders: world.exchange.orders(name, limit) },
  };
}

/** Sells whatever the agent holds on paper at the best bid. */
export function closePaperPositions(world: World, agentId: string): AgentPaperClosing {
  const account = paperAccountOf(agentId);
  const held = world.ledger.account(account).holdings();
  for (const { conditionId, side, size } of held) {
    // Without a book or a bid the limit is 0. The order is fill-and-kill: what finds no buyer at
    // once isn't left resting in the book.
    const priceCents = world.exchange.book(conditionId, side)?.bestBid ?? 0;
    const order = { conditionId, side, action: "sell", priceCents, size, orderType: "FAK" } as const;
    world.exchange.place({ ...order, account, origin: "manual" });
  }
  const open = world.ledger.account(account).holdings();
  // A position that was sold only in part still counts as open. With 3 held and 1 left, the
  // message says 2 of 3 and ok is false.
  const closed = held.filter((holding) => !findSide(open, holding));
  const rest = open.length > 0 ? ` Nobody buys all of the other ${open.length} at the bid right now.` : "";
  return {
    ok: open.length === 0,
    message: `Closed ${closed.length} of ${held.length} practice position(s) at the bid.${rest}`,
    closed,
    open,
  };
}
