import type { HostPush } from "#model/bridge/bridgeMembers";
import type { ConfigPatch } from "#model/config/appConfig";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { EngineClient, EngineEventName } from "#model/engine/protocol";
import type { LogEntry } from "#model/logs/logEntry";
import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import type { AppState } from "#model/state/appState";
import type { DesktopNotice } from "#model/texts/desktopNotice";

type Unsubscribe = () => void;

/** Keeps the trading engine's process alive and talks to it. */
export interface EngineSupervisor extends EngineClient {
  start(): Promise<void>;
  stop(): Promise<void>;
  restart(): Promise<void>;
  info(): BackendInfo;
  /** `gaveUp`: fast restarts have stopped; `retrying`: a slow retry is armed. */
  recoveryState(): { gaveUp: boolean; retrying: boolean };
  /** How AI clients start the engine as their relay; null when the engine can't be found. */
  relaySpec(): McpLaunchSpec | null;
  onEvent(handler: (name: EngineEventName | (string & {}), data: unknown) => void): Unsubscribe;
  onLog(handler: (entry: LogEntry) => void): Unsubscribe;
  onStatusChange(handler: (info: BackendInfo) => void): Unsubscribe;
}

/** The one copy of the settings. Every change is saved before it is returned; a failed save throws. */
export interface SettingsStore {
  getState(): AppState;
  saveState(state: AppState): AppState;
  /** Takes effect without a save, so that no full disk refuses it; the next save that succeeds writes it. */
  holdState(change: Partial<AppState>): void;
  /** `otherChanges` are saved together with the configuration, or not at all. */
  patchConfig(patch: ConfigPatch, otherChanges?: Partial<AppState>): AppState;
  replaceConfig(config: ConfigPatch, otherChanges?: Partial<AppState>): AppState;
  resetConfig(): AppState;
}

/** The last log lines, oldest first, in memory only. */
export interface LogRing {
  append(entry: LogEntry): void;
  tail(count?: number): LogEntry[];
  clear(): void;
}

/** What the parts of the host share; made once at start. */
export interface HostServices {
  engine: EngineSupervisor;
  settings: SettingsStore;
  logs: LogRing;
  pushToWindows(push: HostPush, payload: unknown): void;
  /** A click on the notice brings the main window. Without a notice nothing is shown. */
  showNotice(notice: DesktopNotice | null): void;
  /** Tells every window, and the tray, of a state that was saved. */
  broadcastState(state: AppState): void;
  /**
   * Sends the current configuration to a running engine and waits for its reply. Never fails: until the engine
   * has taken it, `configError` of its info says why, and it is sent again.
   */
  pushConfigToBackend(options?: { pruneAgentTokens?: boolean }): Promise<void>;
}
