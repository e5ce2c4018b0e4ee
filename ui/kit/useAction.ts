import { useCallback, useId } from "react";
import { UNSAVED_STOP_TEXT } from "#model/texts/unsavedStopText";
import { Store, useStore } from "#ui/state/store";
import { friendlyError } from "./toasts/friendlyError";
import { useToast } from "./toasts/useToast";

type Accepted<Reply> = Exclude<Reply, { ok: false }>;

export interface ActionOptions<Reply, Key> {
  /** Becomes `busyKey`, for a hook that serves several buttons or rows. */
  key?: Key;
  /** Awaited after a success, before its toast. */
  onSuccess?: (reply: Accepted<Reply>) => unknown;
  /** The success toast; none without a text. */
  success?: string | ((reply: Accepted<Reply>) => string | null | undefined);
  /** The error toast for a refusal that brings no message. With it, a reply without `ok` is a refusal too. */
  refusal?: Reply extends { ok: boolean } ? string : never;
  /** Runs while an earlier one still waits: a stop must never be ignored, nor a way back to the last choice. */
  isUrgent?: boolean;
  /** Goes before the reason in the error toast: "Go live failed: ". */
  errorPrefix?: string;
  /** Awaited after every outcome, while still busy: the place to reload. */
  onSettled?: () => unknown;
}

export interface Action<Key> {
  isBusy: boolean;
  busyKey: Key | null;
  /** Never rejects. True when the task succeeded; false when it failed, or was ignored because one is running. */
  run<Reply>(task: () => Promise<Reply>, options?: ActionOptions<Reply, Key>): Promise<boolean>;
}

/** One entry for each running task, with the place that it belongs to. */
const running = new Store<readonly { place: string; key?: unknown }[]>([]);

/**
 * Runs what the user asked for, one task at a time. A rejection, or a reply whose `ok` is not exactly true, shows as
 * an error toast: `run(() => tavrek.profiles.delete(id), { success: "Deleted", refusal: "Failed" })`.
 * A task with a `name` still counts when the user leaves the page and comes back: else what it is slow to store would
 * replace what is stored meanwhile.
 */
export function useAction<Key = string>(name?: string): Action<Key> {
  const toast = useToast();
  const id = useId();
  const place = name ?? id;
  const last = useStore(running, (tasks) => tasks.findLast((task) => task.place === place));

  const run = useCallback(
    async <Reply>(task: () => Promise<Reply>, options: ActionOptions<Reply, Key> = {}) => {
      const { key, onSuccess, success, refusal, isUrgent, errorPrefix = "", onSettled } = options;
      if (!isUrgent && running.getSnapshot().some((other) => other.place === place)) return false;
      const attempt = async (step: () => unknown) => {
        try {
          await step();
          return true;
        } catch (error) {
          const reason = friendlyError(error, refusal);
          // Such a stop has worked.
          toast.error(reason.startsWith(UNSAVED_STOP_TEXT) ? reason : errorPrefix + reason);
          return false;
        }
      };

      const entry = { place, key };
      running.set([...running.getSnapshot(), entry]);
      const succeeded = await attempt(async () => {
        const reply = requireAccepted(await task(), refusal !== undefined);
        await onSuccess?.(reply);
        const text = typeof success === "function" ? success(reply) : success;
        if (text) toast.success(text);
      });
      if (onSettled) await attempt(onSettled);
      running.set(running.getSnapshot().filter((other) => other !== entry));
      return succeeded;
    },
    [toast, place],
  );
  return { isBusy: last !== undefined, busyKey: (last?.key as Key | undefined) ?? null, run };
}

/** Throws a refusal as it is: `friendlyError` reads its `message` or `error`. */
function requireAccepted<Reply>(reply: Reply, needsOk: boolean): Accepted<Reply> {
  const hasOk = typeof reply === "object" && reply !== null && "ok" in reply;
  if (hasOk ? reply.ok !== true : needsOk) throw reply;
  return reply as Accepted<Reply>;
}
