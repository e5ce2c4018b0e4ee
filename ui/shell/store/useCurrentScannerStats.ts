import type { ScannerStats } from "#model/engine/ledger";
import { useApp } from "./useApp";
import { useEngineAnswer } from "./useEngineAnswer";

/** Null while no engine runs. */
export function useCurrentScannerStats(): ScannerStats | null {
  return useEngineAnswer(useApp(({ scannerStats }) => scannerStats));
}
