import type { PerpsBoard, PerpsStatus } from "#model/engine/perps";
import { tavrek } from "#ui/bridge";
import type { Poll } from "#ui/kit/polling/usePolledData";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { createLedgerCache } from "#ui/shell/store/ledgerCaches";
import { awaitBoth, useEngineFeed } from "../widgets/useEngineFeed";

export interface PerpsFeedData {
  /** Null when the engine could not build it: its zeros would be no figures to show. */
  board: PerpsBoard | null;
  boardError: string | null;
  /** Null while the engine is down. */
  status: PerpsStatus | null;
}

export const perpsPollMs = 2500;

export const perpsFeedCache = createLedgerCache<PerpsFeedData>();

/** The market board and the engine's status, always from the same poll. */
export function usePerpsFeed(): Poll<PerpsFeedData> {
  return useEngineFeed(perpsFeedCache, fetchFeed, perpsPollMs);
}

export function isLinked(status: PerpsStatus | null): boolean {
  return status?.link?.linked === true;
}

async function fetchFeed(): Promise<PerpsFeedData> {
  const { perps } = tavrek;
  if (!perps) throw new Error("Perps API unavailable (restart the app after this update).");
  const [board, status] = await awaitBoth(perps.board(), perps.status());
  return board.ok
    ? { board, boardError: null, status }
    : { board: null, boardError: friendlyError(board.error, "The market board could not be read."), status };
}
