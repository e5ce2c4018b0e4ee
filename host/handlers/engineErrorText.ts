import { UnreadableReplyError } from "#model/engine/engineError";
import { errorText } from "#model/values/errorText";

const MISSING_METHOD = /unknown method|no handler|not found: rpc/i;

/** As `errorText`, but an engine that does not have the method gets the fallback, which names what is missing. */
export function engineErrorText(error: unknown, fallback: string): string {
  const text = errorText(error);
  return text === "" || MISSING_METHOD.test(text) ? fallback : text;
}

/** For requests that move money: an answer that can't be read must not reach the page as a refusal. */
export function throwIfUnreadable(error: unknown): void {
  if (error instanceof UnreadableReplyError) throw new Error(`${error.message} The outcome is unknown.`);
}
