import type { CollectionStats, ExportedResearch } from "./collectionStats";
import type { CredentialSave, CredentialsByNetwork, CredentialTestResult, RegionStatus } from "./credentials";
import type { ConnectionReport } from "./health";
import type { NoParams } from "./noParams";
import type { ContractSide } from "./terminalMarkets";
import type { TradingStatus } from "./tradingStatus";
import type {
  BiggestWinnersReply,
  HoldersReply,
  ResolutionsReply,
  VenuePnl,
  VenuePnlInterval,
  WinnersPeriod,
} from "./venueData";

export interface LedgerMethods {
  runOnce: { params: { action: EngineAction }; reply: { summary?: string } };
  cancelAllOpen: { params: NoParams; reply: { canceled: number } };
  flatten: { params: NoParams; reply: { closed: number } };
  tradingStatus: { params: NoParams; reply: TradingStatus };
  collectionStats: { params: NoParams; reply: CollectionStats };
  exportResearch: { params: NoParams; reply: ExportedResearch };

  account: { params: NoParams; reply: AccountSnapshot };
  /** Oldest first. */
  pnlSeries: { params: { sinceHours: number }; reply: PnlPoint[] };
  positions: { params: ListFilter; reply: BotPosition[] };
  signals: { params: ListFilter; reply: SignalRecord[] };
  scannerStats: { params: NoParams; reply: ScannerStats };
  botRuns: { params: { env?: string; limit?: number }; reply: BotRuns };

  dataUserPnl: { params: { interval: VenuePnlInterval }; reply: VenuePnl };
  dataResolutions: { params: { conditionIds: string[] }; reply: ResolutionsReply };
  dataHolders: { params: { conditionId: string; limit: number }; reply: HoldersReply };
  dataBiggestWinners: { params: { period: WinnersPeriod; category?: string }; reply: BiggestWinnersReply };

  credentialStatus: { params: NoParams; reply: CredentialsByNetwork };
  setCredentials: { params: Partial<CredentialSave>; reply: unknown };
  testCredentials: { params: { env?: string }; reply: CredentialTestResult };
  clearCredentials: { params: { env?: string }; reply: unknown };

  polymarketUrl: { params: MarketReference; reply: { url: string } };
  healthCheck: { params: { deep: boolean }; reply: ConnectionReport };
  paperStatus: { params: NoParams; reply: PaperAccountStatus };
  paperReset: { params: NoParams; reply: unknown };
  factoryReset: { params: NoParams; reply: DeletedRows };
  clearHistory: { params: NoParams; reply: DeletedRows };
}

/** "syncPositions" reads the account's positions from the exchange again. */
export type EngineAction = "syncPositions";

export interface ListFilter {
  limit?: number;
}

/** Rows deleted from each table, by the table's name. */
export interface DeletedRows {
  deleted?: Record<string, number>;
}

export interface MarketReference {
  ticker?: string | null;
  eventTicker?: string | null;
  env?: string | null;
}

export interface AccountSnapshot {
  /** Set only in the record that stands in while the engine is down. */
  backendDown?: boolean;
  cashUsd: number;
  /** Value of the open positions; with the cash it makes the total. */
  portfolioUsd: number;
  totalUsd: number;
  /** 0 when the engine is to detect it. */
  startBankrollUsd: number;
  /** Percent. */
  roiPct: number;
  realizedPnlUsd: number;
  unrealizedPnlUsd: number;
  openCostUsd: number;
  feesUsd: number;
  wins: number;
  losses: number;
  /** Percent. */
  winRate: number;
  /** Orders sent that have not filled. */
  pendingCount: number;
  openCount: number;
  resolvedCount: number;
  totalOpened: number;
  byNetwork: { mainnet?: NetworkRecord };

  /** One number for each start of the engine's session; a new one starts the session's figures again. */
  sessionRunId?: number;
  sessionStartedAt?: string | null;
  sessionBaselineUsd?: number | null;
  sessionPnlUsd?: number;
  /** Percent. */
  sessionRoiPct?: number;
  alltimeBaselineUsd?: number | null;
  alltimePnlUsd?: number;
  /** Without it today's result means nothing yet. */
  todayBaselineUsd?: number | null;
  todayPnlUsd?: number;
  todayWins?: number;
  todayLosses?: number;

