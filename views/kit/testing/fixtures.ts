/*
 * Builds accounts and view snapshots for tests from complete defaults. The caller's fields are
 * spread last and so win, but the merge is shallow: an account passed to makeSnapshot replaces the
 * default one whole, so build it with makeAccount.
 */
import type { AccountSnapshot } from "#model/engine/ledger";
import { loadedList } from "#ui/shell/store/appStoreValue";
import type { ViewSnapshot } from "../liveView";

export { makePosition, makeSettled, makeSignal } from "#model/testing/ledgerRecords";

export function makeAccount(fields: Partial<AccountSnapshot> = {}): AccountSnapshot {
  return {
    totalUsd: 800,
    sessionBaselineUsd: 800,
    sessionPnlUsd: 0,
    sessionRunId: 1,
    ...fields,
  } as AccountSnapshot;
}

export function makeSnapshot(fields: Partial<ViewSnapshot> = {}): ViewSnapshot {
  return {
    signals: [],
    positions: [],
    positionsStatus: loadedList,
    signalsStatus: loadedList,
    account: makeAccount(),
    scannerStats: null,
    config: null,
    library: [],
    isPractice: false,
    engineStatus: "running",
    ...fields,
  };
}
