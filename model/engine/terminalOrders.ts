import type { ContractSide } from "./terminalMarkets";

export type OrderAction = "buy" | "sell";

/** FAK fills now and kills the rest, GTC rests on the book, FOK fills whole or not at all. */
export type OrderType = "FAK" | "GTC" | "FOK";

export type OrderOrigin = "manual" | "main" | "crypto15m" | "copy" | "script" | "ai" | "external" | "unknown";

/** `unmatched`: the exchange took a live order that found nobody; `unfilled`: the same on paper. */
export type TerminalOrderStatus =
  "resting" | "partial" | "filled" | "unfilled" | "unmatched" | "canceled" | "rejected" | "error" | "settled";

export interface OrderRequest {
  conditionId: string;
  side: ContractSide;
  action: OrderAction;
  /** Limit, in cents of `side`. */
  priceCents: number;
  /** Contracts. */
  size: number;
  orderType: OrderType;
  /** The cost that the user confirmed; 0 in a preview. */
  confirmUsd: number;
  paper: boolean;
}

export interface OrderPreview {
  conditionId: string;
  side: ContractSide;
  action: OrderAction;
  priceCents: number | null;
  requestedPriceCents: number;
  size: number | null;
  requestedSize: number;
  costUsd: number | null;
  fillableSize: number | null;
  estimatedAvgCents: number | null;
  slippageCents: number | null;
  feeUsd: number | null;
  maxPayoutUsd: number | null;
  maxLossUsd: number | null;
  tickSize: number | null;
  minOrderSize: number | null;
  bestBidCents: number | null;
  bestAskCents: number | null;
  crossesNow: boolean | null;
  availableUsd: number | null;
  warnings: string[];
  /** An order with a blocker must not be sent. */
  blockers: string[];
}

/** The answer to a paper order; a live one adds the exchange's id. */
export interface PlaceResult {
  ok: boolean;
  orderId?: string | null;
  status: TerminalOrderStatus | null;
  filledSize: number | null;
  avgPriceCents: number | null;
  localId: string | null;
  message: string;
}

export interface CancelResult {
  ok: boolean;
  message: string;
}

export interface WorkingOrder {
  orderId: string;
  conditionId: string;
  title: string | null;
  action: OrderAction;
  side: ContractSide;
  size: number | null;
  filledSize: number | null;
  remainingSize: number | null;
  priceCents: number | null;
  /** The best ask for a buy, the best bid for a sell. */
  bestTouchCents: number | null;
  origin: OrderOrigin;
}

export interface WorkingOrders {
  orders: WorkingOrder[];
  fetchedAt: string;
  note: string | null;
}

export type StandingKind = "stopLoss" | "takeProfit" | "alertAbove" | "alertBelow";

export interface StandingItem {
  conditionId: string;
  title: string | null;
  side: ContractSide;
  kind: StandingKind;
  /** In cents of `side`, 1 to 99. */
  triggerCents: number;
  /** Contracts to close; null for an alert. */
  size: number | null;
}

export interface StandingInstruction extends StandingItem {
  id: string;
  armed: boolean;
  firedAt: string | null;
  note: string | null;
}

export type StandingRequest =
  | { action: "list" }
  | { action: "add"; item: StandingItem }
  | { action: "cancel"; id: string }
  | { action: "arm"; id: string; armed: boolean };

export interface StandingInstructions {
  instructions: StandingInstruction[];
  error?: string | null;
}

export interface FlattenPosition {
  conditionId: string;
  side: ContractSide;
  size: number;
  bidCents: number | null;
  proceedsUsd: number | null;
  /** Why this position will not be sold. */
  blocked: string | null;
  /** Why only a part of it can be sold. */
  partial: string | null;
  engineTracked: boolean | null;
}

export interface FlattenPreview {
  ok: boolean;
  positions: FlattenPosition[];
  /** Positions that would be sold. */
  count: number;
  skipped: number;
  settledSkipped: number;
  proceedsUsd: number | null;
  /** How many an engine tracks; null when the engines' own tables could not be read. */
  engineTracked: number | null;
  paper: boolean;
  message: string;
}

export interface FlattenSale {
  conditionId: string;
  side: ContractSide;
  size: number;
  ok: boolean;
  message: string;
}

export interface FlattenResult {
  ok: boolean;
  attempted: number;
  sold: number;
  refused: number;
  skipped: number;
  settledSkipped: number;
  proceedsUsd: number | null;
  engineTrackedSold: number | null;
  reason: "flatten";
  results: FlattenSale[];
  message: string;
}

export interface SellPreviewRequest {
  conditionId: string;
  side: ContractSide;
  /** Without a size the whole position is priced. */
  size?: number;
  /** How far below the best bid the sell may fill. */
  maxSlippageCents: number;
}

export interface SellRequest extends SellPreviewRequest {
  size: number;
  /** The proceeds that the user confirmed. */
  confirmUsd: number;
}

/** `data-api`: the exchange's own average for the wallet; `ledger`: computed from reconciled fills. */
export type BasisSource = "data-api" | "ledger";

export interface SellPreview {
  conditionId: string;
  side: ContractSide;
  sideLabel: string | null;
  title: string | null;
  paper: boolean;
  positionSize: number | null;
  requestedSize: number | null;
  size: number | null;
  fillableSize: number | null;
  bestBidCents: number | null;
  limitCents: number | null;
  estimatedAvgCents: number | null;
  worstFillCents: number | null;
  maxSlippageCents: number;
  proceedsUsd: number | null;
  feeUsd: number | null;
  netProceedsUsd: number | null;
  avgCostCents: number | null;
  basisSource: BasisSource | null;
  costBasisUsd: number | null;
  estimatedPnlUsd: number | null;
  markCents: number | null;
  settled: boolean;
  resolvedOutcome: ContractSide | null;
  minOrderSize: number | null;
  tickSize: number | null;
  warnings: string[];
  /** A sell with a blocker must not be sent. */
  blockers: string[];
  note: string | null;
}

export interface SellResult {
  ok: boolean;
  orderId: string | null;
  status: TerminalOrderStatus | null;
  localId: string | null;
  sentSize: number | null;
  limitCents: number | null;
  filledSize: number | null;
  avgPriceCents: number | null;
  proceedsUsd: number | null;
  /** Contracts that found no buyer; they stay in the wallet. */
  killedSize: number | null;
  estimatedProceedsUsd: number | null;
  preview: SellPreview | null;
  message: string;
}
