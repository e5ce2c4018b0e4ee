import type { AccountSnapshot } from "#model/engine/ledger";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { useKnownAccount } from "#ui/shell/store/useKnownAccount";

/** Null while the engine is down: its last figures would pass for current ones. */
export function useLiveAccount(): AccountSnapshot | null {
  const account = useKnownAccount();
  return useEngineRunning() ? account : null;
}
