/** Requests to the engine end sooner, also one after the other. */
const LONGEST_WAIT_MS = 60_000;

/** Whether the computer has slept while something was on its way that the user asked for then. */
export function hasSleptSince(askedAtMs: number): boolean {
  return Date.now() - askedAtMs > LONGEST_WAIT_MS;
}
