import type { ShownScript } from "#model/bridge/desktopBridge";
import type { ScriptStatusEvent } from "#model/engine/events";
import type { ScriptAudit, ScriptBacktestReport, ScriptRecord } from "#model/engine/scripts";
import { filterKeys } from "#model/values/filterKeys";

export type ScriptTab = "shadow" | "backtest" | "risk" | "log" | "docs";

/** What belongs to the selected script, and starts afresh with the next one. */
export interface ScriptSelection {
  id: string;
  errors: string[];
  warnings: string[];
  /** The audit of the last lint, validation or save, and the code that it is about */
  scan: { code: string; audit: ScriptAudit | null } | null;
  backtest: ScriptBacktest | null;
  isReplaying: boolean;
  /** The question before it places real orders; null while that is closed. */
  arming: { shown: ShownScript; isSent: boolean } | null;
  /** The user has come to arm it. */
  isToArm: boolean;
}

/** A result and what it was asked for: code and range may have been changed since. */
export interface ScriptBacktest {
  code: string;
  sinceDays: number;
  report: ScriptBacktestReport;
}

interface UnsavedEdits {
  code: string;
  /** The saved code that the user knows of: the one that the edits began with, or a later one that they were told of. */
  base: string;
}

/** By script id */
export type ScriptDrafts = Readonly<Record<string, UnsavedEdits>>;

/** An operation that waits for its answer */
export interface PendingOperation {
  name: string;
  /** What it makes of which script */
  change?: ScriptChange;
}

export type ScriptChange = Pick<ScriptRecord, "id"> & Partial<ScriptRecord>;

export interface ScriptsState {
  /** Null until the first answer */
  scripts: ScriptRecord[] | null;
  selection: ScriptSelection | null;
  drafts: ScriptDrafts;
  pending: readonly PendingOperation[];
  tab: ScriptTab;
  /** Counts the requests for a tab, each of which brings it into view. */
  tabRequests: number;
  backtestDays: number;
  /** By script id */
  logs: Record<string, string[]>;
}

const MAX_LOG_LINES = 200;
const blockingOperations = ["create", "save", "validate", "backtest"];

export const initialScriptsState: ScriptsState = {
  scripts: null,
  selection: null,
  drafts: {},
  pending: [],
  tab: "backtest",
  tabRequests: 0,
  backtestDays: 30,
  logs: {},
};

export function selectionOf({ id }: Pick<ScriptRecord, "id">, isToArm = false): ScriptSelection {
  return {
    id,
    errors: [],
    warnings: [],
    scan: null,
    backtest: null,
    isReplaying: false,
    arming: null,
    isToArm,
  };
}

export function selectedScript({ scripts, selection }: ScriptsState): ScriptRecord | undefined {
  return scripts?.find(({ id }) => id === selection?.id);
}

/** What the engine holds, and so what runs. */
export function savedCode({ scripts }: ScriptsState, id: string): string {
  return scripts?.find((script) => script.id === id)?.code ?? "";
}

export function editorCode(state: ScriptsState, id: string): string {
  return state.drafts[id]?.code ?? savedCode(state, id);
}

/** A script as the page shows it: with what it was asked, so that a start can be taken back before it is answered. */
export function withPending(script: ScriptRecord, pending: ScriptsState["pending"]): ScriptRecord {
  const changes = pending.flatMap(({ change }) => (change?.id === script.id ? change : []));
  return Object.assign({}, script, ...changes);
}

/** What the user goes by when they change a script now. */
export function shownScript({ scripts, drafts, pending }: ScriptsState, id: string): ShownScript {
  const script = scripts?.find((each) => each.id === id);
  if (!script) return {};
  const known = { ...script, code: drafts[id]?.base ?? script.code };
  const { code, assets, dryRun } = withPending(known, pending);
  // Nobody minds that an armed one is back in shadow.
  return { code, assets, ...(dryRun && { dryRun }) };
}

