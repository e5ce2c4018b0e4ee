const BATCH_MS = 150;

export interface Batch {
  schedule(): void;
  /** Runs what is scheduled now. */
  flush(): void;
  cancel(): void;
}

/** Calls `run` once for a burst of calls, 150 ms after the first. */
export function createBatch(run: () => void): Batch {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const batch: Batch = {
    schedule() {
      timer ??= setTimeout(batch.flush, BATCH_MS);
    },
    flush() {
      if (timer === undefined) return;
      batch.cancel();
      run();
    },
    cancel() {
      clearTimeout(timer);
      timer = undefined;
    },
  };
  return batch;
}
