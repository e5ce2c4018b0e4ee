import type { CryptoInterval } from "../config/cryptoEngineDefaults";
import type { CryptoSide } from "./crypto";
import type { Expected, Maybe } from "./maybe";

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
  windows: Expected<number>;
  ticks: Expected<number>;
  lastAt: Maybe<string>;
  recent: CollectedWindow[];
}

export interface CollectedWindow {
  ticker: string;
  asset: string;
  close_time: string;
  favorite: CryptoSide | null;
  /** Fraction of 1. */
  favorite_price: Maybe<number>;
  resolved: boolean;
  /** Null until resolved. */
  up_won: boolean | null;
}

interface SignalCollection {
  whales: Expected<number>;
  /** Momentum signals. */
  alerts: Expected<number>;
  lastAt: Maybe<string>;
  recent: CollectedSignal[];
}

export interface CollectedSignal {
  ticker: string;
  category: string;
  taker_side: string;
  /** Fraction of 1. */
  price: Maybe<number>;
  dollar_value: Maybe<number>;
  resolved: boolean;
  /** 1 won, 0 lost, null undecided. */
  outcome_correct: 1 | 0 | null;
}

export interface ExportedResearch {
  /** The folder that was written. */
  dir?: string;
}
