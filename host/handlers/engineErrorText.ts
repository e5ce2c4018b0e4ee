import { EngineError } from "#model/engine/engineError";
import { errorText } from "#model/values/errorText";
import { saysMethodIsMissing } from "../replies/missingMethods";

/** As `errorText`, but an engine that does not have the method gets the fallback, which names what is missing. */
export function engineErrorText(error: unknown, fallback: string): string {
  const text = errorText(error);
  return text === "" || saysMethodIsMissing(text) ? fallback : text;
}

/** For requests that move money: only an error reply may reach the page as a refusal. */
export function throwIfUnknown(error: unknown): void {
  if (!(error instanceof EngineError))
    throw new Error("The trading engine gave no answer that could be read. The outcome is unknown.");
}
