/*
 * Creates, saves, validates, backtests and lints script code by way of the engine, and records
 * what comes back through `note`. Except in `create` and `lint`, which are handed their code, the
 * text comes from `editorCode` and so may differ from the record's `code`. A save goes through
 * `change`, which shows the new code as pending until the engine answers, while a create has no
 * record to patch yet and uses `settle`. Those four actions share one `useAction`; linting runs
 * outside it.
 */
import type { ScriptRecord } from "#model/engine/scripts";
import { tavrek } from "#ui/bridge";
import { formatNumber } from "#ui/kit/formatters";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import type { LintMarker } from "./editor/ScriptEditor";
import { shownOf } from "./pendingChanges";
import { dropDraft, editorCode, noteSavedCode } from "./scriptDrafts";
import { toLintMarkers } from "./scriptRules";
import type { ScriptChanges } from "./useScriptChanges";
import type { ScriptSelection, Scripts } from "./useScripts";

/** For what shows the selected script, or a part of it */
export interface SelectedScriptProps {
  script: ScriptRecord;
  selection: ScriptSelection;
  actions: ScriptActions;
}

export type ScriptActions = ScriptChanges & ReturnType<typeof useScriptEditing>;

/** What is done with scripts' code, one thing at a time. */
export function useScriptEditing({ keep, select, note }: Scripts, { settle, change }: ScriptChanges) {
  const toast = useToast();
  const { run, isBusy, busyKey } = useAction<"create" | "save" | "validate" | "backtest">();

  const warnOfRisk = (id: string, message: string) => {
    note(id, { tab: "risk" });
    toast.warn(message);
  };

  /** Resolves to the code as the engine has stored it. */
  const saveCode = async (script: ScriptRecord): Promise<string> => {
    const { id } = script;
    const code = editorCode(script);
    const result = await change(script, { code }, tavrek.scripts.save({ id, code }, shownOf(script)));
    const { script: saved, errors, warnings, audit, disarmed } = result;
    // The sent code goes along with the stored record, as the editor may hold newer text by the
    // time the engine answers.
    noteSavedCode(saved, code);
    // The scan is tied to the stored code, because an audit counts as that of the saved script
    // only while `scan.code` equals the record's `code`.
    note(id, { errors, warnings, scan: { code: saved.code, audit } });
    // One toast per save, validation errors first: with two errors and `disarmed` set, only this
    // warning appears and the tab stays as it is.
    if (errors.length > 0) toast.warn("Saved, but the script does not validate — it was disabled.");
    else if (disarmed)
      warnOfRisk(id, "Saved and DISABLED — the new code trips the risk audit. Check the Risk tab.");
    else if (audit?.ok === false)
      warnOfRisk(id, `Saved. Risk audit: ${formatNumber(audit.critical)} critical finding(s).`);
    else toast.success("Script saved.");
    return saved.code;
  };

  const checkCode = async (script: ScriptRecord) => {
    const { id } = script;
    const code = editorCode(script);
    const { ok, errors, warnings, audit } = await tavrek.scripts.validate(code);
    note(id, { errors, warnings, scan: { code, audit } });
    if (!ok) return;
    if (audit?.ok === false)
      warnOfRisk(id, `Runs, but the risk audit found ${formatNumber(audit.critical)} critical issue(s).`);
    else toast.success("Script is valid.");
  };

  const replay = async (script: ScriptRecord, sinceDays: number) => {
    const { id } = script;
    let { code } = script;
    note(id, { isReplaying: true });
    // The engine replays the code that it holds.
    if (editorCode(script) !== code) {
      // `code` is reassigned only once the save has succeeded, so that the report below is
      // labelled with the code the engine stored.
      const save = async () => (code = await saveCode(script));
      await run(save, { key: "backtest", isUrgent: true });
    }
    const report = await tavrek.scripts.backtest({ id, sinceDays });
    // An empty answer replaces the earlier backtest too, so no old result stays beside the error
    // toast.
    note(id, { backtest: report && { code, sinceDays, report } });
    if (!report) toast.error("Engine not running — start the backend first.");
  };

  return {
    isBusy,
    busyKey,
    /** Resolves to whether the script was saved. */
    create: (code: string, findings?: Partial<ScriptSelection>) =>
      run(() => settle(tavrek.scripts.save({ code }).then(keep)), {
        key: "create",
        isUrgent: true,
        onSuccess({ script: { id }, errors, warnings }) {
          // The id may have been a deleted script's.
          dropDraft(id);
          // `findings` is spread last, so what the caller passes wins over the engine's errors and
          // warnings.
          select(id, { errors, warnings, ...findings });
          if (errors.length > 0) toast.warn("Imported with validation errors — fix before enabling.");
        },
      }),
    discard({ id }: ScriptRecord): void {
      dropDraft(id);
      note(id, { errors: [], warnings: [] });
    },
    save: (script: ScriptRecord) => run(() => saveCode(script), { key: "save" }),
    validate: (script: ScriptRecord) => run(() => checkCode(script), { key: "validate" }),
    backtest: (script: ScriptRecord, sinceDays: number) =>
      run(() => replay(script, sinceDays), {
        key: "backtest",
        // Ends what `replay` began with `isReplaying: true`; `replay` has no reset of its own.
        onSettled: () => note(script.id, { isReplaying: false }),
      }),
    /** Rejects when the engine fails; the editor then shows no markers. */
    async lint(script: ScriptRecord, code: string): Promise<LintMarker[]> {
      if (code.trim() === "") return [];
      const validation = await tavrek.scripts.validate(code);
      // The user may have typed on during the check. An audit of the older text is then not noted,
      // though its markers are still returned.
      if (editorCode(script) === code) note(script.id, { scan: { code, audit: validation.audit } });
      return toLintMarkers(validation);
    },
  };
}
