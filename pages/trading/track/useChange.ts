import { useState } from "react";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { type ToastKind, useToast } from "#ui/kit/toasts/useToast";

export interface Outcome {
  kind: ToastKind;
  text: string;
}

/** Carries out a change, tells how it ended, and has the page read again. */
export function useChange(onRefresh: () => Promise<void>) {
  const toast = useToast();
  const [isBusy, setIsBusy] = useState(false);

  /** The outcome is null where the page itself shows it. */
  const change = async (carryOut: () => Promise<Outcome | null>) => {
    setIsBusy(true);
    try {
      const outcome = await carryOut();
      if (outcome) toast.push(outcome.text, outcome.kind);
    } catch (error) {
      toast.error(friendlyError(error));
    }
    await onRefresh();
    setIsBusy(false);
  };
  return { isBusy, change };
}

/** For answers that say themselves whether they refuse. */
export function tellAnswer({ ok, message }: { ok: boolean; message: string }): Outcome {
  return { kind: ok ? "success" : "error", text: message };
}
