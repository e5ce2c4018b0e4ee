import type { AccountSnapshot } from "#model/engine/ledger";
import { runningEngine } from "./appStoreValue";
import { useApp } from "./useApp";

/** The account as it is now; null while no engine runs: the balance it read last may be long gone. */
export function useCurrentAccount(): AccountSnapshot | null {
  return useApp((app) => (runningEngine(app) === null ? null : app.account));
}
