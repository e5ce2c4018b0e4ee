import type { AccountSnapshot, BotPosition, SignalRecord } from "#model/engine/ledger";
import type { ViewSnapshot } from "../liveView";

export function makeAccount(fields: Partial<AccountSnapshot> = {}): AccountSnapshot {
  return {
    totalUsd: 800,
    sessionBaselineUsd: 800,
    sessionPnlUsd: 0,
    sessionRunId: 1,
    ...fields,
  } as AccountSnapshot;
}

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

export function makeSnapshot(fields: Partial<ViewSnapshot> = {}): ViewSnapshot {
  return {
    signals: [],
    positions: [],
    account: makeAccount(),
    scannerStats: null,
    config: null,
    library: [],
    isPractice: false,
    ...fields,
  };
}
