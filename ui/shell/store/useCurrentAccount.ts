import { steadyEquity } from "#model/engine/accountEquity";
import type { AccountSnapshot } from "#model/engine/ledger";
import { type AppData, isAnswering } from "./appStoreValue";
import { useApp } from "./useApp";

/** The account as it is now; null while no engine answers: the balance it read last may be long gone. */
export function useCurrentAccount(): AccountSnapshot | null {
  return useApp(readCurrentAccount);
}

/** The balance by which the size of an order can be judged; null while nobody knows it. */
export function useSteadyEquity(): number | null {
  return useApp((app) => steadyEquity(readCurrentAccount(app)));
}

function readCurrentAccount(app: AppData): AccountSnapshot | null {
  return isAnswering(app) ? app.account : null;
}
