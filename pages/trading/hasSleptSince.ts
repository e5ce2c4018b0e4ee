const LONGEST_WAIT_MS = 60_000;

/** Whether the computer slept since a request was sent: each of them ends sooner. */
export function hasSleptSince(sentAtMs: number): boolean {
  return Date.now() - sentAtMs > LONGEST_WAIT_MS;
}
