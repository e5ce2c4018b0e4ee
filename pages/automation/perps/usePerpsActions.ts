import { useState } from "react";
import type { PerpsActionResult } from "#model/engine/perps";
import { tavrek } from "#ui/bridge";
import type { Confirm, ConfirmQuestion } from "#ui/kit/dialogs/useConfirm";
import { outcomeOfError, outcomeOfReply } from "#ui/kit/spending/outcome";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";

type PerpsActionName = "cancel" | "flatten" | "link" | "unlink";

export interface PerpsActions {
  busyAction: PerpsActionName | null;
  /** Set while the last action may or may not have gone through. */
  unknownOutcome: string | null;
  run(name: PerpsActionName): Promise<void>;
}

interface PerpsAction {
  request(): Promise<PerpsActionResult>;
  question?: ConfirmQuestion;
  /** Where to see what came of it when no answer arrives. */
  whereToLook: string;
}

const actions: Record<PerpsActionName, PerpsAction> = {
  cancel: { request: () => tavrek.perps.cancelAll(), whereToLook: "your Perps quotes" },
  flatten: {
    request: () => tavrek.perps.flatten(),
    question: {
      title: "Flatten all positions?",
      body: "Close EVERY open Perps position now with reduce-only market orders (up to 0.5% through the touch)? Turn the engine off first, or it will start quoting again next tick.",
      confirmLabel: "Flatten",
      danger: true,
    },
    whereToLook: "your Perps positions",
  },
  link: { request: () => tavrek.perps.link(), whereToLook: "your Perps account" },
  unlink: {
    request: () => tavrek.perps.unlink(),
    question: {
      title: "Unlink the Perps account?",
      body: "Your quotes are cancelled first; positions stay open.",
      confirmLabel: "Unlink",
      danger: true,
    },
    whereToLook: "your Perps account",
  },
};

const toastKinds = { ok: "success", refused: "error", unknown: "warn" } as const;

/** Runs one action on the Perps account at a time. */
export function usePerpsActions(confirm: Confirm, onSettled: () => void): PerpsActions {
  const toast = useToast();
  const action = useAction<PerpsActionName>();
  const [unknownOutcome, setUnknownOutcome] = useState<string | null>(null);

  const send = async ({ request, whereToLook }: PerpsAction) => {
    setUnknownOutcome(null);
    const { status, message } = await request().then(outcomeOfReply, (error) =>
      outcomeOfError(error, whereToLook),
    );
    toast.push(message, toastKinds[status]);
    if (status === "unknown") setUnknownOutcome(message);
    onSettled();
  };

  const run = async (name: PerpsActionName) => {
    const { question } = actions[name];
    if (!question || (await confirm(question))) await action.run(() => send(actions[name]), { key: name });
  };

  return { busyAction: action.busyKey, unknownOutcome, run };
}
