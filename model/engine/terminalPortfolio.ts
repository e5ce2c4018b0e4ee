import type { Expected, Maybe } from "./maybe";
import type { ContractSide, SourceStamps, UnknownField } from "./terminalMarkets";
import type { BasisSource, OrderAction, OrderType, TerminalOrderStatus } from "./terminalOrders";

/** A holding of the wallet or of a paper account. */
export interface WalletPosition {
  conditionId: string;
  title: Maybe<string>;
  side: ContractSide;
  /** The outcome's own word, such as a team's name. */
  sideLabel?: string | null;
  /** Contracts. */
  size: Expected<number>;
  avgCostCents: Maybe<number>;
  basisSource: BasisSource | null;
  markCents: Maybe<number>;
  valueUsd: Maybe<number>;
  unrealizedPnlUsd: Maybe<number>;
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
  totalValueUsd: Maybe<number>;
  totalCostUsd: Maybe<number>;
  totalUnrealizedPnlUsd: Maybe<number>;
  /** Before fees in the wallet; after them in the paper account, which shows its fees nowhere else. */
  realizedPnlUsd: Maybe<number>;
  /** The part of the realised P&L that came from settlement. */
  settledPnlUsd: Maybe<number>;
  unreconciledCount: Expected<number>;
  unreconciledNote: Maybe<string>;
  redeemableCount: Expected<number>;
  redeemableValueUsd: Maybe<number>;
  /** Says on Track what can be redeemed: the figures above aren't shown. */
  redeemableNote: Maybe<string>;
  cashUsd: Maybe<number>;
  fetchedAt: string;
  costBasisConvention: "average";
}

export interface WalletPortfolio extends Portfolio {
  /** The exchange's own P&L across the positions still in the wallet. */
  venueCashPnlUsd: Maybe<number>;
  /** Our ledger's P&L for the same positions. */
  walletPnlUsd?: number | null;
  /** Positions whose cost basis is the exchange's own average. */
  venueBasisCount: Expected<number>;
  settledWorthlessCount: Expected<number>;
  /** After fees; null when the fee of some fill is unknown. */
  realizedPnlNetUsd?: number | null;
  realizedFeesUsd?: number | null;
  wonMarkets?: number | null;
  lostMarkets?: number | null;
  recordNote?: string | null;
  /** Markets in the fill ledger. */
  ledgerMarkets?: number | null;
  /** Those of them whose outcome is unknown, as that of an open one is. */
  unknownResolutionMarkets?: number | null;
}

export interface PaperPortfolio extends Portfolio {
  /** The starting balance. */
  bankrollUsd: Expected<number>;
  /** Cash and positions. */
  equityUsd: Maybe<number>;
  /** Percent. */
  returnPct: Maybe<number>;
}

/** `unknown`, too, where both sides were paid: in a cancelled market, or one that ended 50:50. */
export type RecordOutcome = "won" | "lost" | "closedOut" | "unknown";

/** One side of a settled market. */
export interface SettledRow {
  conditionId: string;
  title: Maybe<string>;
  side: ContractSide;
  sideLabel: Maybe<string>;
  outcome: RecordOutcome;
  /** Still outstanding when the market settled. */
  contracts: Expected<number>;
  avgCostCents: Maybe<number>;
  costUsd: Maybe<number>;
  payoutUsd: Maybe<number>;
  /** Net of the fees that the ledger knows. */
  pnlUsd: Maybe<number>;
  feesKnown: boolean;
  settledAt: Maybe<string>;
  /** Both sides were held to settlement, so that the market has two rows. */
  bothSides: boolean;
  /** Null when the wallet could not be read. */
  inWallet: boolean | null;
  resolvedOutcomeLabel: Maybe<string>;
}

export interface SettledTotals {
  won: Expected<number>;
  lost: Expected<number>;
  bothSides: Expected<number>;
  closedOut: Expected<number>;
  unknown: Expected<number>;
  markets: Expected<number>;
  settledMarkets: Expected<number>;
  rows: Expected<number>;
  pnlUsd: Maybe<number>;
  /** Rows that could not be valued and are left out of the P&L. */
  pnlMissingRows: Expected<number>;
  feesUsd: Maybe<number>;
  feesKnown: boolean;
  unknownRows: Expected<number>;
}

export interface SettledRecord {
  rows: SettledRow[];
  totals: SettledTotals;
  walletReadable: boolean;
  fetchedAt: string;
  note: Maybe<string>;
}

export interface LedgerFill {
  id: string;
  ts: string;
  conditionId: string;
  title: Maybe<string>;
  action: OrderAction;
  side: ContractSide;
  size: Expected<number>;
  priceCents: Expected<number>;
  costUsd: Expected<number>;
  /** Null when the fee cannot be determined. */
  feeUsd: Maybe<number>;
}

export interface FillLedger {
  fills: LedgerFill[];
  fetchedAt: string;
  note: Maybe<string>;
}

interface LoggedOrder {
  localId: string;
  conditionId: string;
  title: Maybe<string>;
  action: OrderAction;
  side: ContractSide;
  requestedSize: Expected<number>;
  requestedPriceCents: Expected<number>;
  filledSize: Expected<number>;
  avgFillPriceCents: Maybe<number>;
  status: TerminalOrderStatus;
}

export interface OrderLogEntry extends LoggedOrder {
  createdAt: string;
  orderType: OrderType;
  /** The standing instruction that placed it. */
  standingId: Maybe<string>;
  error: Maybe<string>;
}

export interface OrderLog {
  orders: OrderLogEntry[];
  fetchedAt: string;
}

export interface PaperOrder extends LoggedOrder {
  /** SETTLE marks the settlement of a position. */
  orderType: OrderType | "SETTLE";
  restingSize: Expected<number>;
  note: Maybe<string>;
}

export interface PaperOrders {
  orders: PaperOrder[];
  fetchedAt: string;
}

export interface PaperResetResult {
  /** How many records were removed. */
  cleared: Expected<number>;
  message: string;
}

export interface ReconcileResult {
  /** Fills that were new to the ledger. */
  inserted: Expected<number>;
  /** Fills that belong to an order of ours. */
  matched: Expected<number>;
  /** Fills filed again under the right outcome. */
  corrected: Expected<number>;
  unmapped: Expected<number>;
  scanned: Expected<number>;
  complete: boolean;
  /** Shown in place of the counts. */
  note: Maybe<string>;
}
