/*
 * Prices an order before it is sent and says what stands in its way. The raw input becomes an
 * exchange request, the exchange estimates its fill, and that one estimate feeds the blockers, the
 * figures and the warnings. Blockers are worked out first, because warnings are gathered only when
 * nothing blocks the order. The same function serves the page and the last check before placing,
 * which differ in the time they allow and in whether a replaced order is looked for.
 */
import type { OrderPreview, OrderRequest } from "#model/engine/terminalOrders";
import { OFFLINE_NOTE } from "../marketData/describeMarket";
import { amountOf, roundCents } from "../money/dollars";
import type { OrderEstimate } from "../money/exchange";
import {
  type ExchangeOrder,
  type ExchangeRequest,
  SMALLEST_ORDER,
  unfilledSize,
} from "../money/exchangeOrder";
import { sideKey } from "../money/sideKey";
import type { World } from "../world/world";
import { formatCents, formatUsd } from "./orderTexts";
import { readNumber, readOrder } from "./readOrder";
import { createStandingInstructions } from "./standingInstructions";
import { tradingAccount } from "./tradingAccount";

/** An order that takes more of what is on offer than this would move a real book. */
const LARGE_SHARE = 0.25;
/** To read a preview and confirm it. */
const CONFIRMED_WITHIN_MS = 6000;

export function previewOrder(
  world: World,
  order: Partial<OrderRequest> | undefined,
  isPlacing = false,
): OrderPreview {
  const request = readOrder(world, order);
  const { conditionId, side, action, priceCents, size } = request;
  // A resting order of the same size is set aside only while previewing. At placing it counts in
  // full, so an old order that was not cancelled can still block the new one.
  const replaces = isPlacing ? undefined : findReplaced(world, request);
  const estimate = world.exchange.estimate(request, world.now(), replaces);
  const blockers = listBlockers(world, request, estimate, isPlacing ? 0 : CONFIRMED_WITHIN_MS, replaces);
  const book = world.config.terminalOfflineMode ? null : world.exchange.book(conditionId, side);
  // A buyer meets the lowest ask and a seller the highest bid; slippage is measured from this
  // price.
  const touchCents = (action === "buy" ? book?.bestAsk : book?.bestBid) ?? null;
  // Offline, or with nobody on the other side, fill size, average, slippage, fee and crossing are
  // reported as null, which means unknown and not zero.
  const isPriced = touchCents !== null;
  // For 10 contracts at 45¢ a buy costs $4.50, can pay out $10.00 and can lose $4.50 plus the fee.
  // For a sell this amount is the payout, and the loss is 0.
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
      blockers.length > 0
        ? []
        : [
            ...listWarnings(world, request, estimate, readNumber(order?.priceCents)),
            ...listConflicts(world, request, estimate, replaces),
          ],
    blockers,
  };
}

/**
 * A reprice asks for the price of the new order while the old one still rests, and can't name it. Orders on paper
 * aren't repriced.
 */
function findReplaced({ exchange }: World, request: ExchangeRequest): ExchangeOrder | undefined {
  const { account, action, size, orderType } = request;
  // The old order is recognised by its action, its contracts and an unfilled rest equal to the new
  // size. If 10 were ordered and 4 filled, a FAK order for 6 matches it and one for 10 doesn't.
  if (account !== "wallet" || orderType !== "FAK") return undefined;
  return exchange
    .working(account)
    .find(
      (order) =>
        order.action === action && sideKey(order) === sideKey(request) && unfilledSize(order) === size,
    );
}

/** Why the order can't be sent, in words for the user. */
function listBlockers(
  world: World,
  request: ExchangeRequest,
  estimate: OrderEstimate,
  arrivesWithinMs: number,
  replaces?: ExchangeOrder,
): string[] {
  const { account, action, conditionId } = request;
  // The first check that fails gives the answer, so the money is not looked at for an order that
  // can't be sent anyway.
  if (world.config.terminalOfflineMode) return [OFFLINE_NOTE];
  if (estimate.blockers.length > 0) return estimate.blockers;
  // A market that isn't found counts as closed at 0 and is blocked. One that closes in 5 seconds
  // is blocked in a preview, which adds 6000 ms, but not at placing, which adds none.
  if ((world.markets.find(conditionId)?.closesAt ?? 0) <= world.now() + arrivesWithinMs) {
    return ["This market closes within seconds, too soon for another order."];
  }
  const freeUsd = world.exchange.freeCashUsd(account, replaces);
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
  // Compares with the price as typed, before rounding: a buy at 45.3¢ on a 1¢ tick becomes 45¢ and
  // is announced here.
  if (priceCents !== typedCents) {
    warnings.push(
      `This market moves in steps of ${formatCents(estimate.tickCents ?? 1)}, so your price becomes ${formatCents(priceCents)}.`,
    );
  }
  // With 4 of 10 fillable, FAK loses the other 6 while FOK loses the whole order. GTC is left out
  // because its rest stays in the book.
  if (orderType !== "GTC" && fillableSize < size) {
    const found = fillableSize === 0 ? "Nothing" : `Only ${fillableSize} of ${size}`;
    const rest =
      orderType === "FOK" || fillableSize === 0 ? "the order would be killed" : "the rest would be killed";
    warnings.push(`${found} can be filled at your price now: ${rest}.`);
  }
  const book = world.exchange.book(conditionId, side);
  // The cumulative size of the last level stands for the whole depth of that side. An empty side
  // gives 0, and a fill of 0 is not above it, so the share below isn't divided by zero. With 100
  // on offer, 25 gives no warning and 30 is reported as 30%.
  const offered = (action === "buy" ? book?.asks : book?.bids)?.at(-1)?.cumulative ?? 0;
  if (fillableSize > offered * LARGE_SHARE) {
    const share = Math.round((fillableSize / offered) * 100);
    warnings.push(
      `This order takes ${share}% of all contracts on offer, so a real book would move against you.`,
    );
  }
  return warnings;
}

/** What the user has to know of other orders for the same contracts. */
function listConflicts(
  world: World,
  request: ExchangeRequest,
  { fillableSize }: OrderEstimate,
  replaces?: ExchangeOrder,
): string[] {
  // The first estimate set the old order aside. If the same request is blocked without that, the
  // old order is what stands in the way.
  if (replaces && world.exchange.estimate(request).blockers.length > 0) {
    return ["Your resting order of the same size has to be cancelled first."];
  }
  const { account, action, orderType, size } = request;
  const instructions = world.part(createStandingInstructions);
  if (action === "buy") return instructions.explainSales(account, request);
  // A sell that leaves no rest holds nothing back from standing instructions; only the unfilled
  // part of a GTC order keeps contracts tied up.
  if (orderType !== "GTC" || fillableSize >= size) return [];
  return instructions
    .nameHeldBack(account, request, size)
    .map((name) => `Your ${name} can't sell these contracts while this order rests.`);
}

/** Paper needs no wallet. */
function isReachable(world: World, { account }: ExchangeRequest): boolean {
  return account === "paper" || world.wallet.isConnected();
}
