import { renameSync } from "node:fs";

/** What Windows answers while a virus scanner or the search index has one of the two files open. */
const TRANSIENT_CODES = ["EPERM", "EACCES", "EBUSY"];
const RETRY_DELAYS_MS = [10, 20, 40, 80, 160, 320];

/** `renameSync` that waits out a file that is held for a moment. It blocks, so that saves never interleave. */
export function renameWithRetry(from: string, to: string): void {
  for (const delayMs of RETRY_DELAYS_MS) {
    try {
      renameSync(from, to);
      return;
    } catch (error) {
      if (!TRANSIENT_CODES.includes((error as NodeJS.ErrnoException).code ?? "")) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, delayMs);
    }
  }
  renameSync(from, to);
}
