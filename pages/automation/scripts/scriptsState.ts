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
  /** What the user knew of the saved code when they asked to arm it; null while the arm dialog is closed. */
  codesToArm: string[] | null;
}

/** A result and what it was asked for: code and range may have been changed since. */
export interface ScriptBacktest {
  code: string;
  sinceDays: number;
  report: ScriptBacktestReport;
}

interface UnsavedEdits {
  code: string;
  /** The saved code that the edits began with */
  base: string;
  /** What was sent to be saved since, the last one at the end; answers may have been lost. */
  sent?: readonly string[];
  /** Another's saved code, of which the user was told but which they have not read: the next save replaces it. */
  unread?: string;
}

/** By script id */
export type ScriptDrafts = Readonly<Record<string, UnsavedEdits>>;

export interface ScriptRequests {
  /** The operations that wait for an answer */
  pending: readonly string[];
  /** Whether the user still wants what an operation brings about: a start or an unanswered arming can be taken back */
  wanted: Readonly<Record<string, boolean>>;
}

export interface ScriptsState extends ScriptRequests {
  /** Null until the first answer */
  scripts: ScriptRecord[] | null;
  selection: ScriptSelection | null;
  drafts: ScriptDrafts;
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
  wanted: {},
  tab: "backtest",
  tabRequests: 0,
  backtestDays: 30,
  logs: {},
};

export function selectionOf({ id }: Pick<ScriptRecord, "id">): ScriptSelection {
  return {
    id,
    errors: [],
    warnings: [],
    scan: null,
    backtest: null,
    isReplaying: false,
    codesToArm: null,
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

/** The saved codes that are no news to the user. Under unsaved edits, a later one stays unseen. */
export function knownCodes(state: ScriptsState, id: string): string[] {
  const { base = savedCode(state, id), sent = [] } = state.drafts[id] ?? {};
  return [base, ...sent];
}

export function hasDraft({ drafts }: ScriptsState, id: string): boolean {
  return Object.hasOwn(drafts, id);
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

export const startOf = (id: string) => `enable ${id}`;
export const armingOf = (id: string) => `start ordering ${id}`;

/** Whether it is on its way, and the user has not taken it back. */
export function isUnderWay({ pending, wanted }: ScriptRequests, operation: string): boolean {
  return wanted[operation] === true && pending.includes(operation);
}

export function isBusy({ pending }: ScriptsState): boolean {
  return pending.some((operation) => blockingOperations.includes(operation));
}

/**
 * Keeps the selection while its script is listed, else selects the first. A draft ends once the engine holds it, unless
 * other code was sent last: when that is stored, the old code that an undo brought back would be nowhere else.
 */
export function withScripts(state: ScriptsState, scripts: ScriptRecord[]): ScriptsState {
  const isSaved = (id: string) => {
    const { code, sent } = state.drafts[id] ?? {};
    return (
      (sent?.at(-1) ?? code) === code && scripts.some((script) => script.id === id && script.code === code)
    );
  };
  const drafts = filterKeys(state.drafts, (id) => !isSaved(id)) as ScriptDrafts;
  if (scripts.some(({ id }) => id === state.selection?.id)) return { ...state, scripts, drafts };
  return { ...state, scripts, drafts, selection: scripts[0] ? selectionOf(scripts[0]) : null };
}

export function withDraft(state: ScriptsState, id: string, code: string): ScriptsState {
  const draft = { base: savedCode(state, id), ...state.drafts[id], code };
  return { ...state, drafts: { ...state.drafts, [id]: draft } };
}

export function withSentDraft(state: ScriptsState, id: string, code: string): ScriptsState {
  return changeDraft(state, id, ({ sent = [] }) => ({
    sent: [...sent.filter((other) => other !== code), code],
  }));
}

export function withUnreadCode(state: ScriptsState, id: string): ScriptsState {
  return changeDraft(state, id, () => ({ unread: savedCode(state, id) }));
}

/** Once the engine holds `code`, only what was typed since the request is unsaved. */
export function withSavedDraft(state: ScriptsState, id: string, code: string): ScriptsState {
  const draft = state.drafts[id];
  const saved = withoutDraft(state, id);
  return draft && draft.code !== code ? withDraft(saved, id, draft.code) : saved;
}

export function withoutDraft(state: ScriptsState, id: string): ScriptsState {
  const { [id]: _dropped, ...drafts } = state.drafts;
  return { ...state, drafts };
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

function changeDraft(
  state: ScriptsState,
  id: string,
  change: (draft: UnsavedEdits) => Partial<UnsavedEdits>,
): ScriptsState {
  const draft = state.drafts[id];
  if (!draft) return state;
  return { ...state, drafts: { ...state.drafts, [id]: { ...draft, ...change(draft) } } };
}
