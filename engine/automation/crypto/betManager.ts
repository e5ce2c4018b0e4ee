/*
 * Sends each crypto bet as an order, real or simulated, and follows it until it is sold, settled
 * or dropped. Opening a bet stores a draft at once and sends its order a moment later; after that
 * a one-second upkeep, the exchange's updates and config changes move it on. Bets are plain values
 * in the store, so each step builds a changed copy and replaces the stored one by id. While an
 * order rests, the bet's `orderId` is the link between the two, and it has to be cleared before
 * the order is cancelled.
 */
import type { CryptoExitReason, CryptoSide } from "#model/engine/crypto";
import type { OrderType } from "#model/engine/terminalOrders";
import { mayEnter } from "../../bot/entrySwitches";
import { pickCoins } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";
import { amountOf, roundCents } from "../../money/dollars";
import type { ExchangeRequest } from "../../money/exchangeOrder";
import { formatCents } from "../../orders/orderTexts";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import type { CryptoBet } from "./cryptoBet";
import { draftBet, dropBet, fillBet, isHeld, isWaiting, SETTLING_MS, sellBet, settleBet } from "./cryptoBet";
import { readWindow } from "./cryptoSnapshot";
import { isInsideHours, strategyNames, strategyOf } from "./entryDecision";
import { findExit } from "./exitRules";
import { findBreaker, hasLostDay } from "./haltReason";
import { trackManualSales } from "./manualSales";
import { planBet, readCapCents } from "./planBet";
import { contractSides, type WindowReading } from "./windowReading";

/** From the decision to the exchange. */
const ORDER_DELAY_MS = [600, 2500] as const;

/**
 * What the caller decides about an order; sendBetOrder adds market, side, account and origin.
 */
type BetOrder = Pick<ExchangeRequest, "action" | "priceCents" | "size" | "orderType">;

interface BetOrderResult {
  filledSize: number;
  avgCents: number;
  feeUsd: number;
  /** Set while the order rests */
  orderId: string | null;
  error: string | null;
}

/** Stands for the exchange's order while a simulated one rests. */
const SIMULATED_ORDER = "practised";

