import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderAction, OrderOrigin } from "#model/engine/terminalOrders";
import type { MarketDirectory } from "../markets/marketDirectory";
import type { SavedSections } from "../world/savedSections";

/** Whose money moves: the wallet, the user's paper account, or one agent's paper account. */
export type AccountName = "wallet" | "paper" | `agent:${string}`;

export interface MarketSide {
  conditionId: string;
  side: ContractSide;
}

/** Contracts bought or sold. Amounts are exact to the cent. */
export interface Fill extends MarketSide {
  id: string;
  /** Milliseconds since the epoch. */
  at: number;
  orderId: string | null;
  origin: OrderOrigin;
  action: OrderAction;
  size: number;
  priceCents: number;
  /** `size` at `priceCents`, before the fee. */
  amountUsd: number;
  feeUsd: number;
}

/** What an account holds of one side of a market. */
export interface Holding extends MarketSide {
  size: number;
  /** Paid for what is still held, fees left out. */
  costUsd: number;
  avgCostCents: number;
  /** Paid as fees to buy what is still held. */
  feeUsd: number;
}

/** One side of a market from the first contract to the last: held until the close, or sold out before. */
export interface ClosedHolding extends MarketSide {
  closedAt: number;
  outcome: "won" | "lost" | "sold";
  /** Contracts outstanding when the market closed; 0 when all had been sold. */
  size: number;
  avgCostCents: number;
  /** Paid for all contracts ever bought. */
  costUsd: number;
  /** From settlement and sales together. */
  proceedsUsd: number;
  feesUsd: number;
  /** After fees. */
  pnlUsd: number;
  /** Buys and sales that it took. */
  fillCount: number;
}

/** Figures of an account since it was opened, at one moment. */
export interface AccountFigures {
  totalUsd: number;
  /** From sales and settlements, after fees. */
  realizedUsd: number;
  feesUsd: number;
  /** Of everything bought and sold. */
  volumeUsd: number;
}

/** Closed positions that are no longer listed, added up. */
export interface EarlierSides {
  won: number;
  lost: number;
  closedOut: number;
  /** Payouts less what the contracts had cost. */
  settledUsd: number;
  pnlUsd: number;
  feesUsd: number;
}

export interface AccountTotals {
  cashUsd: number;
  /** Open positions at their bid-ask mid; with the cash it makes the total. */
  positionsUsd: number;
  totalUsd: number;
  openCostUsd: number;
  unrealizedUsd: number;
  /** From sales and settlements, after fees. */
  realizedUsd: number;
  feesUsd: number;
  /** What was ever put in. */
  depositedUsd: number;
}

export type NewFill = Omit<Fill, "id" | "at" | "amountUsd">;

/** One pot of practice money. Markets that close settle by themselves. */
export interface MoneyAccount {
  readonly name: AccountName;
  cashUsd(): number;
  holdings(): Holding[];
  holding(conditionId: string, side: ContractSide): Holding | null;
  /** Newest first. */
  fills(): Fill[];
  /** Newest first. */
  closed(): ClosedHolding[];
  earlierSides(): EarlierSides;
  totals(): AccountTotals;
  /** Realised since the account was opened, whatever was forgotten since. */
  lifetimePnlUsd(): number;
  /** At moments in time order. Days long ago are known by their midnights (UTC) only. */
  figuresAt(moments: number[]): AccountFigures[];
  /** Cash and positions at several moments, which must be in time order. */
  totalsAt(moments: number[]): number[];
  /** The only way to trade. Refuses to spend or sell more than there is. */
  record(fill: NewFill): Fill;
  /** Adds trades of the time before the first start, in any order. */
  importPast(fills: (NewFill & { at: number })[]): void;
  /** Puts money in (above 0) or takes it out. */
  deposit(amountUsd: number): void;
  /** Forgets everything and starts again with its bankroll; returns how many records were removed. */
  reset(): number;
  /**
   * Drops the record of what is closed; cash, open positions and the lifetime's result stay.
   * Returns how many records were removed.
   */
  forgetClosed(): number;
}

export interface Ledger {
  /** An account nobody has traded with yet holds the bankroll of the settings. */
  account(name: AccountName): MoneyAccount;
  onFill(listener: (account: AccountName, fill: Fill) => void): void;
}

export interface LedgerDeps {
  markets: MarketDirectory;
  saved: SavedSections;
  now(): number;
  /** What a new account starts with. */
  bankrollUsd(name: AccountName): number;
}
