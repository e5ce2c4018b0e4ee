const BATCH_MS = 150;

export interface Batch {
  schedule(): void;
  cancel(): void;
}

/** Runs `flush` once for a burst of calls, 150 ms after the first. */
export function createBatch(flush: () => void): Batch {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    schedule() {
      timer ??= setTimeout(() => {
        timer = undefined;
        flush();
      }, BATCH_MS);
    },
    cancel() {
      clearTimeout(timer);
      timer = undefined;
    },
  };
}