/** Takes each bet from the order to its result. */
export function createBetManager(world: World) {
  const { markets, exchange } = world;
  const store = world.part(createBetStore);
  const random = world.random.fork("crypto bets");
  const isLive = () => world.config.accountMode === "live";
  // The hours in the settings are compared with the UTC hour, whatever the machine's time zone.
  const isInHours = () => isInsideHours(world.config, new Date(world.now()).getUTCHours());

  // `size` is what was newly bought, not the order's total. The caller passes the bet with the
  // `orderId` it shall have from now on.
  function fill(bet: CryptoBet, size: number, cents: number, feeUsd: number): void {
    store.replace(fillBet(bet, size, cents, feeUsd));
    const name = bet.isSimulated ? "Simulated bet" : "Bet";
    const bought = `${size} ${bet.side.toUpperCase()} at ${formatCents(cents)}`;
    world.log("INFO", "trader", `${name} on ${bet.ticker} filled: ${bought}`);
  }

  /** Every bet that is sent passes here. */
  function buy(bet: CryptoBet, limitCents: number, orderType: OrderType): void {
    const order = planBet(world, bet, limitCents, orderType);
    if ("refusal" in order) {
      store.replace(dropBet(bet, world.now(), order.exitReason));
      world.log("INFO", "trader", `Bet on ${bet.ticker} not sent: ${order.refusal}`);
      return;
    }
    // The bet takes over the price and size really asked for, because watchResting and the store's
    // exposureUsd read them while nothing has been bought.
    const sent = { ...bet, entryLimitCents: order.priceCents, targetContracts: order.size };
    const { filledSize, avgCents, feeUsd, orderId, error } = sendBetOrder(world, sent, order);
    // Anything bought counts as a fill, even while the rest of the order still rests. With nothing
    // bought, a resting order keeps the bet waiting, and otherwise the bet is dropped.
    if (filledSize > 0) fill({ ...sent, orderId }, filledSize, avgCents, feeUsd);
    else if (orderId) store.replace({ ...sent, orderId });
    else store.replace(dropBet(sent, world.now(), error ? null : "no_liquidity", error));
  }

  /** The order arrives a moment after the decision, when the price may have moved. */
  function arrive(id: number): void {
    // The bet is looked up again because it may have been dropped or changed during the delay. If
    // its coin has moved on to another window, nothing is sent and the upkeep deals with the bet.
    const bet = store.listOpen().find((open) => open.id === id);
    const reading = bet && readWindow(world, bet.asset);
    if (!bet || reading?.market.conditionId !== bet.conditionId) return;
    // A maker order joins the bid and may rest. The other style takes what is offered up to the
    // limit fixed when the bet was drafted, and lets the remainder go.
    if (world.config.crypto15mEntryStyle === "maker") buy(bet, reading.quote(bet.side).bidCents, "GTC");
    else buy(bet, bet.entryLimitCents ?? 99, "FAK");
  }

  /** Cancels a resting order; the bet forgets it first, so that the cancellation ends nothing else. */
  function release(bet: CryptoBet): CryptoBet {
    // The update handler finds bets by `orderId`. Were the order cancelled first, its update could
    // still match this bet and drop it there with another reason.
    const released = { ...bet, orderId: null };
    store.replace(released);
    if (bet.orderId) exchange.cancel(bet.orderId);
    return released;
  }

  function giveUp(bet: CryptoBet, reason: CryptoExitReason | null): void {
    store.replace(dropBet(release(bet), world.now(), reason));
  }

  /** Takes back what has not been bought yet; what is held stays. */
  function withdraw(bet: CryptoBet, reason: CryptoExitReason | null = null): void {
    if (isWaiting(bet)) giveUp(bet, reason);
    else if (bet.orderId) release(bet);
  }

  function watchResting(bet: CryptoBet, market: Market): void {
    if (!bet.orderId) return;
    // A lead of 0 minutes switches the deadline off. With a lead of 2, it applies once two minutes
    // or less remain before the close.
    const { crypto15mMakerCancelMin: leadMin, crypto15mMakerEscalate: isPatienceOver } = world.config;
    const limitCents = bet.entryLimitCents ?? 0;
    // A simulated order fills whole, at its own limit and without a fee, once the ask is below
    // that limit: with a limit of 40, an ask of 40 changes nothing and 39 fills it.
    if (bet.isSimulated && markets.quote(market, contractSides[bet.side]).askCents < limitCents) {
      fill({ ...bet, orderId: null }, bet.targetContracts, limitCents, 0);
    } else if (leadMin > 0 && market.closesAt - world.now() <= leadMin * MINUTE_MS) {
      // The old order is released before the new one goes out, so that the two can't both buy. If
      // buy is refused or finds nothing, it drops the bet itself.
      if (isPatienceOver) buy(release(bet), 99, "FAK");
      else giveUp(bet, "unfilled_expired");
    }
  }

  function watchHeld(bet: CryptoBet, market: Market): void {
    // Real contracts are sold only in Live with the wallet connected; simulated ones need neither.
    if (!bet.isSimulated && !(isLive() && world.wallet.isConnected())) return;
    const side = contractSides[bet.side];
    const { bidCents } = markets.quote(market, side);
    const reason = findExit(world.config, { entryCents: bet.avgEntryCents ?? 0, bidCents });
    if (!reason) return;
    // The user's resting order may offer some of the contracts, or all.
    const freeSize = bet.isSimulated
      ? Number.POSITIVE_INFINITY
      : exchange.freeSize("wallet", bet.conditionId, side);
    // What is left of the entry order goes first, so that it doesn't buy more while the bet is
    // being sold. If nothing can be sold now, the bet stays held and the next upkeep tries again
    // while the reason lasts.
    const released = release(bet);
    if (freeSize === 0) return;
    const order = {
      action: "sell",
      priceCents: bidCents,
      size: Math.min(bet.filledContracts, freeSize),
      orderType: "FAK",
    } as const;
    const { filledSize: size, avgCents, feeUsd } = sendBetOrder(world, released, order);
    if (size === 0) return;
    // Net of the fee: 10 contracts at 62 cents with a fee of $0.15 bring $6.05. `size` may be less
    // than what was offered for sale.
    const proceedsUsd = roundCents(amountOf(size, avgCents) - feeUsd);
    store.replace(sellBet({ ...bet, orderId: null }, { at: world.now(), size, proceedsUsd, reason }));
  }

  const withdrawAll = () => {
    for (const bet of store.listOpen()) withdraw(bet);
  };

  world.upkeep(1000, () => {
    // The day's stop trips also at a moment at which no bet waits.
    const canFill = store.listOpen().some((bet) => isWaiting(bet) || bet.orderId);
    // Breakers and hours matter only while something can still be bought. A withdrawal leaves held
    // contracts alone, so exits and settlement below continue during a halt.
    if (hasLostDay(world) || (canFill && (findBreaker(world) || !isInHours()))) withdrawAll();
    for (const bet of store.listOpen()) {
      const market = markets.find(bet.conditionId);
      if (!market) continue;
      // After the close, a bet without contracts expires at once, while a held one waits another
      // SETTLING_MS for its result.
      if (markets.isOpen(market)) (isHeld(bet) ? watchHeld : watchResting)(bet, market);
      else if (isWaiting(bet)) giveUp(bet, "unfilled_expired");
      else if (world.now() >= market.closesAt + SETTLING_MS) {
        store.replace(settleBet(bet, market, markets, world.now()));
      }
    }
  });

  exchange.onUpdate(({ id, isWorking, filledSize, priceCents, error }) => {
    const bet = store.listOpen().find(({ orderId }) => orderId === id);
    if (!bet) return;
    const orderId = isWorking ? id : null;
    // The update carries the order's total so far: with 30 filled and 20 already on the bet, 10
    // are new.
    const newSize = filledSize - bet.filledContracts;
    if (newSize > 0) fill({ ...bet, orderId }, newSize, priceCents, 0);
    else if (isWorking) return;
    else if (isHeld(bet)) store.replace({ ...bet, orderId });
    else {
      // The order has ended with nothing bought, so there is no position to keep.
      const reason = isLive() ? (error ? "unfilled_expired" : null) : "paper_pulled";
      store.replace(dropBet(bet, world.now(), reason));
    }
  });

  /** Whether the settings still trade its coin, in windows of its length, at this hour and at its price. */
  function isWanted(bet: CryptoBet): boolean {
    const { asset, conditionId, orderId, entryLimitCents } = bet;
    const isCoinOn = pickCoins(world.config.crypto15mAssets).includes(asset);
    // The cap is held only against an order that already rests. A bet still on its way is planned
    // again in buy.
    const isTooDear = orderId !== null && (entryLimitCents ?? 0) > readCapCents(world, bet);
    const isInWindow = readWindow(world, asset).market.conditionId === conditionId;
    return isCoinOn && isInWindow && isInHours() && !isTooDear;
  }

  trackManualSales(world);
  world.onConfig((config) => {
    for (const bet of store.listOpen()) {
      // In Live, simulated bets go entirely, even with contracts on them. The other branch takes
      // back only what is not bought yet.
      if (isLive() && bet.isSimulated) giveUp(bet, "paper_removed");
      else if (!mayEnter(config, "crypto15m", bet.isSimulated) || !isWanted(bet))
        withdraw(bet, isLive() || bet.isSimulated ? null : "paper_pulled");
    }
  });

  return {
    withdrawAll,
    open(reading: WindowReading, side: CryptoSide, contracts: number): void {
      // The setting is in dollars: with 0.03 and an ask of 55 cents, the limit becomes 58. It
      // never exceeds 99.
      const markupCents = world.config.crypto15mEntryDiff * 100;
      const bet = draftBet(reading, {
        side,
        strategy: strategyNames[strategyOf(world.config)],
        isSimulated: !isLive(),
        entryLimitCents: Math.min(99, Math.round(reading.quote(side).askCents + markupCents)),
        targetContracts: contracts,
      });
      // The store gives the id first, since the timer carries nothing else. During the delay a
      // real bet already counts in exposureUsd.
      for (const { id } of store.add([bet])) world.after(random.between(...ORDER_DELAY_MS), () => arrive(id));
    },
  };
}

/** Trades for a bet. A simulated order is priced from the same book, but never reaches the exchange. */
function sendBetOrder({ exchange }: World, bet: CryptoBet, order: BetOrder): BetOrderResult {
  const { conditionId, isSimulated } = bet;
  const side = contractSides[bet.side];
  const request: ExchangeRequest = { ...order, conditionId, side, account: "wallet", origin: "crypto15m" };
  if (isSimulated) {
    const { fillableSize, avgCents, feeUsd } = exchange.estimate(request);
    // Only a GTC order that finds nothing at once rests. After a partial fill, the simulated
    // remainder is let go.
    const isResting = order.orderType === "GTC" && fillableSize === 0;
    const orderId = isResting ? SIMULATED_ORDER : null;
    return { filledSize: fillableSize, avgCents: avgCents ?? 0, feeUsd, orderId, error: null };
  }
  const { id, isWorking, filledSize, avgFillCents, feeUsd, error } = exchange.place(request);
  return { filledSize, avgCents: avgFillCents ?? 0, feeUsd, orderId: isWorking ? id : null, error };
}
