/*
 * Runs the four actions on the Perps account and tells the user what came of them. A run first
 * asks its question, if it has one, then sends the request, turns the reply or the error into an
 * outcome, shows that as a toast and calls `onSettled`. An outcome that can't be known also stays
 * in `unknownOutcome` until the next action is sent.
 */
import { useState } from "react";
import { isAccountLive } from "#model/config/accountMode";
import type { PerpsActionResult } from "#model/engine/perps";
import { tavrek } from "#ui/bridge";
import type { Confirm, ConfirmQuestion } from "#ui/kit/dialogs/useConfirm";
import { outcomeOfError, outcomeOfReply } from "#ui/kit/spending/outcome";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useAppSource } from "#ui/shell/store/useApp";

/**
 * A name added here also needs an entry in `actions` and a `useAction` in `runs`, as both are
 * looked up by it.
 */
const actionNames = ["cancel", "flatten", "link", "unlink"] as const;
type PerpsActionName = (typeof actionNames)[number];

export interface PerpsActions {
  /** Those that wait for an answer. */
  busy: readonly PerpsActionName[];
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

/**
 * Each request reads `tavrek.perps` only when it is sent, so importing this module doesn't need
 * the bridge.
 */
const actions: Record<PerpsActionName, PerpsAction> = {
  cancel: { request: () => tavrek.perps.cancelAll(), whereToLook: "your Perps quotes" },
  flatten: {
    request: () => tavrek.perps.flatten(),
    question: {
      title: "Flatten all positions?",
      body: "Close EVERY open Perps position now with reduce-only market orders (up to 0.5% through the touch)? Turn the engine off first, or it will start quoting again next tick.",
      confirmLabel: "Flatten",
      danger: true,
      spends: true,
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

const requotesText = "The engine is still on, so it will quote again. Switch it off to stay out.";

/** Runs the actions on the Perps account. Each is sent once at a time, and none waits for another. */
export function usePerpsActions(confirm: Confirm, onSettled: () => void): PerpsActions {
  const toast = useToast();
  const app = useAppSource();
  // One `useAction` per name keeps their busy states apart, so `busy` can hold several names.
  const runs = { cancel: useAction(), flatten: useAction(), link: useAction(), unlink: useAction() };
  const [unknownOutcome, setUnknownOutcome] = useState<string | null>(null);

  const send = async (name: PerpsActionName) => {
    const { request, whereToLook } = actions[name];
    setUnknownOutcome(null);
    // The error handler is the second argument of `then`, so it sees only a failed request, not an
    // error thrown while a reply is read.
    const { status, message } = await request().then(outcomeOfReply, (error) =>
      outcomeOfError(error, whereToLook),
    );
    // Read only now: the engine may have been switched off while the answer was awaited.
    const { config } = app.getSnapshot();
    const isQuoting = config?.perpsEnabled && isAccountLive(config);
    // Only a cancel that went through needs the hint: a refused one removed nothing, and the
    // question before flattening already tells to turn the engine off.
    const willRequote = name === "cancel" && status === "ok" && isQuoting;
    toast.push(willRequote ? `${message} ${requotesText}` : message, toastKinds[status]);
    if (status === "unknown") setUnknownOutcome(message);
    // Reached after a refused or unknown outcome too, not just after a success.
    onSettled();
  };

  return {
    busy: actionNames.filter((name) => runs[name].isBusy),
    unknownOutcome,
    async run(name) {
      const { question } = actions[name];
      // The question comes before the run, so an open dialog doesn't count as busy, and declining
      // it sends nothing.
      if (!question || (await confirm(question))) await runs[name].run(() => send(name));
    },
  };
}
