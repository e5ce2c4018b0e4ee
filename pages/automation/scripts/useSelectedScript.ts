import { useLayoutEffect, useRef, useState } from "react";
import type { ShownScript } from "#model/bridge/desktopBridge";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import type { ScriptAudit, ScriptBacktestReport, ScriptRecord } from "#model/engine/scripts";
import { SCRIPT_CHANGED_TEXT } from "#model/texts/scriptChangedText";
import { tavrek } from "#ui/bridge";
import { formatNumber } from "#ui/kit/formatters";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useStore } from "#ui/state/store";
import type { LintMarker } from "./editor/ScriptEditor";
import { dropPending, pendingChanges, pendingCode, shownOf, withPending } from "./pendingChanges";
import { dropDraft, editorCode, noteSavedCode, useIsEdited } from "./scriptDrafts";
import { toggleCoin, toLintMarkers } from "./scriptRules";
import type { Scripts } from "./useScripts";

export type ScriptTab = "shadow" | "backtest" | "risk" | "log" | "docs";

/** What was found out about the selected script since it was selected. */
export interface ScriptFindings {
  /** The script that they are about */
  id?: string;
  /** The user has come to arm it. */
  isToArm?: boolean;
  errors?: string[];
  warnings?: string[];
  /** The audit of the last lint, validation or save, and the code that it is about */
  scan?: { code: string; audit: ScriptAudit | null };
  backtest?: ScriptBacktest;
  /** The question before it places real orders, while that is open, and whether its yes was sent */
  arming?: { shown: ShownScript; isSent: boolean };
}

/** A result and what it was asked for: code and range may have been changed since. */
export interface ScriptBacktest {
  code: string;
  sinceDays: number;
  report: ScriptBacktestReport;
}

export type SelectedScript = ReturnType<typeof useSelectedScript>;

export interface SelectedScriptOptions {
  scripts: Scripts;
  firstFindings: ScriptFindings;
  tab: ScriptTab;
  openTab: (tab: ScriptTab) => void;
  backtestDays: number;
  chooseDays: (days: number) => void;
}

