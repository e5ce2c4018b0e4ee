export interface LogEntry {
  /** ISO time. */
  ts: string;
  /** "DEBUG", "INFO", "WARN", "ERROR" or "CRITICAL"; the engine may send others. */
  level: string;
  /** Who wrote it: "trader", "whale", "momentum", "backend", "discord", "app", … */
  source: string;
  msg: string;
}
