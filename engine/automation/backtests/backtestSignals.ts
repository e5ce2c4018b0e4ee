import type { BacktestRequest, CryptoBacktestResult } from "#model/engine/backtests";
import { findSkipReason } from "../../bot/entryGates";
import { drawSignal, lastSignalId, type Signal } from "../../bot/signals";
import { sizePosition } from "../../bot/sizePosition";
import { isInsideHours } from "../../bot/tradingConditions";
import { takerFeeUsd } from "../../money/dollars";
import { DAY_MS } from "../../world/time";
import type { World } from "../../world/world";
import { SIMULATED_CAVEAT } from "./backtestCrypto";
import { type ReplayedTrade, summarizeTrades } from "./summarizeTrades";

const DEFAULT_DAYS = 30;
const MAX_SIGNALS = 4000;
const SIGNALS_PER_BATCH = 50;

const LIMITS_CAVEAT =
  "Take-profit and the limits on open positions, on those of a day and on losses are not replayed.";

/** Replays the main engine's settings, with the request's laid over them, over signals whose markets have closed. */
export async function backtestMainEngine(
  world: World,
  { sinceDays = DEFAULT_DAYS, config: overlay }: Partial<BacktestRequest>,
): Promise<CryptoBacktestResult> {
  const config = { ...world.config, ...overlay };
  const balanceUsd = world.ledger.account("wallet").totals().totalUsd;
  const { signalsScanned, step, trades } = await replaySignals(world, sinceDays, (signal) =>
    findSkipReason(signal, config) || !isInsideHours(config, signal.at)
      ? 0
      : sizePosition(config, signal.edgePts, signal.priceCents, balanceUsd),
  );
  const { tStat, nClusters, ...summary } = summarizeTrades(trades);
  const contracts = trades.reduce((sum, trade) => sum + trade.contracts, 0);
  return {
    windowsScanned: signalsScanned,
    contracts: Math.round(contracts / Math.max(1, trades.length)),
    ...summary,
    caveats: [...describeSignalCaveats(step), LIMITS_CAVEAT],
    noData: null,
  };
}

export function describeSignalCaveats(step: number): string[] {
  return step > 1 ? [SIMULATED_CAVEAT, `One signal in ${step} was replayed.`] : [SIMULATED_CAVEAT];
}

/** `size` returns the contracts to buy, 0 for none. Long spans are sampled evenly. */
export async function replaySignals(world: World, sinceDays: number, size: (signal: Signal) => number) {
  const { seed, markets } = world;
  const from = Math.max(world.past.from, world.now() - sinceDays * DAY_MS);
  const [firstId, lastId] = [lastSignalId(seed, from) + 1, lastSignalId(seed, world.now())];
  const step = Math.max(1, Math.ceil((lastId - firstId) / MAX_SIGNALS));
  const trades: ReplayedTrade[] = [];
  let signalsScanned = 0;
  for (let id = firstId; id <= lastId; id += step) {
    const signal = drawSignal(seed, id, markets);
    if (!signal || markets.isOpen(signal.market)) continue;
    signalsScanned += 1;
    if (signalsScanned % SIGNALS_PER_BATCH === 0) await new Promise(setImmediate);
    const contracts = size(signal);
    if (contracts === 0) continue;
    trades.push({
      closedAt: signal.market.closesAt,
      asset: signal.market.category,
      contracts,
      priceCents: signal.priceCents,
      feeUsd: takerFeeUsd(contracts, signal.priceCents),
      isWon: markets.outcome(signal.market) === signal.side,
    });
  }
  return { signalsScanned, step, trades };
}
