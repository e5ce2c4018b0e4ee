import type { CollectionStats, ExportedResearch } from "./collectionStats";
import type { CredentialSave, CredentialsByNetwork, CredentialTestResult, RegionStatus } from "./credentials";
import type { ConnectionReport } from "./health";
import type { Expected, Maybe } from "./maybe";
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
  /** Takes every working order of the wallet off the book, those placed by hand included. */
  cancelAllOpen: { params: NoParams; reply: { canceled: number } };
  /**
   * `flattenOnDailyStop` sells by itself when the day's loss limit trips. Switched on after that, it waits until the
   * limit trips again: on another day, or because `stopLossOnDay` was raised.
   */
  flatten: { params: NoParams; reply: { closed: number } };
  tradingStatus: { params: NoParams; reply: TradingStatus };
  collectionStats: { params: NoParams; reply: CollectionStats };
  exportResearch: { params: NoParams; reply: ExportedResearch };

  account: { params: NoParams; reply: AccountSnapshot };
  /** Oldest first. */
  pnlSeries: { params: { sinceHours: number }; reply: PnlPoint[] };
  /** Last changed first. */
  positions: { params: ListFilter; reply: BotPosition[] };
  signals: { params: ListFilter; reply: SignalRecord[] };
  scannerStats: { params: NoParams; reply: ScannerStats };
  botRuns: { params: { env?: string; limit?: number }; reply: BotRuns };

  dataUserPnl: { params: { interval: VenuePnlInterval }; reply: VenuePnl };
  dataResolutions: { params: { conditionIds: string[] }; reply: ResolutionsReply };
  dataHolders: { params: { conditionId: string; limit: number }; reply: HoldersReply };
  dataBiggestWinners: { params: { period: WinnersPeriod; category?: string }; reply: BiggestWinnersReply };

  credentialStatus: { params: NoParams; reply: CredentialsByNetwork };
  /**
   * With another key, and in `clearCredentials`: take the engines' entries off the book first. Nobody can afterwards.
   * An order that was asked for before is never sent with the new key.
   */
  setCredentials: { params: Partial<CredentialSave>; reply: unknown };
  testCredentials: { params: { env?: string }; reply: CredentialTestResult };
  clearCredentials: { params: { env?: string }; reply: unknown };

  polymarketUrl: { params: MarketReference; reply: { url: string } };
  /** Within 20 seconds; a deep check has 90. */
  healthCheck: { params: { deep: boolean }; reply: ConnectionReport };
  /** Within 20 seconds. */
  paperStatus: { params: NoParams; reply: PaperAccountStatus };
  paperReset: { params: NoParams; reply: unknown };
  /** What was lost before still counts towards the lifetime loss limits, here and in `clearHistory`. */
  factoryReset: { params: NoParams; reply: DeletedRows };
  /** Open positions stay, with the exits that guard them. */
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

/** A `ticker` is one of a position or signal, or a `conditionId`. */
export interface MarketReference {
  ticker?: string | null;
  eventTicker?: string | null;
  env?: string | null;
}

/** The real wallet, in Paper too. Paper money is told by `paperStatus` and the methods `terminalPaper…`. */
export interface AccountSnapshot {
  /** Set only in the record that stands in while the engine is down. */
  backendDown?: boolean;
  cashUsd: Expected<number>;
  /** Value of the open positions; with the cash it makes the total. */
  portfolioUsd: Expected<number>;
  totalUsd: Expected<number>;
  /**
   * 0 when the engine is to detect it. Every engine's lifetime loss limit in percent is a share of it, also while the
   * main one is off.
   */
  startBankrollUsd: Expected<number>;
  /** Percent. */
  roiPct: Expected<number>;
  realizedPnlUsd: Expected<number>;
  unrealizedPnlUsd: Expected<number>;
  openCostUsd: Expected<number>;
  feesUsd: Expected<number>;
  wins: Expected<number>;
  losses: Expected<number>;
  /** Percent. */
  winRate: Expected<number>;
  /** Orders sent that have not filled. */
  pendingCount: Expected<number>;
  openCount: Expected<number>;
  resolvedCount: Expected<number>;
  totalOpened: Expected<number>;
  byNetwork: { mainnet?: NetworkRecord };

  /** One number for each start of the engine's session; a new one starts the session's figures again. */
  sessionRunId?: number | null;
  sessionStartedAt?: string | null;
  sessionBaselineUsd?: number | null;
  sessionPnlUsd?: number | null;
  /** Percent. */
  sessionRoiPct?: number | null;
  alltimeBaselineUsd?: number | null;
  alltimePnlUsd?: number | null;
  /** Of midnight UTC. Without it today's result means nothing yet. */
  todayBaselineUsd?: number | null;
  todayPnlUsd?: number | null;
  todayWins?: number | null;
  todayLosses?: number | null;

