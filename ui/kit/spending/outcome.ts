import { classifyFailure, NOT_SAVED_CODE } from "#model/engine/engineError";
import { endSentence } from "#model/texts/endSentence";
import { errorMessageOf, friendlyError, parseErrorCode } from "../toasts/friendlyError";

/** How a request that can move money ended. */
export interface Outcome<Detail = unknown> {
  /** With `unknown` it may have gone through all the same. */
  status: "ok" | "refused" | "unknown";
  /** For the user; empty when there is nothing to say. */
  message: string;
  /** What the sender wants to show besides; absent when no reply could be read. */
  detail?: Detail;
}

const TIMED_OUT = /time(?:d )?out/i;
const UNREADABLE = "The answer could not be read.";

export const unreadableOutcome = unknownOutcome(UNREADABLE, "Track");

/** For a request that was on its way when the window before this one closed. */
export function unansweredOutcome(summary: string, whereToLook = "Track"): Outcome<never> {
  return unknownOutcome(`The window closed before an answer came. ${summary}`, whereToLook);
}

interface ActionReply {
  ok: boolean;
  message?: string | null;
  /** Of an order: "rejected" when the exchange refused it, "error" when nobody knows. */
  status?: string | null;
}

/** Reads a reply of the form `{ ok, message }`. Only a boolean `ok` counts. */
export function outcomeOfReply<Reply extends ActionReply>(reply: Reply | null | undefined): Outcome<Reply> {
  if (typeof reply?.ok !== "boolean") return unreadableOutcome;
  const fallback = reply.ok ? "Done." : "Refused, without a reason.";
  const message = (typeof reply.message === "string" && reply.message) || fallback;
  if (!reply.ok && isErrorStatus(reply.status)) return unknownOutcome(message, "Track");
  return { status: reply.ok ? "ok" : "refused", message, detail: reply };
}

/** In any letter case: taken for a refusal, an order that may have been placed would be sent again. */
function isErrorStatus(status: unknown): boolean {
  return String(status).toLowerCase() === "error";
}

/** Only an error reply is a refusal, and not even that when the engine itself waited in vain or acted without saving. */
export function outcomeOfError(error: unknown, whereToLook = "Track"): Outcome<never> {
  const text = errorMessageOf(error);
  const failure = classifyFailure(text);
  if (failure === "unreadableReply") return unknownOutcome(UNREADABLE, whereToLook);
  if (failure === "noReply") return unknownOutcome("No answer came back.", whereToLook);
  const { code, message } = parseErrorCode(text);
  if (TIMED_OUT.test(`${code} ${message}`))
    return unknownOutcome("The engine got no answer in time.", whereToLook);
  if (code === NOT_SAVED_CODE) return unknownOutcome(message, whereToLook);
  return { status: "refused", message: friendlyError(error) };
}

function unknownOutcome(reason: string, whereToLook: string): Outcome<never> {
  return {
    status: "unknown",
    message: `${endSentence(reason)} The outcome is unknown: look at ${whereToLook} before trying again.`,
  };
}
