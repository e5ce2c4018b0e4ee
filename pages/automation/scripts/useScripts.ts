import { useEffect } from "react";
import type { ScriptRecord, ScriptStatus } from "#model/engine/scripts";
import { tavrek } from "#ui/bridge";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { unknownOutcomeText } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useOnChange } from "#ui/kit/useOnChange";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { pendingCode } from "./pendingChanges";
import { dropSavedDrafts } from "./scriptDrafts";

export type Scripts = ReturnType<typeof useScripts>;

/** Another window or an agent may change a script, and no push says so. */
const POLL_MS = 12_000;
/** While a script is starting: its user waits to see it run, and no push says so. */
const STARTING_POLL_MS = 2000;
const MAX_NOTICE_ERROR_LENGTH = 140;

const stopped: ScriptStatus = { state: "off", detail: "The trading engine is not running." };
const starting: ScriptStatus = { state: "starting", detail: "The trading engine has just started." };

/** The engine's scripts. */
export function useScripts() {
  const toast = useToast();
  const isEngineRunning = useBackendRunning();
  const list = useEngineData(["scripts"], () => tavrek.scripts.list(), { everyMs: POLL_MS });
  const { last, isOutlived, amend, reload, invalidate } = list;

  // What a script did ended with its engine. Those that are enabled start with the next one.
  const statusOf = ({ enabled, status }: ScriptRecord) =>
    isOutlived ? (isEngineRunning && enabled ? starting : stopped) : status;
  const scripts = last?.scripts.map((script) => ({ ...script, status: statusOf(script) })) ?? null;

  const isAnyStarting = scripts?.some(({ status }) => status?.state === "starting");
  useEffect(() => {
    if (isAnyStarting) return pollWhileVisible(reload, STARTING_POLL_MS);
  }, [isAnyStarting, reload]);
  // The mode, the master switch and the limits change what the scripts do.
  useOnChange(useConfig(), invalidate);
  // Not during a save: the old code that an undo brings back would be nowhere else afterwards.
  useEffect(
    () => dropSavedDrafts(last?.scripts.filter(({ id }) => pendingCode(id) === undefined) ?? []),
    [last],
  );

  useEffect(
    () =>
      tavrek.scripts.onStatus(({ id, enabled, lastError }) => {
        amend(({ scripts }) => ({
          scripts: scripts.map((script) =>
            script.id === id ? { ...script, enabled, lastError: lastError ?? script.lastError } : script,
          ),
        }));
        void invalidate();
        if (enabled === false && lastError)
          toast.warn(`Script disabled: ${lastError.slice(0, MAX_NOTICE_ERROR_LENGTH)}`);
      }),
    [toast, amend, invalidate],
  );

  /** Without an answer, the engine may have changed something all the same, so the list is read again. */
  const settle = async <Reply>(
    request: Promise<Reply>,
    listAfter: (reply: Reply, scripts: ScriptRecord[]) => ScriptRecord[],
  ): Promise<Reply> => {
    try {
      const reply = await request;
      amend(({ scripts }) => ({ scripts: listAfter(reply, scripts) }));
      return reply;
    } catch (error) {
      const text = unknownOutcomeText(error, "Scripts");
      throw text ? new Error(text) : error;
    } finally {
      void invalidate();
    }
  };

  return {
    list,
    all: scripts,
    /** Lists the script that the engine has answered with. */
    change: <Reply extends { script: ScriptRecord }>(request: Promise<Reply>) =>
      settle(request, ({ script }, scripts) => [
        ...new Map([...scripts, script].map((each) => [each.id, each])).values(),
      ]),
    remove: (removedId: string) =>
      settle(tavrek.scripts.delete(removedId), ({ ok }, scripts) =>
        scripts.filter(({ id }) => !ok || id !== removedId),
      ),
  };
}
