import type { PositionRequest } from "./positionDesk";
import type { PositionRecord } from "./positionRecord";

export function draftPosition(request: PositionRequest, createdAt: string): Omit<PositionRecord, "id"> {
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
