import { useEffect, useEffectEvent } from "react";
import { Store, useStore } from "#ui/state/store";
import { type ToastApi, useToast } from "../toasts/useToast";
import { type Outcome, outcomeOfError, unansweredOutcome } from "./outcome";
import { rememberRequest } from "./unansweredRequests";

/** A request on its way, or its outcome until a component takes it. */
type Entry = { summary: string; outcome?: undefined } | { summary?: undefined; outcome: Outcome };

export interface InFlightOptions<Detail> {
  /** Gets each outcome once: at once, or on mounting when it came while no component had this key. */
  onSettled?(outcome: Outcome<Detail>): void;
  /** The component shows a reply itself, so a toast is needed only when the user is elsewhere. */
  showsReply?: boolean;
  /** Tells what has become of a request without an answer: "Track". */
  whereToLook?: string;
}

export interface InFlight<Detail> {
  /** The summary of the request on its way; null when there is none. */
  pending: string | null;
  /** Does nothing while a request with this key is pending. A rejection becomes an outcome too. */
  send(summary: string, request: () => Promise<Outcome<Detail>>): Promise<void>;
}

const UNKNOWN_OUTCOME_TOAST_MS = 15_000;

/** Belongs to the window, so that leaving a page forgets nothing. */
const entries = new Store<ReadonlyMap<string, Entry>>(new Map());

/** One request at a time for whatever `key` names, from any page. Its outcome is shown in one toast. */
export function useInFlight<Detail = unknown>(
  key: string,
  { onSettled, showsReply = false, whereToLook }: InFlightOptions<Detail> = {},
): InFlight<Detail> {
  const toast = useToast();
  const pending = useStore(entries, (all) => all.get(key)?.summary ?? null);

  const deliver = useEffectEvent((outcome: Outcome) => onSettled?.(outcome as Outcome<Detail>));
  useEffect(() => {
    const takeOutcome = () => {
      const outcome = entries.getSnapshot().get(key)?.outcome;
      if (!outcome) return;
      setEntry(key, null);
      deliver(outcome);
    };
    takeOutcome();
    return entries.subscribe(takeOutcome);
  }, [key]);

  const send: InFlight<Detail>["send"] = async (summary, request) => {
    if (entries.getSnapshot().get(key)?.summary !== undefined) return;
    setEntry(key, { summary });
    const forget = rememberRequest(unansweredOutcome(summary, whereToLook).message);
    let outcome: Outcome;
    try {
      outcome = await request();
    } catch (error) {
      outcome = outcomeOfError(error, whereToLook);
    }
    // A host that ends takes its window along, before anybody can read that no answer came.
    if (outcome.status === "unknown") setTimeout(forget, UNKNOWN_OUTCOME_TOAST_MS);
    else forget();
    setEntry(key, { outcome });
    const wasTaken = !entries.getSnapshot().has(key);
    if (!(showsReply && wasTaken && outcome.detail)) showToast(toast, outcome);
  };
  return { pending, send };
}

/** The summaries, by key, of all pending requests whose key starts with `prefix`. */
export function usePendingRequests(prefix: string): { key: string; summary: string }[] {
  return [...useStore(entries)].flatMap(([key, { summary }]) =>
    key.startsWith(prefix) && summary !== undefined ? [{ key, summary }] : [],
  );
}

function setEntry(key: string, entry: Entry | null): void {
  const next = new Map(entries.getSnapshot());
  if (entry) next.set(key, entry);
  else next.delete(key);
  entries.set(next);
}

function showToast(toast: ToastApi, { status, message }: Outcome): void {
  if (!message) return;
  if (status === "unknown") toast.push(message, "error", UNKNOWN_OUTCOME_TOAST_MS);
  else toast.push(message, status === "ok" ? "success" : "error");
}
