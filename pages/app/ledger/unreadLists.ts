import { type ListStatus, loadingList } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { useListStatus } from "#ui/shell/store/useListStatus";

/** Null for the empty list that the host gives while no engine runs: nobody has read the books. */
export function useReadRows<Row>(rows: readonly Row[] | null): readonly Row[] | null {
  const isRunning = useEngineRunning();
  return isRunning || rows?.length ? rows : null;
}

/** `useListStatus`, in which such a list counts as unread too. */
export function useLedgerStatus(list: "positions" | "signals"): ListStatus {
  const status = useListStatus(list);
  const rows = useApp((app): readonly unknown[] => app[list]);
  return useReadRows(rows) ? status : loadingList;
}
