import type { BacktestRequest, CryptoBacktestResult } from "#model/engine/backtests";
import { findSkipReason } from "../../bot/entryGates";
import { createEquitySeries } from "../../bot/equitySeries";
import { drawSignal, lastSignalId, type Signal } from "../../bot/signals";
import { sizePosition } from "../../bot/sizePosition";
import { isInsideHours } from "../../bot/tradingConditions";
import { fitStep } from "../../world/listMoments";
import { hashFraction } from "../../world/randomSource";
import type { World } from "../../world/world";
import { describeData, findStart } from "./recordedPast";
import { holdToEnd } from "./replayWindows";
import { summarizeTrades } from "./summarizeTrades";

const DEFAULT_DAYS = 30;
const MAX_SIGNALS = 6000;
const SIGNALS_PER_BATCH = 50;

const LIMITS_CAVEAT =
  "Take-profit and the limits on open positions, on those of a day and on losses are not replayed.";

/** Replays the main engine's settings, with the request's laid over them, over signals whose markets have closed. */
export async function backtestMainEngine(
  world: World,
  { sinceDays = DEFAULT_DAYS, config: overlay }: Partial<BacktestRequest>,
): Promise<CryptoBacktestResult> {
  const config = { ...world.config, ...overlay };
  // As it was at midnight, so that the runs of a day compare.
  const balanceUsd = world.part(createEquitySeries).atMidnightUsd();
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
    caveats: [...describeData(world, sinceDays), ...describeSignalCaveats(step), LIMITS_CAVEAT],
    noData: null,
  };
}

export function describeSignalCaveats(step: number): string[] {
  return step > 1 ? [`One signal in ${step} was replayed.`] : [];
}

/** `size` returns the contracts to buy, 0 for none. */
async function replaySignals(world: World, sinceDays: number, size: (signal: Signal) => number) {
  const { signals, step } = await drawPastSignals(world, sinceDays);
  const trades = signals.flatMap((signal) => {
    const { market, side, priceCents } = signal;
    const contracts = size(signal);
    const bet = { asset: market.category, side, contracts, priceCents };
    return contracts === 0 ? [] : holdToEnd(world.markets, market, bet);
  });
  return { signalsScanned: signals.length, step, trades };
}

/** Those whose markets have closed, oldest first. Of a long span, one in `step`, and the same ones each time. */
export async function drawPastSignals(world: World, sinceDays: number) {
  const { seed, markets } = world;
  const firstId = lastSignalId(seed, findStart(world, sinceDays)) + 1;
  const lastId = lastSignalId(seed, world.now());
  const step = fitStep(lastId + 1 - firstId, MAX_SIGNALS);
  const signals: Signal[] = [];
  for (let place = firstId - (firstId % step); place <= lastId; place += step) {
    // Markets close in rounds: even steps would meet some kinds of them too rarely.
    const id = place + Math.floor(hashFraction(seed, place) * step);
    if (id < firstId || id > lastId) continue;
    const signal = drawSignal(seed, id, markets);
    if (!signal || markets.isOpen(signal.market)) continue;
    signals.push(signal);
    if (signals.length % SIGNALS_PER_BATCH === 0) await new Promise(setImmediate);
  }
  return { signals, step };
}
