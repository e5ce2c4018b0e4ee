import type { OrderAction } from "#model/engine/terminalOrders";
import { amountOf, roundCents } from "./dollars";
import { SMALLEST_ORDER } from "./exchangeOrder";

interface OrderFacts {
  action: OrderAction;
  priceCents: number;
  size: number;
  /** Why the account may not trade at all. */
  accountRefusal: string | null;
  /** Steps of the market's prices; null for a market that isn't listed. */
  tickCents: number | null;
  isOpen: boolean;
  /** Contracts of this side that can be sold. */
  freeSize: number;
  freeCashUsd: number;
  /** Of the part that fills at once. */
  feeUsd: number;
}

/** Why an order can't be sent; empty when it can. */
export function findOrderBlockers(facts: OrderFacts): string[] {
  const { action, priceCents, size, tickCents, freeSize, freeCashUsd } = facts;
  if (facts.accountRefusal) return [facts.accountRefusal];
  if (tickCents === null) return ["The practice exchange does not list this market."];
  if (!facts.isOpen) return ["This market is closed for trading."];

  const isWholeHolding = action === "sell" && size > 0 && size === freeSize;
  const mistakes: string[] = [];
  if (!(priceCents > 0 && priceCents < 100)) {
    mistakes.push(`The price must lie between ${tickCents}¢ and ${100 - tickCents}¢.`);
  }
  if (!(size >= SMALLEST_ORDER || isWholeHolding)) {
    mistakes.push(`The smallest order is ${SMALLEST_ORDER} contracts.`);
  }
  if (mistakes.length > 0) return mistakes;

  if (action === "sell") {
    return size > freeSize ? [`You can sell ${freeSize} of these contracts, not ${size}.`] : [];
  }
  const neededUsd = roundCents(amountOf(size, priceCents) + facts.feeUsd);
  return neededUsd > freeCashUsd
    ? [`This order can cost $${neededUsd.toFixed(2)}, and $${freeCashUsd.toFixed(2)} is free.`]
    : [];
}
