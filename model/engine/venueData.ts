import type { Expected, Maybe } from "./maybe";

export type VenuePnlInterval = "1d" | "1w" | "1m" | "max";

export type VenuePnl = VenuePnlFigures | VenueRefusal;

interface VenueRefusal {
  ok: false;
  message: string;
}

/** The wallet's result as the exchange computes it, in dollars. */
export interface VenuePnlFigures {
  ok: true;
  message?: string | null;
  economic_pnl?: number | null;
  realized_pnl?: number | null;
  unrealized_pnl?: number | null;
  /** Either sign: show the amount. */
  fees_paid?: number | null;
  maker_rebate?: number | null;
  taker_rebate?: number | null;
  reward_income?: number | null;
  referral_income?: number | null;
  volume_usdc?: number | null;
  /** Seconds since the epoch and economic result, in time order. */
  series?: [atSec: number, pnlUsd: number][];
}

export interface ResolutionsReply {
  ok: boolean;
  message?: string | null;
  /** By condition id; a market without a status has no entry. */
  resolutions: Partial<Record<string, ResolutionStatus>>;
}

export interface ResolutionStatus {
  /** The exchange's own word, in any letter case. */
  status?: string | null;
  wasDisputed?: boolean;
  extendedReview?: boolean;
  expectedSettlementTime?: string | null;
  settlementTimeBasis?: SettlementTimeBasis | null;
}

export type SettlementTimeBasis =
  "managed_proposal_expiration" | "proposal_expiration" | "liveness" | "dvm_round_estimate";

export interface HoldersReply {
  ok: boolean;
  message?: string | null;
  holders: TopHolder[];
}

export interface TopHolder {
  wallet: string;
  /** May be empty. */
  name: string;
  /** From 0; absent means the first outcome. */
  outcomeIndex?: number;
  /** Dollars. */
  currentValue: Maybe<number>;
  /** Fraction of 1. */
  avgPrice: Maybe<number>;
  /** Dollars. */
  totalPnl: Maybe<number>;
}

export type WinnersPeriod = "day" | "week" | "month";

export interface BiggestWinnersReply {
  ok: boolean;
  message?: string | null;
  winners: BiggestWinner[];
}

export interface BiggestWinner {
  rank: Expected<number>;
  wallet: string;
  /** May be empty. */
  name: string;
  eventTitle: Expected<string>;
  /** Dollars. */
  pnl: Expected<number>;
}
