import type { BotPosition, SignalRecord } from "#model/engine/ledger";

const market = {
  id: 1,
  createdAt: "2026-03-01T10:00:00Z",
  ticker: "rain",
  eventTicker: "weather",
  title: "Will it rain?",
  category: "climate",
  direction: "yes",
  edgePts: 7.5,
  confidence: 60,
  resolved: false,
  outcomeCorrect: null,
} as const;

/** An open whale position. */
export function makePosition(changes: Partial<BotPosition> = {}): BotPosition {
  return {
    ...market,
    lastUpdated: market.createdAt,
    resolvedAt: null,
    signalId: 1,
    signalSource: "whale",
    network: "mainnet",
    status: "filled",
    filledContracts: 10,
    targetContracts: 10,
    avgFillPriceCents: 50,
    limitPriceCents: 52,
    markPriceCents: null,
    costUsd: 5,
    pnlUsd: null,
    livePnlUsd: null,
    ...changes,
  };
}

/** An open whale signal on the market of `makePosition`. */
export function makeSignal(changes: Partial<SignalRecord> = {}): SignalRecord {
  return { ...market, source: "whale", priceCents: 52.5, dollarValue: 3000, traded: false, ...changes };
}
