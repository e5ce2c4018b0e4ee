const PING_INTERVAL_MS = 60_000;
export const PING_TIMEOUT_MS = 15_000;
const MAX_PING_FAILURES = 3;

export interface WatchedEngine {
  isRunning(): boolean;
  /** Fails when the engine stays silent for `PING_TIMEOUT_MS` or answers with an error. */
  ping(): Promise<unknown>;
  onUnresponsive(pingFails: number): void;
}

/** Pings one start of the engine until it stops answering or the returned function is called. */
export function startPingWatchdog(engine: WatchedEngine): () => void {
  let pingFails = 0;
  let isWatching = true;
  const pingTimer = setInterval(async () => {
    if (!engine.isRunning()) return;
    const hasAnswered = await engine.ping().then(
      () => true,
      () => false,
    );
    if (!isWatching) return;
    pingFails = hasAnswered ? 0 : pingFails + 1;
    if (pingFails < MAX_PING_FAILURES) return;
    stopPingWatchdog();
    engine.onUnresponsive(pingFails);
  }, PING_INTERVAL_MS);

  function stopPingWatchdog(): void {
    isWatching = false;
    clearInterval(pingTimer);
  }
  return stopPingWatchdog;
}
