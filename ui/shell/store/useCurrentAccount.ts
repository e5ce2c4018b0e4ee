import type { AccountSnapshot } from "#model/engine/ledger";
import { useApp } from "./useApp";
import { useKnownAccount } from "./useKnownAccount";

/** The account as it is now; null while no engine runs: the balance it read last may be long gone. */
export function useCurrentAccount(): AccountSnapshot | null {
  const account = useKnownAccount();
  const isRunning = useApp(({ backend }) => backend.status === "running");
  return isRunning ? account : null;
}
