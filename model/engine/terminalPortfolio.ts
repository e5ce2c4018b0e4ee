import type { ContractSide, SourceStamps, UnknownField } from "./terminalMarkets";
import type { BasisSource, OrderAction, OrderType, TerminalOrderStatus } from "./terminalOrders";

/** A holding of the wallet or of a paper account. */
export interface WalletPosition {
  conditionId: string;
  title: string | null;
  side: ContractSide;
  /** The outcome's own word, such as a team's name. */
  sideLabel?: string | null;
  /** Contracts. */
  size: number;
  avgCostCents: number | null;
  basisSource: BasisSource | null;
  markCents: number | null;
  valueUsd: number | null;
  unrealizedPnlUsd: number | null;
  settled: boolean;
  resolvedOutcome: ContractSide | null;
  redeemable: boolean;
  /** No cost basis could be established. */
  unreconciled: boolean;
  sources: SourceStamps<"avgCost" | "probability">;
  unknowns: UnknownField[];
}

interface Portfolio {
  positions: WalletPosition[];
  /** False when the holdings are unknown, which is not the same as none. */
  walletReadable: boolean;
  totalValueUsd: number | null;
  totalCostUsd: number | null;
  totalUnrealizedPnlUsd: number | null;
  /** Before fees in the wallet; after them in the paper account, which shows its fees nowhere else. */
  realizedPnlUsd: number | null;
  /** The part of the realised P&L that came from settlement. */
  settledPnlUsd: number | null;
  unreconciledCount: number;
  unreconciledNote: string | null;
  redeemableCount: number;
  redeemableValueUsd: number | null;
  redeemableNote: string | null;
  cashUsd: number | null;
  fetchedAt: string;
  costBasisConvention: "average";
}

export interface WalletPortfolio extends Portfolio {
  /** The exchange's own P&L across the positions still in the wallet. */
  venueCashPnlUsd: number | null;
  /** Our ledger's P&L for the same positions. */
  walletPnlUsd?: number | null;
  /** Positions whose cost basis is the exchange's own average. */
  venueBasisCount: number;
  settledWorthlessCount: number;
  /** After fees; null when the fee of some fill is unknown. */
  realizedPnlNetUsd?: number | null;
  realizedFeesUsd?: number | null;
  wonMarkets?: number | null;
  lostMarkets?: number | null;
  recordNote?: string | null;
  /** Markets in the fill ledger. */
  ledgerMarkets?: number | null;
  /** Those of them whose outcome is unknown. */
  unknownResolutionMarkets?: number | null;
}

export interface PaperPortfolio extends Portfolio {
  /** The starting balance. */
  bankrollUsd: number;
  /** Cash and positions. */
  equityUsd: number | null;
  /** Percent. */
  returnPct: number | null;
}

export type RecordOutcome = "won" | "lost" | "closedOut" | "unknown";

/** One side of a settled market. */
export interface SettledRow {
  conditionId: string;
  title: string | null;
  side: ContractSide;
  sideLabel: string | null;
  outcome: RecordOutcome;
  /** Still outstanding when the market settled. */
  contracts: number;
  avgCostCents: number | null;
  costUsd: number | null;
  payoutUsd: number | null;
  /** Net of the fees that the ledger knows. */
  pnlUsd: number | null;
  feesKnown: boolean;
  settledAt: string | null;
  /** Both sides were held to settlement, so that the market has two rows. */
  bothSides: boolean;
  /** Null when the wallet could not be read. */
  inWallet: boolean | null;
  resolvedOutcomeLabel: string | null;
}

export interface SettledTotals {
  won: number;
  lost: number;
  bothSides: number;
  closedOut: number;
  unknown: number;
  markets: number;
  settledMarkets: number;
  rows: number;
  pnlUsd: number | null;
  /** Rows that could not be valued and are left out of the P&L. */
  pnlMissingRows: number;
  feesUsd: number | null;
  feesKnown: boolean;
  unknownRows: number;
}

export interface SettledRecord {
  rows: SettledRow[];
  totals: SettledTotals;
  walletReadable: boolean;
  fetchedAt: string;
  note: string | null;
}

export interface LedgerFill {
  id: string;
  ts: string;
  conditionId: string;
  title: string | null;
  action: OrderAction;
  side: ContractSide;
  size: number;
  priceCents: number;
  costUsd: number;
  /** Null when the fee cannot be determined. */
  feeUsd: number | null;
}

export interface FillLedger {
  fills: LedgerFill[];
  fetchedAt: string;
  note: string | null;
}

interface LoggedOrder {
  localId: string;
  conditionId: string;
  title: string | null;
  action: OrderAction;
  side: ContractSide;
  requestedSize: number;
  requestedPriceCents: number;
  filledSize: number;
  avgFillPriceCents: number | null;
  status: TerminalOrderStatus;
}

export interface OrderLogEntry extends LoggedOrder {
  createdAt: string;
  orderType: OrderType;
  /** The standing instruction that placed it. */
  standingId: string | null;
  error: string | null;
}

export interface OrderLog {
  orders: OrderLogEntry[];
  fetchedAt: string;
}

export interface PaperOrder extends LoggedOrder {
  /** SETTLE marks the settlement of a position. */
  orderType: OrderType | "SETTLE";
  restingSize: number;
  note: string | null;
}

export interface PaperOrders {
  orders: PaperOrder[];
  fetchedAt: string;
}

export interface PaperResetResult {
  /** How many records were removed. */
  cleared: number;
  message: string;
}

export interface ReconcileResult {
  /** Fills that were new to the ledger. */
  inserted: number;
  /** Fills that belong to an order of ours. */
  matched: number;
  /** Fills filed again under the right outcome. */
  corrected: number;
  unmapped: number;
  scanned: number;
  complete: boolean;
  /** Shown in place of the counts. */
  note: string | null;
}