  /** A fill or settlement is landing, so totals may dip for a moment. */
  balanceSyncing?: boolean;
  /** The exchange refused recent orders because of the user's region. */
  tradingGeoblocked?: boolean;
  tradingRegion?: RegionStatus | null;
  tradingRestriction?: TradingRestriction | null;
  /** Won positions that are still held as outcome tokens, so their cash can't be used. */
  unredeemedWinningsStale?: boolean;
  unredeemedWinningsUsd?: number;
  unredeemedWinningsCount?: number;
}

export interface NetworkRecord {
  wins: number;
  losses: number;
  /** Dollars. */
  realizedPnl: number;
}

export interface TradingRestriction {
  /** "restarting" while the exchange restarts; any other word means that it takes resting orders only. */
  kind: string;
  message: string;
}

export interface PnlPoint {
  at: string;
  totalUsd: number;
}

/** 1 won, 0 lost, null undecided. */
export type SettledOutcome = 1 | 0 | null;

export interface BotPosition {
  id: number;
  createdAt: string;
  lastUpdated: string | null;
  resolvedAt: string | null;
  /** The signal that opened it. */
  signalId: number | null;
  signalSource: PositionSource;
  ticker: string;
  eventTicker: string | null;
  network: string;
  title: string;
  category: string | null;
  direction: ContractSide;
  /** Absent means a buy. */
  action?: "buy" | "sell";
  status: PositionStatus;
  filledContracts: number;
  targetContracts: number;
  avgFillPriceCents: number | null;
  limitPriceCents: number | null;
  markPriceCents: number | null;
  costUsd: number | null;
  /** Points of probability; null without an entry signal. */
  edgePts: number | null;
  /** 0 to 100; null without an entry signal. */
  confidence: number | null;
  resolved: boolean;
  outcomeCorrect: SettledOutcome;
  /** Realised. */
  pnlUsd: number | null;
  /** Unrealised, at the mark price. */
  livePnlUsd: number | null;
}

export type PositionStatus =
  "submitted" | "partial" | "filled" | "canceled" | "expired" | "gone" | "error" | "dry_run";

/** "external" positions were found in the user's wallet; a script's positions carry its name. */
export type PositionSource = SignalSource | "convergence" | "copy" | "external" | `script:${string}`;

export type SignalSource = "whale" | "momentum";

export interface SignalRecord {
  /** Unique only together with the source. */
  id: number;
  source: SignalSource;
  createdAt: string;
  ticker: string;
  eventTicker: string | null;
  title: string;
  category: string | null;
  direction: ContractSide;
  priceCents: number;
  /** 0 to 100. */
  confidence: number;
  /** Points of probability. */
  edgePts: number;
  /** Dollars behind the signal; 0 or null when none are known. */
  dollarValue: number | null;
  traded: boolean;
  resolved: boolean;
  outcomeCorrect: SettledOutcome;
}

export interface ScannerStats {
  whales: ScannerRecord;
  momentum: ScannerRecord;
  marketsTracked: number;
  lastWhaleScanAt: string | null;
  lastMomentumScanAt: string | null;
  lastTradeScanAt: string | null;
}

export interface ScannerRecord {
  total: number;
  sent: number;
  resolved: number;
  /** Percent. */
  winRate: number;
}

export interface BotRuns {
  /** Newest first. */
  runs: BotRun[];
  /** 0 when none is active. */
  activeRunId: number;
  activeRun: BotRun | null;
}

/** What the bot did between one start of the application and its end. */
export interface BotRun {
  id: number;
  startedAt: string;
  endedAt: string | null;
  isActive: boolean;
  network: string;
  startTotalUsd: number;
  /** Null while the run is active. */
  endTotalUsd: number | null;
  pnlUsd: number;
  tradesOpened: number;
  tradesWon: number;
  tradesLost: number;
}

export interface PaperAccountStatus {
  cashUsd: number;
  equityUsd: number;
  /** Percent. */
  returnPct?: number | null;
  openPositions: number;
}
