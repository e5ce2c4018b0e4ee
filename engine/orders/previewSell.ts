/*
 * Estimates what selling a position of the current account would bring at this moment. The request
 * is cut down to the contracts that are free, a price limit is derived from the best bid, and the
 * exchange estimates the fill at that limit. The resulting figures are then set against the cost
 * of the holding to give a profit or loss. Reasons why there is nothing to sell replace the
 * blockers of the estimate, and the finished preview is also what `sendSell` takes its size and
 * limit from.
 */
import type { Complete } from "#model/engine/maybe";
import type { OrderRequest, SellPreview, SellPreviewRequest } from "#model/engine/terminalOrders";
import { OFFLINE_NOTE } from "../marketData/describeMarket";
import { roundCents } from "../money/dollars";
import { type ExchangeRequest, SMALLEST_ORDER } from "../money/exchangeOrder";
import type { Holding } from "../money/ledger";
import { describeHolding, nameContracts } from "../portfolio/describeHolding";
import type { World } from "../world/world";
import { readNumber, readOrder } from "./readOrder";
import { tradingAccount } from "./tradingAccount";

const DEFAULT_SLIPPAGE_CENTS = 5;
const LOWEST_PRICE_CENTS = 0.1;

/**
 * What closing a position of the current account would bring, with nothing sold below `lowestCents`; without a size the
 * whole position is priced.
 */
export function previewSell(
  world: World,
  order: Partial<SellPreviewRequest> | undefined,
  lowestCents = 0,
): Complete<SellPreview> {
  const account = tradingAccount(world);
  // The action and the account are forced, so whatever the page sent for them has no effect. The
  // price read here doesn't matter either, since `priceSell` replaces it with its limit.
  const asked: ExchangeRequest = {
    ...readOrder(world, { ...order, action: "sell" } as Partial<OrderRequest>),
    account,
  };
  const { conditionId, side } = asked;
  const market = world.markets.find(conditionId);
  const holding = world.ledger.account(account).holding(conditionId, side);
  const freeSize = world.exchange.freeSize(account, conditionId, side);
  // Only a size that isn't a number means the whole position. `sellPosition` therefore turns a
  // missing size into 0 first, which prices no contracts instead of all of them.
  const requestedSize = typeof order?.size === "number" ? order.size : null;
  // With 20 held and 8 of them offered elsewhere, 12 are free: a request for 15 is priced as 12
  // and gets the warning below.
  const size = requestedSize === null ? freeSize : Math.min(asked.size, freeSize);
  // Left out, the slippage is 5¢. A negative number or a value of another type becomes 0, so the
  // limit can't rise above the best bid through it.
  const maxSlippageCents = Math.max(0, readNumber(order?.maxSlippageCents ?? DEFAULT_SLIPPAGE_CENTS));
  const { blockers, ...figures } = priceSell(world, { ...asked, size }, maxSlippageCents, lowestCents);
  const resolvedOutcome = market && world.markets.outcome(market);

  return {
    ...nameContracts(world, asked),
    paper: account === "paper",
    positionSize: holding?.size ?? 0,
    requestedSize,
    size,
    maxSlippageCents,
    ...figures,
    ...describeBasis(world, holding, figures),
    settled: resolvedOutcome !== null,
    resolvedOutcome,
    minOrderSize: SMALLEST_ORDER,
    warnings:
      freeSize > 0 && (requestedSize ?? 0) > freeSize
        ? [`Only ${freeSize} of them are yours to sell now.`]
        : [],
    blockers: explainNothingToSell() ?? blockers,
    note: "An estimate from the book at this moment. What finds no buyer within your limit stays yours.",
  };

  function explainNothingToSell(): string[] | null {
    // The order matters: a resolved market is named before a missing holding, and a missing
    // holding before contracts tied up in a resting order, which would also leave 0 free.
    if (resolvedOutcome) return ["This market has resolved, so there is no book to sell into."];
    if (!holding) return ["You hold none of these contracts."];
    return freeSize === 0 ? ["A resting order offers all of these contracts. Cancel it first."] : null;
  }
}

type SellFigures = Pick<
  Complete<SellPreview>,
  | "fillableSize"
  | "bestBidCents"
  | "limitCents"
  | "estimatedAvgCents"
  | "worstFillCents"
  | "proceedsUsd"
  | "feeUsd"
  | "netProceedsUsd"
  | "tickSize"
  | "blockers"
>;

/** Walks the bids down to the cap. */
function priceSell(
  world: World,
  request: ExchangeRequest,
  maxSlippageCents: number,
  lowestCents: number,
): SellFigures {
  const isOffline = world.config.terminalOfflineMode;
  const bestBidCents = isOffline ? null : world.exchange.book(request.conditionId, request.side)?.bestBid;
  // A book without bids leaves the figures null but adds no blocker; being offline does add one.
  if (typeof bestBidCents !== "number") return { ...unpriced, blockers: isOffline ? [OFFLINE_NOTE] : [] };
  // Rounded to a tenth of a cent, so no binary remainder gets into the limit. A bid of 52.3¢ with
  // 5¢ of slippage gives 47.3¢. A bid of 3¢ gives -2¢, which is raised to 0.1¢, or to
  // `lowestCents` if that is higher.
  const cappedCents = Math.round((bestBidCents - maxSlippageCents) * 10) / 10;
  const limitCents = Math.max(LOWEST_PRICE_CENTS, lowestCents, cappedCents);
  const { fillableSize, avgCents, amountUsd, feeUsd, tickCents, blockers } = world.exchange.estimate({
    ...request,
    priceCents: limitCents,
  });
  return {
    fillableSize,
    bestBidCents,
    limitCents,
    estimatedAvgCents: avgCents,
    worstFillCents: limitCents,
    proceedsUsd: amountUsd,
    feeUsd,
    netProceedsUsd: roundCents(amountUsd - feeUsd),
    tickSize: tickCents,
    blockers,
  };
}

/**
 * Has no `blockers`, because the caller adds its own. It may stand below `priceSell`, which reads
 * it only when called.
 */
const unpriced = {
  fillableSize: null,
  bestBidCents: null,
  limitCents: null,
  estimatedAvgCents: null,
  worstFillCents: null,
  proceedsUsd: null,
  feeUsd: null,
  netProceedsUsd: null,
  tickSize: null,
};

type Basis = "avgCostCents" | "basisSource" | "costBasisUsd" | "estimatedPnlUsd" | "markCents";

/** What the contracts had cost, and so what selling them would win or lose. */
function describeBasis(
  world: World,
  holding: Holding | null,
  { fillableSize, netProceedsUsd }: Pick<Complete<SellPreview>, "fillableSize" | "netProceedsUsd">,
): Pick<Complete<SellPreview>, Basis> {
  if (!holding) {
    return {
      avgCostCents: null,
      basisSource: null,
      costBasisUsd: null,
      estimatedPnlUsd: null,
      markCents: null,
    };
  }
  const { avgCostCents, basisSource, markCents } = describeHolding(world, tradingAccount(world), holding);
  // Only the part that finds buyers is charged with its share of the cost. If 20 contracts cost
  // $10.00 and 8 can be filled, the basis is $4.00, and net proceeds of $4.40 make a profit of
  // $0.40.
  const costBasisUsd =
    fillableSize === null ? null : roundCents((holding.costUsd * fillableSize) / holding.size);
  const estimatedPnlUsd =
    netProceedsUsd === null || costBasisUsd === null ? null : roundCents(netProceedsUsd - costBasisUsd);
  return { avgCostCents, basisSource, costBasisUsd, estimatedPnlUsd, markCents };
}
