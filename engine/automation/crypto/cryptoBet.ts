import type { CryptoExitReason, CryptoPositionRecord, CryptoSide } from "#model/engine/crypto";
import type { Complete } from "#model/engine/maybe";
import type { PracticeCoin } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";
import type { MarketDirectory } from "../../markets/marketDirectory";
import { amountOf, roundCents } from "../../money/dollars";
import { sellPart } from "../../money/sellPart";
import { MINUTE_MS } from "../../world/time";
import { contractSides, type WindowReading } from "./windowReading";

/** One bet of the crypto engine. Its market's price, and whether it is settling, are worked out when it is read. */
export interface CryptoBet
  extends Omit<Complete<CryptoPositionRecord>, "network" | "direction" | "settling"> {
  asset: PracticeCoin;
  side: CryptoSide;
  conditionId: string;
  /** Empty for a plain bet on the favorite. */
  strategy: string | null;
  /** Only simulated, because the app is in Paper. */
  isSimulated: boolean;
  /** "settled" once it was held to the end, "canceled" when nothing was ever bought. */
  status: "submitted" | "partial" | "filled" | "canceled" | "error" | "settled";
  /** The exchange's order while it rests. */
  orderId: string | null;
  feeUsd: number;
}

/** How long the settlement of a closed window takes to arrive. */
export const SETTLING_MS = 25_000;
/** Settlements found later than this were missed, such as while the engine was off. */
const MISSED_MS = 10 * MINUTE_MS;

/** A bet that nothing has happened to yet. */
export function draftBet(
  { coin, market, at }: WindowReading,
  plan: Pick<CryptoBet, "side" | "strategy" | "isSimulated" | "entryLimitCents" | "targetContracts">,
): Omit<CryptoBet, "id"> {
  return {
    ...plan,
    createdAt: new Date(at).toISOString(),
    asset: coin,
    conditionId: market.conditionId,
    ticker: market.ticker,
    status: "submitted",
    orderId: null,
    filledContracts: 0,
    avgEntryCents: null,
    costUsd: 0,
    feeUsd: 0,
    exitReason: null,
    error: null,
    resolved: false,
    resolvedAt: null,
    outcomeCorrect: null,
    pnlUsd: null,
  };
}

export function isHeld(bet: CryptoBet): boolean {
  return !bet.resolved && bet.filledContracts > 0;
}

/** Sent, or about to be, and nothing bought yet. */
export function isWaiting(bet: CryptoBet): boolean {
  return !bet.resolved && bet.filledContracts === 0;
}

export function describeBet(bet: CryptoBet, markets: MarketDirectory): Complete<CryptoPositionRecord> {
  const { conditionId, isSimulated, orderId, feeUsd, strategy, ...record } = bet;
  const market = bet.resolved ? null : markets.find(conditionId);
  const markCents = market && markets.quote(market, contractSides[bet.side]).midCents;
  return {
    ...record,
    network: "mainnet",
    direction: bet.side,
    status: isSimulated && bet.status !== "canceled" ? "dry_run" : bet.status,
    settling: market !== null && !markets.isOpen(market) && isHeld(bet),
    pnlUsd:
      markCents !== null && isHeld(bet)
        ? roundCents((bet.pnlUsd ?? 0) + amountOf(bet.filledContracts, markCents) - bet.costUsd - feeUsd)
        : bet.pnlUsd,
  };
}

/** The bet after contracts were bought for it. */
export function fillBet(bet: CryptoBet, size: number, avgCents: number, feeUsd: number): CryptoBet {
  const filledContracts = bet.filledContracts + size;
  const costUsd = roundCents(bet.costUsd + amountOf(size, avgCents));
  return {
    ...bet,
    filledContracts,
    costUsd,
    avgEntryCents: Math.round((costUsd / filledContracts) * 1000) / 10,
    feeUsd: roundCents(bet.feeUsd + feeUsd),
    status: filledContracts >= bet.targetContracts ? "filled" : "partial",
  };
}

/** The bet when nothing was bought for it. */
export function dropBet(
  bet: CryptoBet,
  at: number,
  exitReason: CryptoExitReason | null,
  error: string | null = null,
): CryptoBet {
  const resolvedAt = new Date(at).toISOString();
  return {
    ...bet,
    orderId: null,
    resolved: true,
    resolvedAt,
    exitReason,
    error,
    status: error ? "error" : "canceled",
  };
}

/** The bet after contracts were sold before the window closed; it ends with the last of them. */
export function sellBet(
  bet: CryptoBet,
  sale: { at: number; size: number; proceedsUsd: number; reason: CryptoExitReason | null },
): CryptoBet {
  const { at, size, proceedsUsd, reason } = sale;
  const sold = { ...bet, ...sellPart(bet, size, proceedsUsd) };
  if (size < bet.filledContracts) return sold;
  return {
    ...sold,
    status: "settled",
    orderId: null,
    resolved: true,
    resolvedAt: new Date(at).toISOString(),
    exitReason: reason,
  };
}

/** The bet once its window's outcome has arrived. */
export function settleBet(bet: CryptoBet, market: Market, markets: MarketDirectory, now: number): CryptoBet {
  const isWon = markets.outcome(market, market.closesAt) === contractSides[bet.side];
  const settled = sellBet(bet, {
    at: market.closesAt + SETTLING_MS,
    size: bet.filledContracts,
    proceedsUsd: isWon ? bet.filledContracts : 0,
    reason: now - market.closesAt > MISSED_MS ? "settlement_reconciled" : null,
  });
  return { ...settled, outcomeCorrect: isWon ? 1 : 0 };
}
