/*
 * Writes prices, amounts and the outcome of a placed order as sentences for the user.
 */
import type { OrderAction } from "#model/engine/terminalOrders";
import type { ExchangeOrder } from "../money/exchangeOrder";

/** A tenth of a cent only where there is one. */
export function formatCents(cents: number): string {
  // Rounds to tenths: 12.34 becomes 12.3¢, and 54.96 becomes 55¢ without a trailing zero.
  return `${Math.round(cents * 10) / 10}¢`;
}

export function formatUsd(usd: number): string {
  return usd.toLocaleString("en-US", { style: "currency", currency: "USD" });
}

/**
 * The third form names the other party: a buy fails when nobody sells.
 */
const words: Record<OrderAction, { done: string; order: string; others: string }> = {
  buy: { done: "Bought", order: "buy", others: "sells" },
  sell: { done: "Sold", order: "sell", others: "buys" },
};

/** What became of an order right after it was placed. Whoever sent it needs no title to know the market. */
export function describePlaced(order: ExchangeOrder, title?: string | null): string {
  // An error comes first, because a refused order has nothing filled and would otherwise read as
  // one that found no taker.
  const { account, action, size, filledSize, avgFillCents, priceCents, orderType, isWorking, error } = order;
  if (error) return error;
  const side = order.side.toUpperCase();
  const { done, order: wish, others } = words[action];
  const limit = formatCents(priceCents);
  if (filledSize === 0) {
    if (isWorking) return `Your order to ${wish} ${size} ${side} went on the book at ${limit}.`;
    // A FOK order needs its full size at once, so the size belongs to the reason. Other orders
    // would have taken any number.
    const wanted = orderType === "FOK" ? `${size} ${side}` : side;
    return `Nobody ${others} ${wanted} at ${limit} or better right now, so nothing was ${done.toLowerCase()}.`;
  }
  const money = account === "paper" ? "paper" : "practice";
  // With 20 of 50 filled this reads "20 of 50", and the ending tells whether the other 30 rest on
  // the book or were dropped.
  const amount = filledSize === size ? size : `${filledSize} of ${size}`;
  const price = formatCents(avgFillCents ?? priceCents);
  const market = title ? ` in "${title}"` : "";
  const result = `${done} ${amount} ${side} at ${price}${market} with ${money} money`;
  if (filledSize === size) return `${result}.`;
  return isWorking ? `${result}; the rest went on the book at ${limit}.` : `${result}; nobody took the rest.`;
}
