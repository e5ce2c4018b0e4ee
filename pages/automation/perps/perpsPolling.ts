import type { PerpsBoard, PerpsStatus } from "#model/engine/perps";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { Store } from "#ui/state/store";

export const perpsPollMs = 2500;

/** The last replies outlive the page. Each card subscribes to what it shows, so a poll leaves the forms alone. */
export const perpsBoardCache = new Store<PerpsBoard | null>(null);
export const perpsStatusCache = new Store<PerpsStatus | null>(null);
export const perpsPollError = new Store<string | null>(null);

let isInFlight = false;

/** Polls until the returned function is called, also while the window is hidden. */
export function startPerpsPolling(): () => void {
  void pollPerps();
  const timer = setInterval(pollPerps, perpsPollMs);
  return () => clearInterval(timer);
}

/** Does nothing while a poll is in flight. A failed one keeps the last replies. */
export async function pollPerps(): Promise<void> {
  if (isInFlight) return;
  isInFlight = true;
  try {
    const { perps } = tavrek;
    if (!perps) throw new Error("Perps API unavailable (restart the app after this update).");
    const requests = [perps.board(), perps.status()] as const;
    // When one fails early, the poll is in flight until the other has ended too.
    await Promise.allSettled(requests);
    const [board, status] = await Promise.all(requests);
    perpsBoardCache.set(board);
    perpsStatusCache.set(status);
    perpsPollError.set(board.ok ? null : friendlyError(board.error, "The market board could not be read."));
  } catch (error) {
    perpsPollError.set(friendlyError(error));
  } finally {
    isInFlight = false;
  }
}

/** A board that could not be built carries zeros, which are not figures to show. */
export function selectBuiltBoard(board: PerpsBoard | null): PerpsBoard | null {
  return board?.ok ? board : null;
}

export function selectIsLinked(status: PerpsStatus | null): boolean {
  return status?.link?.linked === true;
}
