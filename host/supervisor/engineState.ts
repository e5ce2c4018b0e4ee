import type { BackendInfo } from "#model/engine/backendInfo";
import type { CredentialsByNetwork } from "#model/engine/credentials";
import type { EngineMethod } from "#model/engine/protocol";
import type { LogEntry } from "#model/logs/logEntry";
import { reportFault } from "../replies/reportFault";
import type { EngineOutput } from "./readEngineLine";
import { Subscribers } from "./subscribers";

/** An engine that is asked again says it again. */
const SAME_ERROR_PAUSE_MS = 60_000;

/** What the host knows of the engine's process, and the subscribers to its status, events and log. */
export class EngineState {
  info: BackendInfo = {
    status: "stopped",
    pid: null,
    startedAt: null,
    lastError: null,
    pythonOk: false,
    authOk: false,
  };

  readonly events = new Subscribers<[name: string, data: unknown]>();
  readonly logs = new Subscribers<[entry: LogEntry]>();
  readonly statuses = new Subscribers<[info: BackendInfo]>();

  /** Outlives the engine: the next one has not taken the configuration either, until it answers. */
  #configError: string | undefined;

  readonly #recentErrors = new Set<string>();
  /** Whether this engine has said itself if the wallet works. */
  #reportsAuth = false;

  /** Stores changes without emitting them. `undefined` removes an optional field. */
  update(changes: Partial<BackendInfo>): void {
    if ("configError" in changes) this.#configError = changes.configError;
    this.info = { ...this.info, ...changes, configError: this.#configError };
    if (this.info.practice === undefined) delete this.info.practice;
    if (this.info.configError === undefined || this.info.status !== "running") delete this.info.configError;
  }

  emitStatus(changes: Partial<BackendInfo> = {}): void {
    this.update(changes);
    this.statuses.emit(this.info);
  }

  log(level: "INFO" | "WARN" | "ERROR", msg: string): void {
    this.logs.emit({ ts: new Date().toISOString(), level, source: "backend", msg });
  }

  emitStarting(practice: boolean | undefined): void {
    this.#reportsAuth = false;
    // A wallet that works in practice says nothing of the real one, nor the other way round.
    if (practice !== this.info.practice) this.update({ authOk: false });
    this.emitStatus({ status: "starting", practice });
  }

  /** Any JSON shows that a starting engine takes requests. */
  handleOutput(output: EngineOutput): void {
    if (output.type !== "text" && this.info.status === "starting") {
      this.emitStatus({ status: "running", lastError: null });
    }
    if (output.type === "text") this.log("INFO", output.text);
    if (output.type === "log") this.logs.emit(output.entry);
    if (output.type === "event") this.#handleEvent(output.name, output.data);
    if ("longErrors" in output) for (const text of output.longErrors) this.#logError(text);
    if ("fault" in output && output.fault) reportFault(output.fault);
  }

  /** Pages say how many rows a list lacks. */
  setLostRows(method: EngineMethod, count: number): void {
    const { lostRows = {} } = this.info;
    if (count !== (lostRows[method] ?? 0)) this.emitStatus({ lostRows: { ...lostRows, [method]: count } });
  }

  /** Until the engine says more, a wallet works that has got credentials from the exchange. */
  readWallet({ mainnet }: CredentialsByNetwork): void {
    const authOk = Boolean(mainnet?.hasWalletKey && mainnet.hasApiCreds);
    if (!this.#reportsAuth && authOk !== this.info.authOk) this.emitStatus({ authOk });
  }

  #logError(text: string): void {
    if (this.#recentErrors.has(text)) return;
    this.#recentErrors.add(text);
    setTimeout(() => this.#recentErrors.delete(text), SAME_ERROR_PAUSE_MS);
    this.log("WARN", text);
  }

  #handleEvent(name: string, data: unknown): void {
    if (name === "backend:authChanged") {
      this.#reportsAuth = true;
      this.emitStatus({ authOk: Boolean((data as { authOk?: unknown } | null | undefined)?.authOk) });
    }
    this.events.emit(name, data);
  }
}