  /** A fill or settlement is landing, so totals may dip for a moment. */
  balanceSyncing?: boolean;
  /** The exchange refused recent orders because of the user's region. */
  tradingGeoblocked?: boolean;
  tradingRegion?: RegionStatus | null;
  tradingRestriction?: TradingRestriction | null;
  /** Won positions that are still held as outcome tokens, so their cash can't be used. */
  unredeemedWinningsStale?: boolean;
  unredeemedWinningsUsd?: number | null;
  unredeemedWinningsCount?: number | null;
}

interface NetworkRecord {
  wins: Expected<number>;
  losses: Expected<number>;
  /** Dollars. */
  realizedPnl: Expected<number>;
}

interface TradingRestriction {
  /** "restarting" while the exchange restarts; any other word means that it takes resting orders only. */
  kind: string;
  message: Expected<string>;
}

export interface PnlPoint {
  at: string;
  totalUsd: Expected<number>;
}

/** 1 won, 0 lost, null undecided, or paid to both sides. What was sold before its market closed counts by its profit. */
export type SettledOutcome = 1 | 0 | null;

export interface BotPosition {
  id: number;
  createdAt: string;
  /** The window keeps the 500 latest: renew it while a position is open, or that one drops out. */
  lastUpdated: Maybe<string>;
  resolvedAt: Maybe<string>;
  /** The signal that opened it. */
  signalId: Maybe<number>;
  signalSource: PositionSource;
  /** A short name of the market, or its `conditionId`: shown as it stands, the same in signals. */
  ticker: string;
  /** The market's `eventSlug`: positions of one event belong together. */
  eventTicker: Maybe<string>;
  /** "mainnet", as in the settings. History leaves out what has another. */
  network: string;
  title: Expected<string>;
  /** An id of `agentCategories`, which the settings use too. */
  category: Maybe<string>;
  direction: ContractSide;
  /** Absent means a buy. */
  action?: "buy" | "sell";
  status: PositionStatus;
  filledContracts: Expected<number>;
  targetContracts: Expected<number>;
  avgFillPriceCents: Maybe<number>;
  limitPriceCents: Maybe<number>;
  markPriceCents: Maybe<number>;
  costUsd: Maybe<number>;
  /** Points of probability; null without an entry signal. */
  edgePts: Maybe<number>;
  /** 0 to 100; null without an entry signal. */
  confidence: Maybe<number>;
  resolved: boolean;
  outcomeCorrect: SettledOutcome;
  /** Realised. */
  pnlUsd: Maybe<number>;
  /** Unrealised, at the mark price. */
  livePnlUsd: Maybe<number>;
}

/** `dry_run`: only simulated, in Paper. */
export type PositionStatus =
  "submitted" | "partial" | "filled" | "settled" | "canceled" | "expired" | "gone" | "error" | "dry_run";

/** "external" positions were found in the user's wallet; a script's positions carry its name. */
export type PositionSource = SignalSource | "convergence" | "copy" | "external" | `script:${string}`;

export type SignalSource = "whale" | "momentum";

export interface SignalRecord {
  /** Unique only together with the source. */
  id: number;
  source: SignalSource;
  createdAt: string;
  /** These name the market as in `BotPosition`. */
  ticker: string;
  eventTicker: Maybe<string>;
  title: Expected<string>;
  category: Maybe<string>;
  direction: ContractSide;
  priceCents: Expected<number>;
  /** 0 to 100. */
  confidence: Expected<number>;
  /** Points of probability. */
  edgePts: Expected<number>;
  /** Dollars behind the signal; 0 or null when none are known. */
  dollarValue: Maybe<number>;
  traded: boolean;
  resolved: boolean;
  outcomeCorrect: SettledOutcome;
}

export interface ScannerStats {
  whales: ScannerRecord;
  momentum: ScannerRecord;
  marketsTracked: Expected<number>;
  lastWhaleScanAt: Maybe<string>;
  lastMomentumScanAt: Maybe<string>;
  lastTradeScanAt: Maybe<string>;
}

export interface ScannerRecord {
  total: Expected<number>;
  sent: Expected<number>;
  resolved: Expected<number>;
  /** Percent. */
  winRate: Expected<number>;
}

export interface BotRuns {
  /** Newest first. */
  runs: BotRun[];
  /** 0 when none is active. */
  activeRunId: Expected<number>;
  activeRun: BotRun | null;
}

/** What the bot did between one start of the application and its end. */
export interface BotRun {
  id: number;
  startedAt: string;
  endedAt: Maybe<string>;
  isActive: boolean;
  network: string;
  startTotalUsd: Expected<number>;
  /** Null while the run is active. */
  endTotalUsd: Maybe<number>;
  pnlUsd: Expected<number>;
  tradesOpened: Expected<number>;
  tradesWon: Expected<number>;
  tradesLost: Expected<number>;
}

interface PaperAccountStatus {
  cashUsd: Expected<number>;
  equityUsd: Expected<number>;
  /** Percent. */
  returnPct?: number | null;
  openPositions: Expected<number>;
}
