/*
 * Gives components the scanner's figures, and withholds stored ones once no engine answers.
 */
import type { ScannerStats } from "#model/engine/ledger";
import { isAnswering } from "./appStoreValue";
import { useApp } from "./useApp";

/** Null while no engine answers. */
export function useCurrentScannerStats(): ScannerStats | null {
  return useApp((app) => (isAnswering(app) ? app.scannerStats : null));
}
