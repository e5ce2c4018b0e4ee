import type { LogRing } from "../hostServices";

/** Notes what the application itself did; the Logs page reads it with its next look at the ring. */
export function logFromApp(logs: LogRing, level: "INFO" | "WARN", msg: string): void {
  logs.append({ ts: new Date().toISOString(), level, source: "app", msg });
}
