import type { BacktestTally } from "./backtests";
import type { Expected, Maybe } from "./maybe";

/** Trades 15-minute windows, whatever the crypto engine is set to, and also while that is off. */
export interface ScriptRecord {
  id: string;
  /** Unique: it tells whose positions are whose. */
  name: string;
  description?: string;
  /** Python with hooks such as `decide(ctx)`: `model/scripts/scriptTemplate.ts` is what a new one begins with. */
  code: string;
  enabled: boolean;
  /** True: in shadow, spends nothing, and its `supervise()` doesn't run. False: armed, places real orders. */
  dryRun: boolean;
  /** Coins offered to the script; null is all of them. */
  assets: string[] | null;
  status?: ScriptStatus;
  lastError: Maybe<string>;
  audit: ScriptAudit | null;
  /** Real orders */
  stats: ScriptStats | null;
  /** Simulated orders */
  shadowStats: ScriptStats | null;
}

export interface ScriptStatus {
  state: ScriptState;
  detail: Expected<string>;
}

export type ScriptState = "off" | "blocked" | "error" | "starting" | "running";

export interface ScriptStats {
  /** Orders */
  n: Expected<number>;
  wins: Expected<number>;
  losses: Expected<number>;
  pnlUsd: Expected<number>;
}

/** What the script's code was found to reach: network, files, credentials and the like. */
export interface ScriptAudit {
  ok: boolean;
  summary: Expected<string>;
  /** Number of critical findings */
  critical: Expected<number>;
  categories: string[];
  findings: ScriptFinding[];
}

export interface ScriptFinding {
  severity: ScriptFindingSeverity;
  /** Counted from 1; 0 or missing when the finding names no line. */
  line?: number;
  category: string;
  message: Expected<string>;
}

export type ScriptFindingSeverity = "critical" | "warning" | "info";

export interface ScriptDraft {
  /** Left out for a new script */
  id?: string;
  code: string;
  /** Left out, the engine takes the name from the code's header. It numbers one that is taken: "My Strategy 2". */
  name?: string;
}

export interface ScriptSaveResult {
  script: ScriptRecord;
  /** A text may begin with "line N: ". */
  errors: string[];
  /** As `errors` */
  warnings: string[];
  audit: ScriptAudit | null;
  /** The new code failed the audit, so the engine took the script out of action. */
  disarmed: boolean;
}

export interface ScriptValidation {
  ok: boolean;
  /** A text may begin with "line N: ". */
  errors: string[];
  /** As `errors` */
  warnings: string[];
  audit: ScriptAudit | null;
}

/** An order that a script in shadow would have placed. */
export interface ShadowOrder {
  id: string;
  /** ISO time */
  at: string;
  /** Coin; missing for general markets */
  asset?: string;
  ticker: string;
  side: string;
  contracts: Expected<number>;
  entryCents: Expected<number>;
  /** The money rails would have refused it; `note` says why. */
  refused: boolean;
  note: Expected<string>;
  resolved: boolean;
  /** Holds once `resolved` */
  won: boolean;
  pnlUsd: Maybe<number>;
  /** The script's own words */
  reason: Expected<string>;
}

export interface ScriptBacktestRequest {
  id: string;
  sinceDays: number;
}

export interface ScriptBacktestReport extends ScriptReplay {
  /** The script failed during the replay. */
  scriptError: Maybe<string>;
  /** Closes that the trades fall into */
  nClusters?: number | null;
  maxDrawdownUsd: Expected<number>;
  byAsset: Record<string, BacktestTally>;
  /** Replay of `decide_signal` over recorded whale and momentum signals */
  signalResult?: ScriptReplay | null;
  scriptLogs?: string[];
}

export interface ScriptReplay {
  /** Trades */
  n: Expected<number>;
  /** Windows or signals replayed */
  windowsScanned: Expected<number>;
  /** Fraction */
  winRate: Expected<number>;
  /** After fees */
  netEvCentsPerContract: Expected<number>;
  totalPnlUsd: Expected<number>;
  tStat: Maybe<number>;
  caveats: string[];
}

export interface ScriptApiDocs {
  /** Preformatted text */
  contract: string;
  /** The keys of the hooks' `ctx` */
  fields: ScriptContextField[];
  /** Names usable without an import */
  injected?: string[];
  hookTimeoutSec?: number | null;
  rails: ScriptRails;
  examples: ScriptExample[];
  /** Older engines bring none. */
  presets?: EdgePreset[];
}

export interface ScriptContextField {
  name: string;
  doc: string;
  backtestable: boolean;
}

/** Money limits that hold for every script. */
export interface ScriptRails {
  maxEntryCents: Expected<number>;
  /** Per order */
  maxContracts: Expected<number>;
  /** Open positions per script */
  maxOpen: Expected<number>;
  /** A positive amount */
  dailyLossUsd: Expected<number>;
  /** Contracts */
  defaultOrderSize: Expected<number>;
}

export interface ScriptExample {
  name: string;
  code: string;
}

export interface EdgePreset {
  id: string;
  /** Also the name of the script that it installs */
  name: string;
  tagline: Expected<string>;
  /** The honest range of results */
  expected: string;
  /** How it loses */
  risks: string;
  /** Dollars */
  bankrollMin: Expected<number>;
  /** Has a line that begins "BANKROLL_USD = " and one that begins "RISK = ". */
  code: string;
}