export function hasDraft({ drafts }: ScriptsState, id: string): boolean {
  return Object.hasOwn(drafts, id);
}

/** Whether the editor has other code than the engine, also once that has taken what is on its way. */
export function isUnsaved(state: ScriptsState, id: string): boolean {
  const code = editorCode(state, id);
  return (
    hasDraft(state, id) && !state.pending.some(({ change }) => change?.id === id && change.code === code)
  );
}

/** Whether the shown audit is about unsaved edits, not about the code that runs. */
export function isDraftScanned(state: ScriptsState): boolean {
  const { id = "", scan } = state.selection ?? {};
  return hasDraft(state, id) && !!scan?.audit && scan.code !== savedCode(state, id);
}

/** The last scan, unless its edits were discarded or the saved code was replaced since; else the record's audit. */
export function shownAudit(state: ScriptsState): ScriptAudit | null {
  const script = selectedScript(state);
  const scan = state.selection?.scan;
  const isCurrent = isDraftScanned(state) || scan?.code === script?.code;
  return (isCurrent ? scan?.audit : null) ?? script?.audit ?? null;
}

export function isPending({ pending }: ScriptsState, name: string): boolean {
  return pending.some((operation) => operation.name === name);
}

export function isBusy({ pending }: ScriptsState): boolean {
  return pending.some(({ name }) => blockingOperations.includes(name));
}

/**
 * Keeps the selection while its script is listed, else selects the first. A draft ends once the engine holds it, but not
 * during a save: the old code that an undo has brought back would be nowhere else once the new one is stored.
 */
export function withScripts(state: ScriptsState, scripts: ScriptRecord[]): ScriptsState {
  const isSaved = (id: string) =>
    !isPending(state, "save") &&
    scripts.some((script) => script.id === id && script.code === state.drafts[id]?.code);
  const drafts = filterKeys(state.drafts, (id) => !isSaved(id)) as ScriptDrafts;
  const { selection } = state;
  const selected = scripts.find(({ id }) => id === selection?.id);
  if (!selection || !selected)
    return { ...state, scripts, drafts, selection: scripts[0] ? selectionOf(scripts[0]) : null };
  // Once it is armed, the question is answered, whoever did so.
  const arming = selected.dryRun ? selection.arming : null;
  return { ...state, scripts, drafts, selection: { ...selection, arming } };
}

export function withDraft(state: ScriptsState, id: string, code: string): ScriptsState {
  const draft = { base: savedCode(state, id), ...state.drafts[id], code };
  return { ...state, drafts: { ...state.drafts, [id]: draft } };
}

/** Once the engine holds `code`, only what was typed since the request is unsaved. */
export function withSavedDraft(state: ScriptsState, id: string, code: string): ScriptsState {
  return state.drafts[id]?.code === code ? withoutDraft(state, id) : withKnownCode(state, id, code);
}

/** From now on, unsaved edits may replace `code`. */
export function withKnownCode(state: ScriptsState, id: string, code: string): ScriptsState {
  const draft = state.drafts[id];
  return draft ? { ...state, drafts: { ...state.drafts, [id]: { ...draft, base: code } } } : state;
}

export function withoutDraft(state: ScriptsState, id: string): ScriptsState {
  const { [id]: _dropped, ...drafts } = state.drafts;
  return { ...state, drafts };
}

export function withScript(state: ScriptsState, script: ScriptRecord): ScriptsState {
  const { scripts } = state;
  if (!scripts) return state;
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

/** Nothing runs while the engine is down, whatever it last reported; enabled scripts start with it. */
export function withEngineState(state: ScriptsState, isRunning: boolean): ScriptsState {
  const down = { state: "off", detail: "The trading engine is not running." } as const;
  const starting = { state: "starting", detail: "The trading engine has just started." } as const;
  const scripts = state.scripts?.map((script) => ({
    ...script,
    status: isRunning && script.enabled ? starting : down,
  }));
  return { ...state, scripts: scripts ?? null };
}
