import { tavrek } from "#ui/bridge";
import type { ToastApi } from "#ui/kit/toasts/useToast";
import { describeStandingEvent } from "./describeStandingEvent";

/** Nobody waits for it, and it may have moved money. */
const STAY_MS = 12_000;

/** Tells the user when a stop, take-profit or alert of theirs acts, until the returned function is called. */
export function followStandingInstructions(toast: ToastApi): () => void {
  return tavrek.terminal.onStanding((event) =>
    toast.push(describeStandingEvent(event), event.blocked ? "error" : "info", STAY_MS),
  );
}
