import { useEffect, useState } from "react";
import type { ShownScript } from "#model/bridge/desktopBridge";
import type { ScriptAudit, ScriptBacktestReport, ScriptRecord, ScriptStatus } from "#model/engine/scripts";
import { tavrek } from "#ui/bridge";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { useToast } from "#ui/kit/toasts/useToast";
import { useOnChange } from "#ui/kit/useOnChange";
import { useAnchor } from "#ui/shell/pages/pageAnchors";
import { runningEngine } from "#ui/shell/store/appStoreValue";
import { useApp, useAppSource } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { useStore } from "#ui/state/store";
import { isPending, pendingChanges, withPending } from "./pendingChanges";
import { dropSavedDrafts, useIsEdited } from "./scriptDrafts";

export type ScriptTab = "shadow" | "backtest" | "risk" | "log" | "docs";

/** A result and what it was asked for: code and range may have been changed since. */
export interface ScriptBacktest {
  code: string;
  sinceDays: number;
  report: ScriptBacktestReport;
}

/** The selected script, and what was found out about it. */
export interface ScriptSelection {
  id?: string;
  /** Stays when another script is selected. */
  tab: ScriptTab;
  errors?: string[];
  warnings?: string[];
  /** The audit of the last lint, validation or save, and the code that it is about */
  scan?: { code: string; audit: ScriptAudit | null };
  backtest?: ScriptBacktest | null;
  isReplaying?: boolean;
  /** The question before it places real orders, while that is open: what it is about, and whether its yes was sent */
  arming?: { shown: ShownScript; isSent: boolean };
  /** The user has come to arm it. */
  isToArm?: boolean;
}

export type Scripts = ReturnType<typeof useScripts>;

/** Another window or an agent may change a script, and no push says so. */
const POLL_MS = 12_000;
/** Nor that one has finished starting. */
const STARTING_POLL_MS = 2000;
const MAX_NOTICE_ERROR_LENGTH = 140;

const question = ["scripts"] as const;

/** The engine's scripts, and the selected one: the wanted one, else the first. */
export function useScripts() {
  const list = useScriptList();
  const { scripts } = list;
  const pending = useStore(pendingChanges);
  const [wantedId, setWantedId] = useState(useAnchor("scripts"));
  const [selection, setSelection] = useState<ScriptSelection>({ tab: "backtest" });

  const find = (wanted?: string) => scripts?.find(({ id }) => id === wanted);
  const listed = find(wantedId) ?? find(selection.id) ?? scripts?.[0];
  if (listed && listed.id !== selection.id)
    setSelection({ id: listed.id, tab: selection.tab, isToArm: listed.id === wantedId });
  // The question is answered, whoever did so.
  else if (selection.arming && listed?.dryRun === false) setSelection({ ...selection, arming: undefined });

  // Not during a save: the old code that an undo brings back would be nowhere else afterwards.
  useEffect(() => dropSavedDrafts(scripts?.filter(({ id }) => !isPending(id, "code")) ?? []));

  return {
    ...list,
    script: listed && withPending(listed, pending),
    selection,
    select(id: string, findings?: Partial<ScriptSelection>) {
      setWantedId(id);
      setSelection((now) => ({ ...(now.id === id ? now : { id, tab: now.tab }), ...findings }));
    },
    /** Ignored when another script has been selected meanwhile. */
    note(id: string, findings: Partial<ScriptSelection>) {
      setSelection((now) => (now.id === id ? { ...now, ...findings } : now));
    },
  };
}

function useScriptList() {
  const toast = useToast();
  const { answers } = useAppSource();
  const engine = useApp(runningEngine);
  const list = useEngineData(question, () => tavrek.scripts.list(), { everyMs: POLL_MS });
  const { last, reload, invalidate } = list;
  const newestAnswer = () => answers.find<{ scripts: ScriptRecord[] }>(JSON.stringify(question));

  // What a script did ended with its engine. Those that are enabled start with the next one.
  const stopped: ScriptStatus = { state: "off", detail: "The trading engine is not running." };
  const starting: ScriptStatus = { state: "starting", detail: "The trading engine has just started." };
  const scripts = last?.scripts.map((script) => {
    if (newestAnswer()?.engine === engine) return script;
    return { ...script, status: engine !== null && script.enabled ? starting : stopped };
  });

  const isAnyStarting = scripts?.some(({ status }) => status?.state === "starting");
  useEffect(() => {
    if (isAnyStarting) return pollWhileVisible(reload, STARTING_POLL_MS);
  }, [isAnyStarting, reload]);
  // The mode, the master switch and the limits change what the scripts do.
  useOnChange(useConfig(), invalidate);
  useEffect(
    () =>
      tavrek.scripts.onStatus(({ enabled, lastError }) => {
        void invalidate();
        if (enabled === false && lastError)
          toast.warn(`Script disabled: ${lastError.slice(0, MAX_NOTICE_ERROR_LENGTH)}`);
      }),
    [toast, invalidate],
  );

  /** Lets the list hold what the engine has answered to a change, until it has been read again. */
  const keep = async <Answer extends { script: ScriptRecord }>(answer: Answer): Promise<Answer> => {
    const known = newestAnswer()?.data.scripts ?? [];
    const newest = new Map([...known, answer.script].map((script) => [script.id, script]));
    await answers.ask(JSON.stringify(question), async () => ({ scripts: [...newest.values()] }));
    return answer;
  };
  const newestOf = (id: string) => newestAnswer()?.data.scripts.find((script) => script.id === id);
  return { list, scripts: scripts ?? null, newestOf, keep };
}

/** The last scan, unless its edits were discarded or the saved code was replaced since; else the record's audit. */
export function useShownAudit(script: ScriptRecord, { scan }: ScriptSelection) {
  const isEdited = useIsEdited(script);
  const isOfSaved = scan?.code === script.code;
  const audit = isEdited || isOfSaved ? scan?.audit : null;
  /** It is about unsaved edits, not about the code that runs. */
  const coversDraft = !!audit && !isOfSaved;
  return { audit: audit ?? script.audit, coversDraft };
}
