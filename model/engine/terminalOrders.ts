import type { Expected, Maybe } from "./maybe";
import type { ContractSide } from "./terminalMarkets";

export type OrderAction = "buy" | "sell";

/** FAK fills now and kills the rest, GTC rests on the book, FOK fills whole or not at all. */
export type OrderType = "FAK" | "GTC" | "FOK";

export type OrderOrigin = "manual" | "main" | "crypto15m" | "copy" | "script" | "ai" | "external" | "unknown";

/**
 * `unmatched`: the exchange took a live order that found nobody; `unfilled`: the same on paper. `error`: nobody knows
 * whether the order was placed.
 */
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
  /**
   * The `costUsd` that the user confirmed; 0 in a preview. Refuse a buy that costs more by now, and a sell that brings
   * less.
   */
  confirmUsd: number;
  paper: boolean;
}

export interface OrderPreview {
  conditionId: string;
  side: ContractSide;
  action: OrderAction;
  priceCents: Maybe<number>;
  requestedPriceCents: Expected<number>;
  size: Maybe<number>;
  requestedSize: Expected<number>;
  /** Size times limit: the most that a buy costs, the least that a sell brings, before fees. */
  costUsd: Maybe<number>;
  fillableSize: Maybe<number>;
  estimatedAvgCents: Maybe<number>;
  slippageCents: Maybe<number>;
  feeUsd: Maybe<number>;
  /** A dollar for each contract of a buy; `costUsd` for a sell. */
  maxPayoutUsd: Maybe<number>;
  /** The cost of a buy with its fee; 0 for a sell. */
  maxLossUsd: Maybe<number>;
  tickSize: Maybe<number>;
  minOrderSize: Maybe<number>;
  bestBidCents: Maybe<number>;
  bestAskCents: Maybe<number>;
  crossesNow: boolean | null;
  availableUsd: Maybe<number>;
  /** The engine's own mode, not the request's; not every engine says. */
  paper?: boolean;
  /** Tell of an armed stop or profit target that waits for contracts: it would sell what is bought here. */
  warnings: string[];
  /** An order with a blocker must not be sent. */
  blockers: string[];
}

/** The answer to a paper order; a live one adds the exchange's id. */
export interface PlaceResult {
  /** Whether any of it filled or rests. With false, as for an order that found nobody, the ticket keeps its size. */
  ok: boolean;
  orderId?: string | null;
  status: TerminalOrderStatus | null;
  filledSize: Maybe<number>;
  avgPriceCents: Maybe<number>;
  localId: Maybe<string>;
  /** Tells how many were filled and at what price: the window adds nothing. */
  message: string;
}

export interface CancelResult {
  ok: boolean;
  message: string;
  /**
   * Contracts that the cancel took off the book, without those that filled while it was on its way. “Reprice to fill”
   * sends as many again; without this figure it would trade the others twice.
   */
  canceledSize?: Maybe<number>;
}

export interface WorkingOrder {
  /** A text: numbers above 2^53 − 1 lose their last digits here, and could name another order. */
  orderId: string;
  conditionId: string;
  title: Maybe<string>;
  action: OrderAction;
  side: ContractSide;
  size: Maybe<number>;
  filledSize: Maybe<number>;
  remainingSize: Maybe<number>;
  priceCents: Maybe<number>;
  /** The best ask for a buy, the best bid for a sell. */
  bestTouchCents: Maybe<number>;
  origin: OrderOrigin;
}

export interface WorkingOrders {
  orders: WorkingOrder[];
  fetchedAt: string;
  note: Maybe<string>;
}

export type StandingKind = "stopLoss" | "takeProfit" | "alertAbove" | "alertBelow";

export interface StandingItem {
  conditionId: string;
  title: string | null;
  side: ContractSide;
  kind: StandingKind;
  /** In cents of `side`, 1 to 99. */
  triggerCents: number;
  /** Contracts to close, or all that is left when fewer are held, as after a fee in contracts; null for an alert. */
  size: number | null;
}

export interface StandingInstruction extends Pick<StandingItem, "conditionId" | "side" | "kind"> {
  id: string;
  title: Maybe<string>;
  triggerCents: Expected<number>;
  size: Maybe<number>;
  /** One that could sell only a part stays armed for the rest. */
  armed: boolean;
  /** Not set where nothing could be sold: the window then offers to arm it again. */
  firedAt: Maybe<string>;
  note: Maybe<string>;
  /** The mode that it belongs to; not every engine says. */
  paper?: boolean;
}

