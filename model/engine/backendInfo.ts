import type { EngineMethod } from "./protocol";

export type BackendStatus = "stopped" | "starting" | "running" | "crashed" | "restarting";

/** What the host knows of the trading engine's process. */
export interface BackendInfo {
  status: BackendStatus;
  pid: number | null;
  /** ISO time of the last start. */
  startedAt: string | null;
  lastError: string | null;
  /** The engine's program was found and started. */
  pythonOk: boolean;
  /** The saved wallet connects to the exchange. */
  authOk: boolean;
  /** The host starts the practice engine: markets and money are simulated, also in Live. */
  practice?: boolean;
  /** Why the engine has not taken the newest configuration; absent once it has, or has ended. The host keeps trying. */
  configError?: string;
  /** How many rows of the newest answer to a method could not be read, so that its list lacks them. */
  lostRows?: Partial<Record<EngineMethod, number>>;
}
