import type { CryptoInterval } from "../config/cryptoEngineDefaults";
import type { CryptoSide } from "./crypto";

/** How much history the recorders have gathered for backtests. */
export interface CollectionStats {
  c15: CryptoCollection;
  main: SignalCollection;
}

export interface CryptoCollection {
  /** The one interval that is being recorded. */
  recordingInterval: CryptoInterval;
  /** Settled windows by interval; an interval never recorded has no entry. */
  byInterval?: Partial<Record<CryptoInterval, { resolved: number }>>;
  windows: number;
  ticks: number;
  lastAt: string | null;
  recent: CollectedWindow[];
}

export interface CollectedWindow {
  ticker: string;
  asset: string;
  close_time: string;
  favorite: CryptoSide | null;
  /** Fraction of 1. */
  favorite_price: number | null;
  resolved: boolean;
  /** Null until resolved. */
  up_won: boolean | null;
}

export interface SignalCollection {
  whales: number;
  /** Momentum signals. */
  alerts: number;
  lastAt: string | null;
  recent: CollectedSignal[];
}

export interface CollectedSignal {
  ticker: string;
  category: string;
  taker_side: string;
  /** Fraction of 1. */
  price: number | null;
  dollar_value: number | null;
  resolved: boolean;
  /** 1 won, 0 lost, null undecided. */
  outcome_correct: 1 | 0 | null;
}

export interface ExportedResearch {
  /** The folder that was written. */
  dir?: string;
}
