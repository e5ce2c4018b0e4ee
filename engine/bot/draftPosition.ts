import type { PositionSource } from "#model/engine/ledger";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderType } from "#model/engine/terminalOrders";
import type { Market } from "../markets/market";
import type { PositionDraft } from "./positionRecord";

export interface PositionRequest {
  source: PositionSource;
  market: Market;
  side: ContractSide;
  contracts: number;
  /** Cents of `side`. */
  limitCents: number;
  signalId?: number | null;
  edgePts?: number | null;
  confidence?: number | null;
  /** FAK when left out. */
  orderType?: OrderType;
  /** Called when the order leaves, some seconds later: in a fast market the first limit would miss. */
  reprice?(): Pick<PositionRequest, "contracts" | "limitCents">;
}

/** A position that nothing has happened to yet. */
export function draftPosition(request: PositionRequest, createdAt: string): PositionDraft {
  const { market, side, source, contracts, limitCents, signalId, edgePts, confidence } = request;
  return {
    createdAt,
    lastUpdated: createdAt,
    resolvedAt: null,
    signalId: signalId ?? null,
    signalSource: source,
    conditionId: market.conditionId,
    orderId: null,
    ticker: market.ticker,
    eventTicker: market.eventSlug,
    network: "mainnet",
    title: market.title,
    category: market.category,
    direction: side,
    status: "submitted",
    filledContracts: 0,
    targetContracts: contracts,
    avgFillPriceCents: null,
    limitPriceCents: limitCents,
    costUsd: null,
    feeUsd: 0,
    edgePts: edgePts ?? null,
    confidence: confidence ?? null,
    resolved: false,
    outcomeCorrect: null,
    pnlUsd: null,
  };
}
