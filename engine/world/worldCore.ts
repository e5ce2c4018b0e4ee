import type { AppConfig } from "#model/config/appConfig";
import type { EngineEvents } from "#model/engine/events";
import type { MarketDirectory } from "../markets/marketDirectory";
import type { Exchange } from "../money/exchange";
import type { Ledger } from "../money/ledger";
import type { PracticeWallet } from "../money/practiceWallet";
import type { RandomSource } from "./randomSource";
import type { SavedSections } from "./savedSections";

/** Milliseconds, or a function that draws the next pause. */
type Period = number | (() => number);

/** "history" keeps open positions; "everything" wipes every trading record. Lifetime losses count on in both. */
export type DeletionScope = "history" | "everything";

/** Clock, markets, money and storage: what the position manager is built on. */
export interface WorldCore {
  /** Milliseconds since the epoch, on the practice world's clock. Never use Date.now(). */
  now(): number;
  nowIso(): string;
  /** The markets follow from it. */
  readonly seed: number;
  readonly random: RandomSource;
  /** The time before the first start, which the engines fill with history; empty in some scenarios. */
  readonly past: { from: number; to: number };

  readonly config: AppConfig;
  /** For `setConfig` alone. */
  applyConfig(config: AppConfig): void;
  onConfig(listener: (config: AppConfig, previous: AppConfig) => void): void;

  readonly markets: MarketDirectory;
  readonly ledger: Ledger;
  readonly exchange: Exchange;
  readonly wallet: PracticeWallet;
  readonly saved: SavedSections;
  /** The account's folder on this machine, for files that the user asks for; null in tests without one. */
  readonly accountFolder: string | null;

  emit<Name extends keyof EngineEvents>(name: Name, data: EngineEvents[Name]): void;
  log(level: "INFO" | "WARN" | "ERROR", source: "trader" | "backend", msg: string): void;

  /** Simulated activity, such as signals and tool calls. Silent when a scenario switches the rhythm off. */
  every(period: Period, task: () => void): void;
  /** What must go on in any scenario, such as matching resting orders. */
  upkeep(period: Period, task: () => void): void;
  after(delayMs: number, task: () => void): void;

  /** Registers a handler for deletions; returns the rows deleted by table name. */
  onDelete(remove: (scope: DeletionScope) => Record<string, number>): void;
  /** Lets every family delete its share; returns the rows by table name. */
  deleteRecords(scope: DeletionScope): Record<string, number>;
}
