/*
 * Reports on the crypto engine for the pages: its overall status, what holds each coin back, and
 * the trades it has settled. The figures come from the bet store, the wallet and the settings at
 * the time of the call, and nothing here changes them. The status and the conditions share one
 * reading of the trading state, so they can't disagree on whether real bets may go out.
 */
import type { Crypto15mStatus, CryptoTradeRecord } from "#model/engine/crypto";
import type { CryptoTradingStatus } from "#model/engine/tradingStatus";
import { pickCoins } from "../../markets/coinPrices";
import { sumUsd } from "../../money/dollars";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { considerCoin } from "./considerCoin";
import { describeBet, isHeld } from "./cryptoBet";
import { findHaltReason } from "./haltReason";
import { findCryptoIdleReason } from "./idleReason";
import { createCalibrationWatch } from "./modelCalibration";
import { expectPriceCents, sizeBet } from "./sizeBet";

const RECENT_BETS = 60;

export function describeCryptoStatus(world: World): Crypto15mStatus {
  const { config, markets } = world;
  const store = world.part(createBetStore);
  const strategies = store.tallyStrategies();
  // Totals are added up from the tallies per strategy, so they match the list by strategy further
  // down.
  const sum = (figure: "wins" | "losses" | "pnlUsd") => sumUsd(strategies, ({ figures }) => figures[figure]);
  const [wins, losses] = [sum("wins"), sum("losses")];
  const state = readTradingState(world);
  // No particular window is meant here, so the size is worked out at an expected price instead of
  // a real ask. The current streak counts, as it does when a bet is planned.
  const sizing = sizeBet(
    config,
    world.exchange.freeCashUsd("wallet"),
    expectPriceCents(config),
    store.streak(),
  );
  // The open count takes in real bets when live and simulated ones otherwise, while the list of
  // open bets holds both kinds.
  const isLive = config.accountMode === "live";
  const recent = store.listResolved().slice(0, RECENT_BETS);
  return {
    ...state,
    orderSize: config.crypto15mOrderSize,
    maxConcurrent: config.crypto15mMaxConcurrent,
    env: config.network,
    sizing: state.authed ? sizing : { ...sizing, balanceUsd: null },
    stats: {
      openCount: store.listOpen().filter((bet) => isHeld(bet) && bet.isSimulated !== isLive).length,
      wins,
      losses,
      realizedPnlUsd: sum("pnlUsd"),
      total: wins + losses,
    },
    open: store.listOpen().map((bet) => describeBet(bet, markets)),
    recent: recent.map((bet) => describeBet(bet, markets)),
    modelCalibration: world.part(createCalibrationWatch).read(),
    byStrategy: strategies.map(({ strategy, figures }) => ({
      strategy: strategy ?? "directional",
      wins: figures.wins,
      n: figures.wins + figures.losses,
      pnl_usd: figures.pnlUsd,
      fees_usd: figures.feesUsd,
    })),
  };
}

/** Whether real bets can go out, and if not, why. */
function readTradingState(world: World) {
  const { crypto15mEnabled: enabled, accountMode } = world.config;
  const authed = world.wallet.isConnected();
  const [haltReason, idleReason] = [findHaltReason(world), findCryptoIdleReason(world)];
  // Real bets need all five conditions. In Paper this is false even when no reason is given,
  // because the account mode alone rules it out.
  const trading = enabled && authed && accountMode === "live" && !haltReason && !idleReason;
  return { enabled, authed, trading, haltReason, idleReason };
}

/** Why the crypto engine holds each coin back at this moment. */
export function describeCryptoConditions(world: World): CryptoTradingStatus {
  const { config } = world;
  // The flag is taken out of the state so that it goes on under the name of live and not twice.
  const { trading, ...state } = readTradingState(world);
  const blockReasons: Record<string, string> = {};
  // Only the coins picked in the settings are considered. One that nothing holds back gets no key,
  // so an empty record means that each picked coin could be bet on.
  for (const coin of pickCoins(config.crypto15mAssets)) {
    const { reason } = considerCoin(world, coin);
    if (reason) blockReasons[coin] = reason;
  }
  return {
    ...state,
    live: trading,
    env: config.network,
    blockReasons,
  };
}

/** Newest first; bets that were only simulated are left out, as no money moved. */
export function listCryptoTrades(world: World, limit: number): CryptoTradeRecord[] {
  const settled = world.part(createBetStore).listSettled();
  return settled.slice(0, limit).map((bet) => ({
    id: bet.id,
    asset: bet.asset,
    side: bet.side,
    strategy: bet.strategy,
    filledContracts: bet.filledContracts,
    avgEntryCents: bet.avgEntryCents,
    exitReason: bet.exitReason,
    status: bet.status,
    pnlUsd: bet.pnlUsd,
    createdAt: bet.createdAt,
    resolvedAt: bet.resolvedAt,
  }));
}