export type StandingRequest =
  | { action: "list" }
  | { action: "add"; item: StandingItem }
  | { action: "cancel"; id: string }
  | { action: "arm"; id: string; armed: boolean };

export interface StandingInstructions {
  /** Newest first. */
  instructions: StandingInstruction[];
  error?: string | null;
}

export interface FlattenPosition {
  conditionId: string;
  side: ContractSide;
  size: Expected<number>;
  bidCents: Maybe<number>;
  proceedsUsd: Maybe<number>;
  /** Why this position will not be sold. */
  blocked: Maybe<string>;
  /** Why only a part of it can be sold. */
  partial: Maybe<string>;
  engineTracked: boolean | null;
}

/** Without `positions` everything is sold. */
export interface FlattenRequest {
  preview?: true;
  /** What the user confirmed. Sell nothing else, and no more of it, whatever was bought since. */
  positions?: FlattenPosition[];
}

export interface FlattenPreview {
  ok: boolean;
  positions: FlattenPosition[];
  /** Positions that would be sold. */
  count: Expected<number>;
  skipped: Expected<number>;
  settledSkipped: Expected<number>;
  proceedsUsd: Maybe<number>;
  /** How many an engine tracks; null when the engines' own tables could not be read. */
  engineTracked: Maybe<number>;
  paper: boolean;
  message: string;
}

export interface FlattenSale {
  conditionId: string;
  side: ContractSide;
  size: Expected<number>;
  /** Less than `size` when only a part was sold. */
  soldSize?: Maybe<number>;
  ok: boolean;
  message: string;
}

export interface FlattenResult {
  ok: boolean;
  attempted: Expected<number>;
  sold: Expected<number>;
  refused: Expected<number>;
  skipped: Expected<number>;
  settledSkipped: Expected<number>;
  proceedsUsd: Maybe<number>;
  engineTrackedSold: Maybe<number>;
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
  /** The `proceedsUsd` that the user confirmed. Refuse a sell whose price has fallen by more than the slippage since. */
  confirmUsd: number;
  /** The `worstFillCents` that the user confirmed. Sell nothing below it, even if the best bid has fallen since. */
  limitCents?: Maybe<number>;
}

/** `data-api`: the exchange's own average for the wallet; `ledger`: computed from reconciled fills. */
export type BasisSource = "data-api" | "ledger";

export interface SellPreview {
  conditionId: string;
  side: ContractSide;
  sideLabel: Maybe<string>;
  title: Maybe<string>;
  paper: boolean;
  positionSize: Maybe<number>;
  requestedSize: Maybe<number>;
  size: Maybe<number>;
  fillableSize: Maybe<number>;
  bestBidCents: Maybe<number>;
  limitCents: Maybe<number>;
  estimatedAvgCents: Maybe<number>;
  /** The limit that is sent, not the worst level that the book reaches now. */
  worstFillCents: Maybe<number>;
  maxSlippageCents: Expected<number>;
  proceedsUsd: Maybe<number>;
  feeUsd: Maybe<number>;
  netProceedsUsd: Maybe<number>;
  avgCostCents: Maybe<number>;
  basisSource: BasisSource | null;
  costBasisUsd: Maybe<number>;
  /** After the fee. */
  estimatedPnlUsd: Maybe<number>;
  markCents: Maybe<number>;
  settled: boolean;
  resolvedOutcome: ContractSide | null;
  minOrderSize: Maybe<number>;
  tickSize: Maybe<number>;
  warnings: string[];
  /** A sell with a blocker must not be sent. */
  blockers: string[];
  note: Maybe<string>;
}

export interface SellResult {
  ok: boolean;
  orderId: Maybe<string>;
  status: TerminalOrderStatus | null;
  localId: Maybe<string>;
  sentSize: Maybe<number>;
  limitCents: Maybe<number>;
  filledSize: Maybe<number>;
  avgPriceCents: Maybe<number>;
  proceedsUsd: Maybe<number>;
  /** Contracts that found no buyer; they stay in the wallet. */
  killedSize: Maybe<number>;
  estimatedProceedsUsd: Maybe<number>;
  preview: SellPreview | null;
  /** After a sale the window adds size, price and proceeds itself. */
  message: string;
}
