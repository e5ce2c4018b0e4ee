/** Codes for which the pages have words of their own; they know more than practice needs. */
type RefusalCode = "no_credentials" | "not_found" | "unsupported";

/** Thrown by a method that refuses; the user reads the message, or the words of the code. */
export class EngineRefusal extends Error {
  constructor(
    readonly code: RefusalCode,
    message: string,
  ) {
    super(`[${code}] ${message}`);
  }
}
