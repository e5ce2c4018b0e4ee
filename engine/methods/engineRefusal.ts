/** The codes for which the pages have words of their own. */
export type RefusalCode =
  | "mode_mismatch"
  | "account_mode_mismatch"
  | "no_credentials"
  | "auth_failed"
  | "unauthorized"
  | "rate_limited"
  | "timeout"
  | "market_closed"
  | "insufficient_funds"
  | "cap_exceeded"
  | "not_found"
  | "unsupported";

/** Thrown by a method that refuses; the user reads the message, or the words of the code. */
export class EngineRefusal extends Error {
  constructor(
    readonly code: RefusalCode,
    message: string,
  ) {
    super(`[${code}] ${message}`);
  }
}
