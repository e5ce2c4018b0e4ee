import { errorMessageOf, friendlyError, parseErrorCode } from "../toasts/friendlyError";

/** An order whose answer never came, or came as an error, may have gone through all the same. */
export function describeUnknownOutcome(error: unknown): string {
  const { code } = parseErrorCode(errorMessageOf(error));
  const reason = code ? friendlyError(error) : "No answer came back.";
  return `${reason} The outcome is unknown: look at Track before trying again.`;
}
