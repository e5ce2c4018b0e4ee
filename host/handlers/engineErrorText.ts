import { UnreadableReplyError } from "#model/engine/engineError";
import { errorText } from "#model/values/errorText";
import { saysMethodIsMissing } from "../replies/missingMethods";

/** As `errorText`, but an engine that does not have the method gets the fallback, which names what is missing. */
export function engineErrorText(error: unknown, fallback: string): string {
  const text = errorText(error);
  return text === "" || saysMethodIsMissing(text) ? fallback : text;
}

/** For requests that move money: an answer that can't be read must not reach the page as a refusal. */
export function throwIfUnreadable(error: unknown): void {
  if (error instanceof UnreadableReplyError) throw new Error(`${error.message} The outcome is unknown.`);
}
