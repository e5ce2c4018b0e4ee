import type { OrderPreview, OrderRequest } from "#model/engine/terminalOrders";
import { OFFLINE_NOTE } from "../marketData/describeMarket";
import { amountOf, roundCents } from "../money/dollars";
import type { OrderEstimate } from "../money/exchange";
import { type ExchangeRequest, SMALLEST_ORDER } from "../money/exchangeOrder";
import { MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import { formatCents, formatUsd } from "./orderTexts";
import { readNumber, readOrder } from "./readOrder";
import { tradingAccount } from "./tradingAccount";

/** An order that takes more of what is on offer than this would move a real book. */
const LARGE_SHARE = 0.25;
/** A price that moves as much within these seconds is a fast one. */
const FAST_MOVE_CENTS = 2;
const RECENT_SEC = 10;

export function previewOrder(world: World, order: Partial<OrderRequest> | undefined): OrderPreview {
  const request = readOrder(world, order);
  const { conditionId, side, action, priceCents, size } = request;
  const estimate = world.exchange.estimate(request);
  const blockers = listBlockers(world, request, estimate);
  const book = world.config.terminalOfflineMode ? null : world.exchange.book(conditionId, side);
  const touchCents = (action === "buy" ? book?.bestAsk : book?.bestBid) ?? null;
  const isPriced = touchCents !== null;
  const costUsd = amountOf(size, priceCents);
  return {
    conditionId,
    side,
    action,
    priceCents,
    requestedPriceCents: readNumber(order?.priceCents),
    size,
    requestedSize: readNumber(order?.size),
    // What the limit allows: the book may move before the order arrives, but it never costs more than this.
    costUsd,
    fillableSize: isPriced ? estimate.fillableSize : null,
    estimatedAvgCents: isPriced ? estimate.avgCents : null,
    slippageCents:
      isPriced && estimate.avgCents !== null ? roundCents(Math.abs(estimate.avgCents - touchCents)) : null,
    feeUsd: isPriced ? estimate.feeUsd : null,
    maxPayoutUsd: action === "buy" ? roundCents(size) : costUsd,
    maxLossUsd: action === "buy" ? roundCents(costUsd + estimate.feeUsd) : 0,
    tickSize: estimate.tickCents,
    minOrderSize: SMALLEST_ORDER,
    bestBidCents: book?.bestBid ?? null,
    bestAskCents: book?.bestAsk ?? null,
    crossesNow: isPriced ? estimate.fillableSize > 0 : null,
    availableUsd: isReachable(world, request) ? world.exchange.freeCashUsd(request.account) : null,
    paper: tradingAccount(world) === "paper",
    warnings:
      blockers.length > 0 ? [] : listWarnings(world, request, estimate, readNumber(order?.priceCents)),
    blockers,
  };
}

/** Why the order can't be sent, in words for the user. */
function listBlockers(world: World, request: ExchangeRequest, estimate: OrderEstimate): string[] {
  const { account, action, priceCents } = request;
  if (world.config.terminalOfflineMode) return [OFFLINE_NOTE];
  if (priceCents < 1 || priceCents > 99) return ["The price must lie between 1¢ and 99¢."];
  if (estimate.blockers.length > 0) return estimate.blockers;
  const freeUsd = world.exchange.freeCashUsd(account);
  const neededUsd = roundCents(estimate.amountUsd + estimate.feeUsd);
  return action === "buy" && neededUsd > freeUsd
    ? [`This order costs ${formatUsd(neededUsd)} with its fee, and ${formatUsd(freeUsd)} is free.`]
    : [];
}

function listWarnings(
  world: World,
  request: ExchangeRequest,
  estimate: OrderEstimate,
  typedCents: number,
): string[] {
  const { conditionId, side, action, priceCents, size, orderType } = request;
  const { fillableSize } = estimate;
  const warnings: string[] = [];
  if (priceCents !== typedCents) {
    warnings.push(
      `This market moves in steps of ${formatCents(estimate.tickCents ?? 1)}, so your price becomes ${formatCents(priceCents)}.`,
    );
  }
  if (orderType !== "GTC" && fillableSize < size) {
    const found = fillableSize === 0 ? "Nothing" : `Only ${fillableSize} of ${size}`;
    const rest =
      orderType === "FOK" || fillableSize === 0 ? "the order would be killed" : "the rest would be killed";
    warnings.push(`${found} can be filled at your price now: ${rest}.`);
  }
  const hurry = orderType !== "GTC" && fillableSize > 0 ? explainHurry(world, request) : null;
  if (hurry) {
    const room =
      action === "buy"
        ? "A higher limit gives it room, and you still pay only what is asked."
        : "A lower limit gives it room, and you still get all that is bid.";
    warnings.push(`${hurry}, so your order may find nobody. ${room}`);
  }
  const book = world.exchange.book(conditionId, side);
  const offered = (action === "buy" ? book?.asks : book?.bids)?.at(-1)?.cumulative ?? 0;
  if (fillableSize > offered * LARGE_SHARE) {
    const share = Math.round((fillableSize / offered) * 100);
    warnings.push(
      `This order takes ${share}% of all contracts on offer, so a real book would move against you.`,
    );
  }
  return warnings;
}

/** Why the price may have left the limit before the order arrives. */
function explainHurry(world: World, { conditionId, side }: ExchangeRequest): string | null {
  const market = world.markets.find(conditionId);
  if (!market) return null;
  if (market.closesAt - world.now() < MINUTE_MS) return "This market closes within a minute";
  const prices = Array.from(
    { length: RECENT_SEC },
    (_, secondsAgo) => world.markets.quote(market, side, world.now() - secondsAgo * 1000).midCents,
  );
  const movedCents = Math.max(...prices) - Math.min(...prices);
  return movedCents < FAST_MOVE_CENTS
    ? null
    : `This price moved by ${formatCents(movedCents)} within seconds`;
}

/** Paper needs no wallet. */
function isReachable(world: World, { account }: ExchangeRequest): boolean {
  return account === "paper" || world.wallet.isConnected();
}
