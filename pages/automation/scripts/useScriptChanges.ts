import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import type { ScriptRecord } from "#model/engine/scripts";
import { SCRIPT_CHANGED_TEXT } from "#model/texts/scriptChangedText";
import { tavrek } from "#ui/bridge";
import { friendlyError, unknownOutcomeText } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { dropPending, pendingChanges, shownOf } from "./pendingChanges";
import { dropDraft, noteSavedCode } from "./scriptDrafts";
import { toggleCoin } from "./scriptRules";
import type { Scripts } from "./useScripts";

export type ScriptChanges = ReturnType<typeof useScriptChanges>;

/** What changes a script. Nothing here waits for other actions of the page, or is held back by them. */
export function useScriptChanges({ list, newestOf, keep, selection, note }: Scripts) {
  const toast = useToast();
  const action = useAction();
  const run: typeof action.run = (task, options) => action.run(task, { ...options, isUrgent: true });

  /** Without an answer, the engine may have changed something all the same, so the list is read again. */
  const settle = async <Reply>(request: Promise<Reply>): Promise<Reply> => {
    try {
      return await request;
    } catch (error) {
      const text = unknownOutcomeText(error, "Scripts");
      throw text ? new Error(text) : error;
    } finally {
      void list.invalidate();
    }
  };

  /** The script shows `patch` until the engine has answered. */
  const change = async <Reply extends { script: ScriptRecord }>(
    { id }: ScriptRecord,
    patch: Partial<ScriptRecord>,
    request: Promise<Reply>,
  ): Promise<Reply> => {
    const pending = { id, patch };
    pendingChanges.set([...pendingChanges.getSnapshot(), pending]);
    try {
      return await settle(request.then(keep));
    } catch (error) {
      if (friendlyError(error) === SCRIPT_CHANGED_TEXT) await takeAsSeen(id);
      throw error;
    } finally {
      dropPending((other) => other === pending);
    }
  };

  /** The user is told that the script was changed, so their next press may replace what it is now. */
  const takeAsSeen = async (id: string) => {
    await list.invalidate();
    const script = newestOf(id);
    if (script) noteSavedCode(script);
    note(id, { arming: undefined });
  };

  /** Goes at once, and takes back the start that is on its way. */
  const stop = (
    script: ScriptRecord,
    field: "enabled" | "dryRun",
    request: Promise<{ script: ScriptRecord }>,
  ) => {
    dropPending(({ id, patch }) => id === script.id && field in patch);
    return change(script, {}, request);
  };

  const disarm = (script: ScriptRecord) =>
    run(async () => {
      await stop(script, "dryRun", tavrek.scripts.setDryRun(script.id, true));
      toast.info("Back to shadow — this script records intents instead of ordering.");
    });

  return {
    settle,
    change,
    disable: (script: ScriptRecord) =>
      run(() => stop(script, "enabled", tavrek.scripts.setEnabled(script.id, false))),
    enable: (script: ScriptRecord) =>
      run(async () => {
        const request = tavrek.scripts.setEnabled(script.id, true, shownOf(script));
        const { enabled, dryRun } = (await change(script, { enabled: true }, request)).script;
        if (!enabled) return;
        if (dryRun) toast.success("Script enabled — it starts recording shadow orders on the next tick.");
        else if (!(await tavrek.config.get()).scriptsLiveEnabled)
          toast.info(
            'Script enabled, but it is ARMED and the master "Scripts live" switch is off — it will not run until you turn that on.',
          );
      }),
    disarm,
    askToArm(script: ScriptRecord): void {
      // It may be armed already, by a request whose answer was lost.
      note(script.id, { arming: { shown: shownOf({ ...script, dryRun: false }), isSent: false } });
      // For the newest shadow record
      void list.invalidate();
    },
    arm(script: ScriptRecord) {
      const shown = selection.arming?.shown;
      note(script.id, { arming: shown && { shown, isSent: true } });
      return run(async () => {
        const request = tavrek.scripts.setDryRun(script.id, false, shown);
        const { dryRun } = (await change(script, { dryRun: false }, request)).script;
        if (!dryRun) toast.info(describeArming(await tavrek.config.get()));
      });
    },
    cancelArming(script: ScriptRecord): void {
      note(script.id, { arming: undefined });
      // Only the engine knows whether it is armed.
      if (selection.arming?.isSent) void disarm(script);
    },
    toggleCoin(script: ScriptRecord, coin: string) {
      const { id, dryRun } = script;
      // Without any, it would trade all of them.
      if (!dryRun && String(script.assets) === coin)
        return toast.info("An armed script needs at least one coin.");
      const assets = toggleCoin(script.assets, coin);
      return run(() => change(script, { assets }, tavrek.scripts.setAssets(id, assets, shownOf(script))));
    },
    remove: ({ id }: ScriptRecord) =>
      run(() => settle(tavrek.scripts.delete(id)), {
        refusal: "Delete failed",
        onSuccess: () => dropDraft(id),
        success: "Script deleted.",
      }),
  };
}

function describeArming(config: AppConfig): string {
  return isAccountLive(config) && config.scriptsLiveEnabled
    ? "ARMED. This script now places real orders when it fires."
    : 'ARMED. It needs Live and "Scripts live" to trade.';
}
