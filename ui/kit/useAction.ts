import { useCallback, useRef, useState } from "react";
import { UNSAVED_STOP_TEXT } from "#model/texts/unsavedStopText";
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

/**
 * Runs what the user asked for, one task at a time. A rejection, or a reply whose `ok` is not exactly true, shows as
 * an error toast: `run(() => tavrek.profiles.delete(id), { success: "Deleted", refusal: "Failed" })`.
 */
export function useAction<Key = string>(): Action<Key> {
  const toast = useToast();
  const [running, setRunning] = useState<{ key?: Key } | null>(null);
  // State alone would let a second call of the same tick through.
  const runningCount = useRef(0);

  const run = useCallback(
    async <Reply>(task: () => Promise<Reply>, options: ActionOptions<Reply, Key> = {}) => {
      const { key, onSuccess, success, refusal, isUrgent, errorPrefix = "", onSettled } = options;
      if (runningCount.current > 0 && !isUrgent) return false;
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

      runningCount.current += 1;
      setRunning({ key });
      const succeeded = await attempt(async () => {
        const reply = requireAccepted(await task(), refusal !== undefined);
        await onSuccess?.(reply);
        const text = typeof success === "function" ? success(reply) : success;
        if (text) toast.success(text);
      });
      if (onSettled) await attempt(onSettled);
      runningCount.current -= 1;
      if (runningCount.current === 0) setRunning(null);
      return succeeded;
    },
    [toast],
  );
  return { isBusy: running !== null, busyKey: running?.key ?? null, run };
}

/** Throws a refusal as it is: `friendlyError` reads its `message` or `error`. */
function requireAccepted<Reply>(reply: Reply, needsOk: boolean): Accepted<Reply> {
  const hasOk = typeof reply === "object" && reply !== null && "ok" in reply;
  if (hasOk ? reply.ok !== true : needsOk) throw reply;
  return reply as Accepted<Reply>;
}
