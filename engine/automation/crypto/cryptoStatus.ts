import type { Crypto15mStatus, CryptoStrategyResult, CryptoTradeRecord } from "../../../model/engine/crypto";
import { roundCents } from "../../money/dollars";
import type { World } from "../../world/world";
import { createBetBook, sumPnl } from "./betBook";
import { type CryptoBet, describeBet, isHeld } from "./cryptoBet";
import { findHaltReason } from "./haltReason";
import { createCalibrationWatch } from "./modelCalibration";
import { expectPriceCents, sizeBet } from "./sizeBet";

const RECENT_BETS = 60;

export function describeCryptoStatus(world: World): Crypto15mStatus {
  const { config, markets } = world;
  const book = world.part(createBetBook);
  const settled = book.listSettled();
  const wins = settled.filter(({ outcomeCorrect }) => outcomeCorrect === 1).length;
  const authed = world.wallet.isConnected();
  const haltReason = findHaltReason(world);
  const recent = book
    .list()
    .filter((bet) => bet.resolved)
    .sort((a, b) => (b.resolvedAt ?? "").localeCompare(a.resolvedAt ?? ""));
  return {
    enabled: config.crypto15mEnabled,
    authed,
    trading: config.crypto15mEnabled && authed && config.accountMode === "live" && haltReason === null,
    orderSize: config.crypto15mOrderSize,
    maxConcurrent: config.crypto15mMaxConcurrent,
    env: config.network,
    sizing: sizeBet(config, world.exchange.freeCashUsd("wallet"), expectPriceCents(config), book.streak()),
    stats: {
      openCount: book.listOpen().filter((bet) => isHeld(bet) && !bet.isSimulated).length,
      wins,
      losses: settled.length - wins,
      realizedPnlUsd: sumPnl(settled),
      total: settled.length,
    },
    open: book.listOpen().map((bet) => describeBet(bet, markets)),
    recent: recent.slice(0, RECENT_BETS).map((bet) => describeBet(bet, markets)),
    haltReason,
    modelCalibration: world.part(createCalibrationWatch).read(),
    byStrategy: addUpStrategies(settled),
  };
}

/** Newest first; bets that were only practised are left out, as they won and lost nothing. */
export function listCryptoTrades(world: World, limit: number): CryptoTradeRecord[] {
  const settled = world.part(createBetBook).listSettled();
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
    return {
      strategy: strategy ?? "directional",
      wins: bets.filter(({ outcomeCorrect }) => outcomeCorrect === 1).length,
      n: bets.length,
      pnl_usd: sumPnl(bets),
      fees_usd: roundCents(bets.reduce((sum, { feeUsd }) => sum + feeUsd, 0)),
    };
  });
}