/** The selected script and all that can be done with it. */
export function useSelectedScript(listed: ScriptRecord, options: SelectedScriptOptions) {
  const { scripts, firstFindings, tab, openTab, backtestDays, chooseDays } = options;
  const { id } = listed;
  const script = withPending(listed, useStore(pendingChanges));
  const [findings, setFindings] = useState<ScriptFindings>({});
  if (findings.id !== id) setFindings({ ...firstFindings, id });
  // The question is answered, whoever did so.
  else if (findings.arming && !listed.dryRun) setFindings({ ...findings, arming: undefined });
  /** Ignored once another script was selected, while an answer was awaited. */
  const note = (news: ScriptFindings) =>
    setFindings((known) => (known.id === id ? { ...known, ...news } : known));
  /** Null once the page was left. */
  const shown = useRef<{ id: string; tab: ScriptTab }>(null);
  useLayoutEffect(() => {
    shown.current = { id, tab };
    return () => {
      shown.current = null;
    };
  }, [id, tab]);
  const toast = useToast();
  const editing = useAction();
  const { run } = useAction();
  /** Never ignored, whatever else is on its way. */
  const runNow: typeof run = (task, options) => run(task, { ...options, isUrgent: true });

  /** The script shows `patch` until the engine has answered. */
  const change = async <Reply extends { script: ScriptRecord }>(
    patch: Partial<ScriptRecord>,
    request: Promise<Reply>,
  ): Promise<Reply> => {
    const pending = { id, patch };
    pendingChanges.set([...pendingChanges.getSnapshot(), pending]);
    try {
      return await scripts.change(request);
    } catch (error) {
      if (friendlyError(error) === SCRIPT_CHANGED_TEXT) await takeAsSeen().catch(() => {});
      throw error;
    } finally {
      dropPending((other) => other === pending);
    }
  };

  /** The user is told that the script was changed, so their next press may replace what it is now. */
  const takeAsSeen = async () => {
    note({ arming: undefined });
    const now = await tavrek.scripts.list();
    for (const script of now.scripts) if (script.id === id) noteSavedCode(script);
  };

  /** Takes back the start that is on its way, too. */
  const stop = (field: "enabled" | "dryRun", request: Promise<{ script: ScriptRecord }>) => {
    dropPending((pending) => pending.id === id && field in pending.patch);
    return scripts.change(request);
  };

  const disarm = () =>
    runNow(() => stop("dryRun", tavrek.scripts.setDryRun(id, true)), {
      onSuccess({ script }) {
        if (script.dryRun) toast.info("Back to shadow — this script records intents instead of ordering.");
      },
    });

  const warnOfRisk = (message: string) => {
    if (shown.current?.id === id && shown.current.tab !== "risk") openTab("risk");
    toast.warn(message);
  };

  /** Resolves to the code as the engine has stored it. */
  const saveCode = async (): Promise<string> => {
    const code = editorCode(listed);
    const result = await change({ code }, tavrek.scripts.save({ id, code }, shownOf(script)));
    const { script: saved, errors, warnings, audit, disarmed } = result;
    noteSavedCode(saved, code);
    note({ errors, warnings, scan: { code: saved.code, audit } });
    if (errors.length > 0) toast.warn("Saved, but the script does not validate — it was disabled.");
    else if (disarmed)
      warnOfRisk("Saved and DISABLED — the new code trips the risk audit. Check the Risk tab.");
    else if (audit?.ok === false)
      warnOfRisk(`Saved. Risk audit: ${formatNumber(audit.critical)} critical finding(s).`);
    else toast.success("Script saved.");
    return saved.code;
  };

  const checkCode = async () => {
    const code = editorCode(listed);
    const { ok, errors, warnings, audit } = await tavrek.scripts.validate(code);
    note({ errors, warnings, scan: { code, audit } });
    if (!ok || shown.current?.id !== id) return;
    if (audit?.ok === false)
      warnOfRisk(`Runs, but the risk audit found ${formatNumber(audit.critical)} critical issue(s).`);
    else toast.success("Script is valid.");
  };

  const replay = async () => {
    let { code } = listed;
    openTab("backtest");
    // The engine replays the code that it holds.
    if (editorCode(listed) !== code)
      await runNow(async () => {
        code = await saveCode();
      });
    const report = await tavrek.scripts.backtest({ id, sinceDays: backtestDays });
    note({ backtest: report ? { code, sinceDays: backtestDays, report } : undefined });
    if (!report) toast.error("Engine not running — start the backend first.");
  };

  return {
    script,
    findings,
    tab,
    /** The code whose save is on its way */
    savingCode: pendingCode(id),
    openTab,
    backtestDays,
    chooseDays,
    isBusy: editing.isBusy,
    isReplaying: editing.busyKey === id,
    disable: () => runNow(() => stop("enabled", tavrek.scripts.setEnabled(id, false))),
    enable: () =>
      runNow(() => change({ enabled: true }, tavrek.scripts.setEnabled(id, true, shownOf(script))), {
        async onSuccess({ script: { enabled, dryRun, status } }) {
          if (!enabled || (dryRun && status?.state === "blocked")) return;
          if (dryRun) toast.success("Script enabled — it starts recording shadow orders on the next tick.");
          else if (!(await tavrek.config.get()).scriptsLiveEnabled)
            toast.info(
              'Script enabled, but it is ARMED and the master "Scripts live" switch is off — it will not run until you turn that on.',
            );
        },
      }),
    disarm,
    askToArm(): void {
      // Not its mode: it may be armed already, by a request whose answer was lost.
      const { code, assets } = shownOf(script);
      note({ arming: { shown: { code, assets }, isSent: false } });
      // For the newest shadow record
      void scripts.list.invalidate();
    },
    arm() {
      const { arming } = findings;
      // The last yes is still on its way.
      if (!arming || !script.dryRun) return;
      note({ arming: { ...arming, isSent: true } });
      runNow(() => change({ dryRun: false }, tavrek.scripts.setDryRun(id, false, arming.shown)), {
        async onSuccess({ script: { dryRun } }) {
          if (!dryRun) toast.info(describeArming(await tavrek.config.get()));
        },
      });
    },
    cancelArming(): void {
      note({ arming: undefined });
      // Only the engine knows whether it is armed.
      if (findings.arming?.isSent) void disarm();
    },
    toggleCoin(coin: string) {
      // Without any, it would trade all of them.
      if (!script.dryRun && String(script.assets) === coin)
        return toast.info("An armed script needs at least one coin.");
      const assets = toggleCoin(script.assets, coin);
      return runNow(() => change({ assets }, tavrek.scripts.setAssets(id, assets, shownOf(script))));
    },
    async remove() {
      const reply = await scripts.remove(id);
      if (reply.ok) dropDraft(id);
      return reply;
    },
    discard(): void {
      dropDraft(id);
      note({ errors: [], warnings: [] });
    },
    save: () => editing.run(saveCode),
    validate: () => editing.run(checkCode),
    backtest: () => editing.run(replay, { key: id }),
    /** Rejects when the engine fails; the editor then shows no markers. */
    async lint(code: string): Promise<LintMarker[]> {
      if (code.trim() === "") return [];
      const validation = await tavrek.scripts.validate(code);
      if (editorCode(listed) === code) note({ scan: { code, audit: validation.audit } });
      return toLintMarkers(validation);
    },
  };
}

/** The last scan, unless its edits were discarded or the saved code was replaced since; else the record's audit. */
export function useShownAudit({ script, findings: { scan } }: SelectedScript) {
  const isEdited = useIsEdited(script);
  const isOfSaved = scan?.code === script.code;
  const audit = isEdited || isOfSaved ? scan?.audit : null;
  /** It is about unsaved edits, not about the code that runs. */
  const coversDraft = !!audit && !isOfSaved;
  return { audit: audit ?? script.audit, coversDraft };
}

function describeArming(config: AppConfig): string {
  return isAccountLive(config) && config.scriptsLiveEnabled
    ? "ARMED. This script now places real orders when it fires."
    : 'ARMED. It needs Live and "Scripts live" to trade.';
}
