import type { ScannerStats } from "#model/engine/ledger";
import { useApp } from "./useApp";

/** Null while no engine runs: the host's fallback record holds zeros. */
export function useCurrentScannerStats(): ScannerStats | null {
  return useApp(({ backend, scannerStats }) => (backend.status === "running" ? scannerStats : null));
}
