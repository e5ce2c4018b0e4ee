import type { Maybe } from "#model/engine/maybe";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { ActivityEvent, ActivityRecord } from "#ui/shell/activity/activityEvents";

/** What the views can stage. The application itself publishes only the agents' events. */
export type StagedEvent =
  | ActivityEvent
  | AiAnalysisEvent
  | BacktestEvent
  | OptimizerEvent
  | ScriptEvent
  | PresetEvent
  | ManualOrderEvent
  | RuleEvent
  | HaltEvent;

export interface StagedRecord extends Omit<ActivityRecord, "ev"> {
  ev: StagedEvent;
}

export interface AiAnalysisEvent {
  kind: "aiAnalysis";
  provider: Maybe<string>;
  conditionId: string;
  title: Maybe<string>;
  fairCents: number | null;
  verdict: string;
}

export interface BacktestEvent {
  kind: "backtest";
  engine: "15m" | "main" | "script";
  strategy: string;
  days: number | null;
  trades: number | null;
  /** For each share. */
  netCents: number | null;
  /** The t-statistic. */
  t: number | null;
  equity: number[];
}

export interface OptimizerEvent {
  kind: "optimizer";
  coin: string;
  granularityH: number | null;
  winner: string | null;
  winnerNetCents: number | null;
  slots: unknown[];
}

export interface ScriptEvent {
  kind: "script";
  id: Maybe<string>;
  name: Maybe<string>;
  op: "saved" | "created" | "validated" | "enabled" | "disabled" | "autoDisabled";
  ok: boolean;
  errors: number | null;
  detail: string | null;
}

export interface PresetEvent {
  kind: "preset";
  ok: boolean;
  what: "profile" | "preset";
  name: string;
}

export interface ManualOrderEvent {
  kind: "manualOrder";
  op: "open" | "close" | "cancel";
  ok: boolean;
  conditionId: Maybe<string>;
  title: Maybe<string>;
  action: "buy" | "sell" | null;
  side: ContractSide | null;
  message: string;
  filled: number | null;
  avgCents: number | null;
  status: string | null;
}

export interface RuleEvent {
  kind: "rule";
  /** "stop", "take", or another kind of standing instruction. */
  ruleKind: string;
  message: string;
}

export interface HaltEvent {
  kind: "halt";
  /** "daily" for the daily loss stop; anything else is a target that was reached. */
  scope: string;
  reason: string;
}
