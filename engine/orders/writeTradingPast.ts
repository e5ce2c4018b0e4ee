/*
 * Draws past trades for both accounts, turns each into one or two filled orders and adds some
 * orders that never filled. The exchange has to record them first, because the ledgers import
 * fills made from the orders it returns, with their ids. The wallet's trades also become
 * positions, built from the trades themselves and not from the orders. A single random source runs
 * through all draws, so the same seed gives the same past only while the draws keep their
 * sequence.
 */
import { draftPosition } from "../bot/draftPosition";
import { fillPosition, type PositionDraft, sellContracts, settlePosition } from "../bot/positionRecord";
import { amountOf, roundCents, takerFeeUsd } from "../money/dollars";
import { draftOrder, type ExchangeOrder, fillOrder, type OrderDraft } from "../money/exchangeOrder";
import { RandomSource } from "../world/randomSource";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import { type Deal, drawOpenTrade, drawPastTrades, type PastTrade } from "./pastTrades";
import type { ManualAccount } from "./tradingAccount";

const accounts: ManualAccount[] = ["paper", "wallet"];

/**
 * Orders without a fill: what can go wrong, and what still rests on a book. No page may put that down to the user, nor to
 * an engine, which takes its own back while it is off.
 */
const unfilledOrders: [account: ManualAccount, traits: Partial<OrderDraft>][] = [
  ["wallet", { status: "rejected", size: 2, error: "The smallest order is 5 contracts." }],
  ["wallet", { status: "unmatched" }],
  ["wallet", { status: "error", error: "The exchange did not answer in time. Look at your fills first." }],
  ["wallet", { status: "canceled", orderType: "GTC" }],
  ["paper", { status: "unfilled", orderType: "FOK" }],
  ["paper", { status: "canceled", orderType: "GTC" }],
  ["wallet", { orderType: "GTC", isWorking: true, origin: "unknown" }],
  ["wallet", { orderType: "GTC", isWorking: true, origin: "external" }],
  ["wallet", { orderType: "GTC", isWorking: true, origin: "external" }],
  ["paper", { orderType: "GTC", isWorking: true, origin: "unknown" }],
];

/** Gives both accounts of the user a month of orders, fills and positions, so that no page begins empty. */
export function writeTradingPast(world: World): void {
  const random = new RandomSource(world.seed ^ 0x4a9d);
  // Paper is drawn before the wallet, and the unfilled orders after both; swapping them changes
  // what each gets from the same seed.
  const trades = accounts.flatMap((account) =>
    drawPastTrades(world, random, account).map((trade) => ({ account, trade })),
  );
  const orders = [
    ...trades.flatMap(({ account, trade }) => listOrders(account, trade)),
    ...unfilledOrders.flatMap(([account, traits]) => drawUnfilled(world, random, account, traits)),
  ];
  // The drafts come account by account, with a sale right behind its buy, so they are sorted into
  // one timeline before they are recorded.
  const placed = world.exchange.record(orders.toSorted((a, b) => a.createdAt - b.createdAt));
  for (const account of accounts) {
    // Rejected, canceled and resting orders stay with the exchange only; a ledger must not count
    // contracts that were never traded.
    const filled = placed.filter((order) => order.account === account && order.filledSize > 0);
    world.ledger.account(account).importPast(filled.map(describeFill));
  }
  const inWallet = trades.filter(({ account }) => account === "wallet");
  world.positions.importPast(inWallet.map(({ trade }) => describePosition(world, trade)));
}

function listOrders(account: ManualAccount, trade: PastTrade): OrderDraft[] {
  const { origin, size, bought, sold } = trade;
  const fill = (action: "buy" | "sell", deal: Deal): OrderDraft => {
    // The spread comes first, so that the trade's own origin and action replace the "manual" and
    // "buy" that every draft starts with.
    const order = { ...draftPastOrder(account, trade, deal), origin, action };
    return fillOrder(order, size, deal.priceCents, takerFeeUsd(size, deal.priceCents));
  };
  // A trade without a sale yields just its buy, and those contracts stay in the account or wait
  // for the market's outcome.
  return [fill("buy", bought), ...(sold ? [fill("sell", sold)] : [])];
}

/** Priced well below the market, so that nobody takes it soon; none when no market suits. */
function drawUnfilled(
  world: World,
  random: RandomSource,
  account: ManualAccount,
  traits: Partial<OrderDraft>,
): OrderDraft[] {
  const at = world.past.to - random.between(1, 40) * HOUR_MS;
  const trade = drawOpenTrade(world, random, at);
  if (!trade) return [];
  // The quote is that of the end of the past, not of the time the order was placed, because a
  // resting order has to lie below the bid at that later point.
  const { bidCents } = world.markets.quote(trade.market, trade.side, world.past.to);
  // A bid of 37¢ gives 29.6, so the order is priced at 29¢. A bid of 1¢ would round down to 0, and
  // the lower bound lifts it back to 1¢.
  const priceCents = Math.max(1, Math.floor(bidCents * 0.8));
  // The traits are spread last, so that a size of 2 or a type of GTC wins over what was drafted.
  return [{ ...draftPastOrder(account, trade, { at, priceCents }), ...traits }];
}

function draftPastOrder(
  account: ManualAccount,
  { market, side, size }: PastTrade,
  { at, priceCents }: Deal,
): OrderDraft {
  const { conditionId } = market;
  const order = { account, conditionId, side, size, priceCents } as const;
  return draftOrder({ ...order, origin: "manual", action: "buy", orderType: "FAK" }, at);
}

/**
 * The fill's size is what was filled, not what was ordered.
 */
function describeFill({ id: orderId, createdAt: at, filledSize: size, ...order }: ExchangeOrder) {
  const { origin, conditionId, side, action, priceCents, feeUsd } = order;
  return { at, orderId, origin, conditionId, side, action, size, priceCents, feeUsd };
}

/** The engines list what the user holds as found in the wallet. */
function describePosition(world: World, trade: PastTrade): PositionDraft {
  const { market, side, size, bought, sold } = trade;
  const { priceCents } = bought;
  const found = { source: "external", market, side, contracts: size, limitCents: priceCents } as const;
  const draft = draftPosition(found, new Date(bought.at).toISOString());
  const position = fillPosition(
    { ...draft, status: "filled" },
    size,
    priceCents,
    takerFeeUsd(size, priceCents),
  );
  if (sold) {
    // The fee is taken off before the proceeds are rounded. The whole size is sold at once, so no
    // part of the position is left over.
    const proceedsUsd = roundCents(amountOf(size, sold.priceCents) - takerFeeUsd(size, sold.priceCents));
    return sellContracts(position, size, proceedsUsd, new Date(sold.at).toISOString());
  }
  // Unsold contracts remain an open position only while their market is open; in a closed one the
  // position is settled.
  return world.markets.isOpen(market) ? position : settlePosition(position, market, world.markets);
}
