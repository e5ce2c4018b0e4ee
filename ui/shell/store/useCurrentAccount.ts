import type { AccountSnapshot } from "#model/engine/ledger";
import { useEngineAnswer } from "./useEngineAnswer";
import { useKnownAccount } from "./useKnownAccount";

/** The account as it is now; null while no engine runs: the balance it read last may be long gone. */
export function useCurrentAccount(): AccountSnapshot | null {
  return useEngineAnswer(useKnownAccount());
}
