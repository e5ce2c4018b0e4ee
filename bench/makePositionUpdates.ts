/*
 * Builds position records for load tests from their index alone, so that repeated runs send the
 * same data.
 */
import type { BotPosition } from "#model/engine/ledger";

/** Updates that cycle through a number of open positions, each with a new price. */
export function makePositionUpdates(count: number, positions: number): BotPosition[] {
  // The id wraps around: with 500 positions, update 499 has id 499 and update 500 has id 0 again.
  // The first 500 records thus hold each id once and can serve as a starting list.
  return Array.from({ length: count }, (_, index) => makeUpdate(index, index % positions));
}

function makeUpdate(index: number, id: number): BotPosition {
  // Each record is a millisecond later than the one before, so index 1500 lies 1.5 seconds after
  // the first.
  const time = new Date(Date.UTC(2030, 0, 1) + index).toISOString();
  return {
    id,
    createdAt: time,
    lastUpdated: time,
    resolvedAt: null,
    signalId: index,
    signalSource: "whale",
    ticker: `0x${"5e".repeat(32)}`,
    eventTicker: "practice-market",
    network: "mainnet",
    title: "Will the practice market close above its opening price?",
    category: "Crypto",
    direction: "yes",
    status: "filled",
    filledContracts: 10,
    targetContracts: 10,
    avgFillPriceCents: 50,
    limitPriceCents: 50,
    markPriceCents: index % 100,
    costUsd: 5,
    edgePts: 4,
    confidence: 70,
    resolved: false,
    outcomeCorrect: null,
    pnlUsd: null,
    livePnlUsd: 0.1,
  };
}
