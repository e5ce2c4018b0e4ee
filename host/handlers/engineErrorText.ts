const MISSING_METHOD = /unknown method|no handler|not found: rpc/i;

/** What an error says, whatever kind of value was thrown. */
export function errorText(error: unknown): string {
  const message = (error as { message?: unknown } | null | undefined)?.message;
  return String(message || error);
}

/** As `errorText`, but an engine that does not have the method gets the fallback, which names what is missing. */
export function engineErrorText(error: unknown, fallback: string): string {
  const text = errorText(error);
  return text === "" || MISSING_METHOD.test(text) ? fallback : text;
}
