import type { Crypto15mStatus, CryptoStrategyResult, CryptoTradeRecord } from "#model/engine/crypto";
import type { CryptoTradingStatus } from "#model/engine/tradingStatus";
import { tallyResults } from "../../bot/tallyResults";
import { pickCoins } from "../../markets/coinPrices";
import { sumUsd } from "../../money/dollars";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { considerCoin } from "./considerCoin";
import { type CryptoBet, describeBet, isHeld } from "./cryptoBet";
import { findHaltReason } from "./haltReason";
import { findCryptoIdleReason } from "./idleReason";
import { createCalibrationWatch } from "./modelCalibration";
import { expectPriceCents, sizeBet } from "./sizeBet";

const RECENT_BETS = 60;

export function describeCryptoStatus(world: World): Crypto15mStatus {
  const { config, markets } = world;
  const store = world.part(createBetStore);
  const settled = store.listSettled();
  const { wins, losses, pnlUsd: realizedPnlUsd } = tallyResults(settled);
  const standing = readStanding(world);
  const sizing = sizeBet(
    config,
    world.exchange.freeCashUsd("wallet"),
    expectPriceCents(config),
    store.streak(),
  );
  const isLive = config.accountMode === "live";
  const recent = store.listResolved().slice(0, RECENT_BETS);
  return {
    ...standing,
    orderSize: config.crypto15mOrderSize,
    maxConcurrent: config.crypto15mMaxConcurrent,
    env: config.network,
    sizing: standing.authed ? sizing : { ...sizing, balanceUsd: null },
    stats: {
      openCount: store.listOpen().filter((bet) => isHeld(bet) && bet.isSimulated !== isLive).length,
      wins,
      losses,
      realizedPnlUsd,
      total: settled.length,
    },
    open: store.listOpen().map((bet) => describeBet(bet, markets)),
    recent: recent.map((bet) => describeBet(bet, markets)),
    modelCalibration: world.part(createCalibrationWatch).read(),
    byStrategy: addUpStrategies(settled),
  };
}

/** Whether real bets can go out, and if not, why. */
function readStanding(world: World) {
  const { crypto15mEnabled: enabled, accountMode } = world.config;
  const authed = world.wallet.isConnected();
  const [haltReason, idleReason] = [findHaltReason(world), findCryptoIdleReason(world)];
  const trading = enabled && authed && accountMode === "live" && !haltReason && !idleReason;
  return { enabled, authed, trading, haltReason, idleReason };
}

/** Why the crypto engine holds each coin back at this moment. */
export function describeCryptoConditions(world: World): CryptoTradingStatus {
  const { config } = world;
  const { trading, ...standing } = readStanding(world);
  const blockReasons: Record<string, string> = {};
  for (const coin of pickCoins(config.crypto15mAssets)) {
    const { reason } = considerCoin(world, coin);
    if (reason) blockReasons[coin] = reason;
  }
  return {
    ...standing,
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

function addUpStrategies(settled: readonly CryptoBet[]): CryptoStrategyResult[] {
  return [...new Set(settled.map(({ strategy }) => strategy))].map((strategy) => {
    const bets = settled.filter((bet) => bet.strategy === strategy);
    const { wins, pnlUsd } = tallyResults(bets);
    return {
      strategy: strategy ?? "directional",
      wins,
      n: bets.length,
      pnl_usd: pnlUsd,
      fees_usd: sumUsd(bets, ({ feeUsd }) => feeUsd),
    };
  });
}
