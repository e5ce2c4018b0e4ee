import type { AccountSnapshot } from "#model/engine/ledger";
import { useApp } from "./useApp";

/** The account as an engine reported it last; null when none did: the host's fallback record holds zeros. */
export function useKnownAccount(): AccountSnapshot | null {
  return useApp(({ account }) => (account?.backendDown ? null : account));
}
