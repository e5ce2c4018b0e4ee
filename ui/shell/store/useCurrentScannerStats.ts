import type { ScannerStats } from "#model/engine/ledger";
import { runningEngine } from "./appStoreValue";
import { useApp } from "./useApp";

/** Null while no engine runs. */
export function useCurrentScannerStats(): ScannerStats | null {
  return useApp((app) => (runningEngine(app) === null ? null : app.scannerStats));
}
