import type { OrderAction } from "#model/engine/terminalOrders";
import { amountOf, roundCents } from "./dollars";
import { SMALLEST_ORDER } from "./exchangeOrder";

interface OrderFacts {
  action: OrderAction;
  priceCents: number;
  size: number;
  /** Why the account may not trade at all. */
  accountRefusal: string | null;
  market: "open" | "closed" | "unknown";
  /** Contracts of this side that can be sold. */
  freeSize: number;
  freeCashUsd: number;
  /** Of the part that fills at once. */
  feeUsd: number;
}

/** Why an order can't be sent; empty when it can. */
export function findOrderBlockers(facts: OrderFacts): string[] {
  const { action, priceCents, size, freeSize, freeCashUsd } = facts;
  if (facts.accountRefusal) return [facts.accountRefusal];
  if (facts.market === "unknown") return ["The practice exchange does not list this market."];
  if (facts.market === "closed") return ["This market is closed for trading."];

  const isWholeHolding = action === "sell" && size > 0 && size === freeSize;
  const mistakes: string[] = [];
  if (!(priceCents > 0 && priceCents < 100)) mistakes.push("The price must lie between 0 and 100 cents.");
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
