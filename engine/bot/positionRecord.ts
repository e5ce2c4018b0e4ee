import type { BotPosition } from "#model/engine/ledger";
import type { Complete } from "#model/engine/maybe";
import type { Market } from "../markets/market";
import type { MarketDirectory } from "../markets/marketDirectory";
import { amountOf, roundCents } from "../money/dollars";
import { sellPart } from "../money/sellPart";
import { HOUR_MS } from "../world/time";
import type { WorldCore } from "../world/worldCore";

/** A position as it is kept. What follows from the market's price is worked out when it is read. */
export interface PositionRecord extends Omit<Complete<BotPosition>, "markPriceCents" | "livePnlUsd"> {
  conditionId: string;
  /** The exchange's order, for a position that was really sent. */
  orderId: string | null;
  feeUsd: number;
}

/** Not numbered yet. */
export type PositionDraft = Omit<PositionRecord, "id">;

/** Sent, on its way or simulated, and not over. */
export function isUnsettled({ resolved, status }: Pick<PositionRecord, "resolved" | "status">): boolean {
  return !resolved && ["submitted", "partial", "filled", "dry_run"].includes(status);
}

/** Decided, while its order has yet to leave. */
export function isUnsent({ resolved, status, orderId, filledContracts }: PositionRecord): boolean {
  return !resolved && ["submitted", "dry_run"].includes(status) && orderId === null && filledContracts === 0;
}

export function holdsContracts(position: PositionRecord): boolean {
  return !position.resolved && position.filledContracts > 0 && position.status !== "gone";
}

export function isSimulated({ status }: PositionDraft): boolean {
  return status === "dry_run";
}

/** Opened by an engine with real money: neither simulated nor found in the wallet. */
export function isBotTrade(position: PositionRecord): boolean {
  return !isSimulated(position) && position.signalSource !== "external";
}

/** Milliseconds. An open position counts as updated at least once an hour, so that it is always among the newest. */
export function lastUpdateOf(
  position: Pick<PositionRecord, "lastUpdated" | "createdAt" | "resolved" | "status">,
  now: number,
): number {
  const at = Date.parse(position.lastUpdated ?? position.createdAt);
  return isUnsettled(position) ? Math.max(at, now - (now % HOUR_MS)) : at;
}

export function describePosition(
  { conditionId, orderId, feeUsd, ...position }: PositionRecord,
  { markets, now }: WorldCore,
): Complete<BotPosition> {
  const market = position.resolved ? null : markets.find(conditionId);
  const markPriceCents = market && markets.quote(market, position.direction).midCents;
  return {
    ...position,
    lastUpdated: new Date(lastUpdateOf(position, now())).toISOString(),
    markPriceCents,
    livePnlUsd:
      markPriceCents === null || position.costUsd === null || position.filledContracts === 0
        ? null
        : roundCents(amountOf(position.filledContracts, markPriceCents) - position.costUsd),
  };
}

/** The position as a wallet order, or a simulated one, filled it. */
export function fillPosition(
  position: PositionDraft,
  contracts: number,
  priceCents: number,
  feeUsd: number,
): PositionDraft {
  return {
    ...position,
    filledContracts: contracts,
    avgFillPriceCents: priceCents,
    costUsd: amountOf(contracts, priceCents),
    feeUsd,
  };
}

/** The position once its market has closed. */
export function settlePosition<Position extends PositionDraft>(
  position: Position,
  market: Market,
  markets: MarketDirectory,
): Position {
  const { filledContracts, direction } = position;
  const isWon = markets.outcome(market, market.closesAt) === direction;
  const payoutUsd = isWon ? roundCents(filledContracts) : 0;
  const settledAt = Math.max(market.closesAt, Date.parse(position.createdAt));
  const settled = sellContracts(position, filledContracts, payoutUsd, new Date(settledAt).toISOString());
  // A simulated one is told from real money by its status.
  const status = isSimulated(position) ? position.status : "settled";
  return { ...settled, status, outcomeCorrect: isWon ? 1 : 0 };
}

/** The position after contracts of it were sold; it ends with the last of them. */
export function sellContracts<Position extends PositionDraft>(
  position: Position,
  size: number,
  proceedsUsd: number,
  at: string,
): Position {
  const isOver = size >= position.filledContracts;
  return {
    ...position,
    ...sellPart(position, size, proceedsUsd),
    lastUpdated: at,
    ...(isOver && { resolved: true, resolvedAt: at }),
  };
}
