import type { BotPosition } from "../../model/engine/ledger";
import type { Market } from "../markets/market";
import type { MarketDirectory } from "../markets/marketDirectory";
import { amountOf, roundCents } from "../money/dollars";

/** A position as it is kept. What follows from the market's price is worked out when it is read. */
export interface PositionRecord extends Omit<BotPosition, "markPriceCents" | "livePnlUsd"> {
  conditionId: string;
  /** The exchange's order, for a position that was really sent. */
  orderId: string | null;
  feeUsd: number;
}

export function holdsContracts(position: PositionRecord): boolean {
  return !position.resolved && position.filledContracts > 0 && position.status !== "gone";
}

export function isSimulated(position: PositionRecord): boolean {
  return position.status === "dry_run";
}

export function describePosition(
  { conditionId, orderId, feeUsd, ...position }: PositionRecord,
  markets: MarketDirectory,
): BotPosition {
  const market = position.resolved ? null : markets.find(conditionId);
  const markPriceCents = market && markets.quote(market, position.direction).midCents;
  return {
    ...position,
    markPriceCents,
    livePnlUsd:
      markPriceCents === null || position.costUsd === null || position.filledContracts === 0
        ? null
        : roundCents(amountOf(position.filledContracts, markPriceCents) - position.costUsd),
  };
}

/** The position once its market has closed. */
export function settlePosition(
  position: PositionRecord,
  market: Market,
  markets: MarketDirectory,
): PositionRecord {
  const isWon = markets.outcome(market, market.closesAt) === position.direction;
  const payoutUsd = isWon ? roundCents(position.filledContracts) : 0;
  const resolvedAt = new Date(market.closesAt).toISOString();
  return { ...closePosition(position, payoutUsd, resolvedAt), outcomeCorrect: isWon ? 1 : 0 };
}

/** The position after its last contracts brought this much; what it held stays readable. */
export function closePosition(position: PositionRecord, proceedsUsd: number, at: string): PositionRecord {
  const { pnlUsd, costUsd, feeUsd } = position;
  return {
    ...position,
    resolved: true,
    resolvedAt: at,
    lastUpdated: at,
    pnlUsd: roundCents((pnlUsd ?? 0) + proceedsUsd - (costUsd ?? 0) - feeUsd),
  };
}

/** The position after a part of its contracts was sold. */
export function shrinkPosition(
  position: PositionRecord,
  size: number,
  proceedsUsd: number,
  at: string,
): PositionRecord {
  if (size >= position.filledContracts) return closePosition(position, proceedsUsd, at);
  const share = size / position.filledContracts;
  const soldCostUsd = roundCents((position.costUsd ?? 0) * share);
  const soldFeeUsd = roundCents(position.feeUsd * share);
  return {
    ...position,
    lastUpdated: at,
    filledContracts: position.filledContracts - size,
    costUsd: roundCents((position.costUsd ?? 0) - soldCostUsd),
    feeUsd: roundCents(position.feeUsd - soldFeeUsd),
    pnlUsd: roundCents((position.pnlUsd ?? 0) + proceedsUsd - soldCostUsd - soldFeeUsd),
  };
}
