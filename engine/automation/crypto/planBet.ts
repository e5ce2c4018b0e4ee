import type { CryptoExitReason, CryptoSide } from "#model/engine/crypto";
import type { OrderType } from "#model/engine/terminalOrders";
import { dropFloatError } from "#model/values/dropFloatError";
import { countAffordable } from "../../money/dollars";
import { type ExchangeRequest, SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { findBetRefusal } from "./considerCoin";
import type { CryptoBet } from "./cryptoBet";
import { readWindow } from "./cryptoSnapshot";
import { strategyNames } from "./entryDecision";
import { sizeBet } from "./sizeBet";
import { contractSides, oppositeOf } from "./windowReading";

interface BetRefusal {
  /** In words for the log. */
  refusal: string;
  /** As the list of bets names it; null where it has no name for it. */
  exitReason: CryptoExitReason | null;
}

/** The order of a bet as the settings allow it at this moment, at this price or a better one, or why they don't. */
export function planBet(
  world: World,
  bet: CryptoBet,
  wantedCents: number,
  orderType: OrderType,
): ExchangeRequest | BetRefusal {
  const { config, exchange, markets } = world;
  const refusal = findBetRefusal(world, bet.id);
  if (refusal) return { refusal, exitReason: null };

  const capCents = readCapCents(world, bet);
  const market = markets.find(bet.conditionId);
  const readAskCents = (side: CryptoSide) =>
    market ? markets.quote(market, contractSides[side]).askCents : 0;
  const favorite = findFavorite(bet);
  if (favorite && readAskCents(favorite) < config.crypto15mEntryThreshold * 100)
    return { refusal: "the favorite fell below your floor", exitReason: "favorite_flipped" };
  if (bet.strategy !== strategyNames.paired && readAskCents(bet.side) > capCents)
    return { refusal: "above your cap", exitReason: "above_cap" };

  const order: ExchangeRequest = {
    account: "wallet",
    origin: "crypto15m",
    conditionId: bet.conditionId,
    side: contractSides[bet.side],
    action: "buy",
    priceCents: Math.min(wantedCents, capCents),
    size: bet.targetContracts,
    orderType,
  };
  const paidCents = exchange.estimate(order).avgCents ?? order.priceCents;
  const streak = world.part(createBetStore).streak();
  const cashUsd = exchange.freeCashUsd("wallet");
  const { estContracts } = sizeBet(config, cashUsd, paidCents, streak);
  const size = Math.min(order.size, estContracts, countAffordable(cashUsd, order.priceCents));
  if (size < SMALLEST_ORDER) return { refusal: "below the smallest order", exitReason: null };
  return { ...order, size };
}

/** The side that the bet follows or fades; null when it goes by no favorite. */
function findFavorite({ strategy, side }: CryptoBet): CryptoSide | null {
  if (strategy === strategyNames.contrarian) return oppositeOf(side);
  return strategy === strategyNames.favorite ? side : null;
}

/** The most that a contract may cost. Both sides of a pair also share a cap: what the other one costs is gone from it. */
export function readCapCents(world: World, { id, strategy, conditionId, side, asset }: CryptoBet): number {
  const { crypto15mEntryMax, crypto15mPairedMaxCombinedCents, crypto15mEntryStyle } = world.config;
  const capCents = dropFloatError(crypto15mEntryMax * 100);
  if (strategy !== strategyNames.paired) return capCents;
  const open = world.part(createBetStore).listOpen();
  const other = open.find((bet) => bet.conditionId === conditionId && bet.id !== id);
  const restingCents = other?.orderId ? other.entryLimitCents : null;
  const { askCents, bidCents } = readWindow(world, asset).quote(oppositeOf(side));
  const offeredCents = crypto15mEntryStyle === "maker" ? bidCents : askCents;
  const leftCents = crypto15mPairedMaxCombinedCents - (other?.avgEntryCents ?? restingCents ?? offeredCents);
  return Math.min(capCents, dropFloatError(leftCents));
}
