import type { AppConfig } from "#model/config/appConfig";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { CredentialStatus, CredentialsByNetwork } from "#model/engine/credentials";
import type { AccountSnapshot, BotPosition, ScannerStats, SignalRecord } from "#model/engine/ledger";
import type { BuiltinStrategy } from "#model/profiles/strategyProfile";
import type { AppState } from "#model/state/appState";

/** Tells an empty list from one that has not been read. */
export interface ListStatus {
  isLoaded: boolean;
  /** Why the last request for it failed. */
  error: string | null;
  /** When the engine said something last, if the list may be outdated: it is down, or didn't answer. */
  asOf: number | null;
}

export const loadingList: ListStatus = { isLoaded: false, error: null, asOf: null };
export const loadedList: ListStatus = { isLoaded: true, error: null, asOf: null };

/**
 * What host and engine know, as far as pages share it. Null until it has loaded. What the engine said last stays while
 * it is down: `useCurrentAccount` and its neighbours tell what still holds.
 */
export interface AppData {
  state: AppState | null;
  /** `state.config`. Change it with `changeConfig`; the host then pushes the new state. */
  config: AppConfig | null;
  backend: BackendInfo;
  account: AccountSnapshot | null;
  /** The engine runs, but has stopped answering since it told of the account. */
  isSilent: boolean;
  scannerStats: ScannerStats | null;
  /** Last changed first, at most 500. */
  positions: BotPosition[];
  positionsStatus: ListStatus;
  /** Newest first, at most 300. */
  signals: SignalRecord[];
  signalsStatus: ListStatus;
  /** Of the network in use. */
  credentials: CredentialStatus | null;
  credentialsAll: CredentialsByNetwork | null;
  strategies: BuiltinStrategy[];
  appVersion: string;
}

/** Reads one part again, to show an action's effect at once. Never fails: what can't be read stays. */
export type AppRefresh = Record<
  "state" | "account" | "positions" | "signals" | "scannerStats" | "credentials" | "backend",
  () => Promise<void>
>;

export interface AppStoreValue extends AppData {
  refresh: AppRefresh;
}

export const defaultBackendInfo: BackendInfo = {
  status: "stopped",
  pid: null,
  startedAt: null,
  lastError: null,
  pythonOk: false,
  authOk: false,
};

export const initialAppData: AppData = {
  state: null,
  config: null,
  backend: defaultBackendInfo,
  account: null,
  isSilent: false,
  scannerStats: null,
  positions: [],
  positionsStatus: loadingList,
  signals: [],
  signalsStatus: loadingList,
  credentials: null,
  credentialsAll: null,
  strategies: [],
  appVersion: "1.0.0",
};

/** Whether what the engine said last about money and scans still holds. */
export function isAnswering({ backend, isSilent }: Pick<AppData, "backend" | "isSilent">): boolean {
  return backend.status === "running" && !isSilent;
}

/** The engine that runs, by the time of its start; null while none does. */
export function runningEngine({ backend }: Pick<AppData, "backend">): string | null {
  return backend.status === "running" ? (backend.startedAt ?? "") : null;
}
