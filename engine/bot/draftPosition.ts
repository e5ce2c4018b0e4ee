import type { PositionSource } from "#model/engine/ledger";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderType } from "#model/engine/terminalOrders";
import type { Market } from "../markets/market";
import type { PositionDraft } from "./positionRecord";

export interface OrderPlan {
  contracts: number;
  /** Cents of the side that is bought. */
  limitCents: number;
  /** Dollars that it may cost: what is too much for them isn't bought. */
  mostUsd?: number;
}

export interface PositionRequest extends OrderPlan {
  source: PositionSource;
  market: Market;
  side: ContractSide;
  signalId?: number | null;
  edgePts?: number | null;
  confidence?: number | null;
  /** FAK when left out. */
  orderType?: OrderType;
  /** It leaves in the moment in which it was decided. */
  isUrgent?: boolean;
  /**
   * The order as it may be sent at this moment, or why it may not. Asked when it leaves, some seconds after it was
   * decided; this position doesn't count against the limits then.
   */
  plan?(positionId: number): OrderPlan | string;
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
