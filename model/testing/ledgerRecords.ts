import type { BotPosition, SignalRecord } from "../engine/ledger";

// Each record lies on a market of its own, and has only the figures that a test gives it.

export function makePosition(id: number, fields: Partial<BotPosition> = {}): BotPosition {
  return {
    id,
    ticker: `market-${id}`,
    title: `Market ${id}`,
    signalSource: "whale",
    direction: "yes",
    status: "filled",
    resolved: false,
    outcomeCorrect: null,
    ...fields,
  } as BotPosition;
}

export function makeSettled(id: number, pnlUsd: number, fields: Partial<BotPosition> = {}): BotPosition {
  return makePosition(id, { resolved: true, outcomeCorrect: pnlUsd > 0 ? 1 : 0, pnlUsd, ...fields });
}

export function makeSignal(id: number, fields: Partial<SignalRecord> = {}): SignalRecord {
  return {
    id,
    source: "whale",
    ticker: `market-${id}`,
    title: `Market ${id}`,
    direction: "yes",
    priceCents: 50,
    traded: false,
    ...fields,
  } as SignalRecord;
}
