/*
 * Gives components the Perps board and the engine's status as two separate readings under their
 * own keys, each asked for every 2500 ms, also while the window is hidden.
 */
import type { PerpsStatus } from "#model/engine/perps";
import { tavrek } from "#ui/bridge";
import { useEngineData } from "#ui/shell/store/useEngineData";

export const perpsPollMs = 2500;

const polling = { everyMs: perpsPollMs, whileHidden: true };

/** Every market of the exchange. */
export function usePerpsBoard() {
  return useEngineData(["perpsBoard"], async () => perpsApi().board(), polling);
}

/** What the market maker does now, its quotes and fills. */
export function usePerpsStatus() {
  return useEngineData(["perpsStatus"], async () => perpsApi().status(), polling);
}

export function isLinked(status: PerpsStatus | null): boolean {
  return status?.link?.linked === true;
}

/**
 * Called inside the async callbacks, so a missing Perps API rejects the reading instead of
 * throwing while a component renders.
 */
function perpsApi() {
  const { perps } = tavrek;
  if (!perps) throw new Error("Perps API unavailable (restart the app after this update).");
  return perps;
}
