import type { ScriptStatusEvent } from "#model/engine/events";
import type { ScriptApiDocs, ScriptAudit, ScriptBacktestReport, ScriptRecord } from "#model/engine/scripts";

export type ScriptTab = "shadow" | "backtest" | "risk" | "log" | "docs";

/** What belongs to the selected script, and starts afresh with the next one. */
export interface ScriptSelection {
  id: string;
  /** The editor's text */
  code: string;
  isChanged: boolean;
  errors: string[];
  warnings: string[];
  /** From the last lint, validation or save; it takes the place of the record's. */
  audit: ScriptAudit | null;
  backtest: ScriptBacktestReport | null;
  isReplaying: boolean;
  isArmDialogOpen: boolean;
}

export interface ScriptsState {
  /** Null until the first answer */
  scripts: ScriptRecord[] | null;
  listProblem: string | null;
  selection: ScriptSelection | null;
  /** The operations that wait for an answer */
  pending: readonly string[];
  tab: ScriptTab;
  /** Counts the requests for a tab, each of which brings it into view. */
  tabRequests: number;
  backtestDays: number;
  /** By script id */
  logs: Record<string, string[]>;
  docs: ScriptApiDocs | null;
  docsProblem: string | null;
}

const MAX_LOG_LINES = 200;
const blockingOperations = ["create", "save", "validate", "backtest"];

export const initialScriptsState: ScriptsState = {
  scripts: null,
  listProblem: null,
  selection: null,
  pending: [],
  tab: "backtest",
  tabRequests: 0,
  backtestDays: 30,
  logs: {},
  docs: null,
  docsProblem: null,
};

export function selectionOf({ id, code, audit }: ScriptRecord): ScriptSelection {
  return {
    id,
    code: code ?? "",
    isChanged: false,
    errors: [],
    warnings: [],
    audit,
    backtest: null,
    isReplaying: false,
    isArmDialogOpen: false,
  };
}

export function selectedScript({ scripts, selection }: ScriptsState): ScriptRecord | undefined {
  return scripts?.find(({ id }) => id === selection?.id);
}

export function shownAudit(state: ScriptsState): ScriptAudit | null {
  return state.selection?.audit ?? selectedScript(state)?.audit ?? null;
}

export function isBusy({ pending }: ScriptsState): boolean {
  return pending.some((operation) => blockingOperations.includes(operation));
}

/** Keeps the selection while its script is listed, and selects the first script otherwise. */
export function withScripts(state: ScriptsState, scripts: ScriptRecord[]): ScriptsState {
  if (scripts.some(({ id }) => id === state.selection?.id)) return { ...state, scripts };
  return { ...state, scripts, selection: scripts[0] ? selectionOf(scripts[0]) : null };
}

export function withScript(state: ScriptsState, script: ScriptRecord): ScriptsState {
  const scripts = state.scripts ?? [];
  const index = scripts.findIndex(({ id }) => id === script.id);
  return withScripts(state, index < 0 ? [...scripts, script] : scripts.with(index, script));
}

export function withStatus(state: ScriptsState, { id, enabled, lastError }: ScriptStatusEvent): ScriptsState {
  const script = state.scripts?.find((each) => each.id === id);
  return script ? withScript(state, { ...script, enabled, lastError: lastError ?? script.lastError }) : state;
}

export function withLogLines(state: ScriptsState, id: string, lines: string[]): ScriptsState {
  const log = [...(state.logs[id] ?? []), ...lines].slice(-MAX_LOG_LINES);
  return { ...state, logs: { ...state.logs, [id]: log } };
}

/** Nothing runs while the engine is down, whatever it last reported. */
export function withEngineDown(state: ScriptsState): ScriptsState {
  const status = { state: "off", detail: "The trading engine is not running." } as const;
  return { ...state, scripts: state.scripts?.map((script) => ({ ...script, status })) ?? [] };
}
