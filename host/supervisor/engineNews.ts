import type { BackendInfo } from "#model/engine/backendInfo";
import type { LogEntry } from "#model/logs/logEntry";
import type { EngineOutput } from "./readEngineLine";
import { Subscribers } from "./subscribers";

/** What is known of the engine, and everyone who wants to hear of it. */
export class EngineNews {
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

  /** Remembers what changed; the next status tells it. `undefined` removes an optional field. */
  note(changes: Partial<BackendInfo>): void {
    this.info = { ...this.info, ...changes };
    if (this.info.practice === undefined) delete this.info.practice;
    if (this.info.configError === undefined) delete this.info.configError;
  }

  emitStatus(changes: Partial<BackendInfo> = {}): void {
    this.note(changes);
    this.statuses.tell(this.info);
  }

  log(level: "INFO" | "ERROR", msg: string): void {
    this.logs.tell({ ts: new Date().toISOString(), level, source: "backend", msg });
  }

  /** Any JSON shows that a starting engine takes requests. */
  passOn(output: EngineOutput): void {
    if (output.type !== "text" && this.info.status === "starting") this.emitStatus({ status: "running" });
    if (output.type === "text") this.log("INFO", output.text);
    if (output.type === "log") this.logs.tell(output.entry);
    if (output.type === "event") this.passOnEvent(output.name, output.data);
  }

  private passOnEvent(name: string, data: unknown): void {
    if (name === "backend:authChanged") {
      this.emitStatus({ authOk: Boolean((data as { authOk?: unknown } | null | undefined)?.authOk) });
    }
    this.events.tell(name, data);
  }
}
