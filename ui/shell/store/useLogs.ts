import { useContext, useSyncExternalStore } from "react";
import type { LogEntry } from "#model/logs/logEntry";
import { LogContext } from "./appContexts";
import { Published } from "./published";

const noLines = new Published<LogEntry[]>([]);

/** The newest 1000 log lines, oldest first; none outside of `AppStateProvider`. */
export function useLogs(): LogEntry[] {
  const lines = useContext(LogContext) ?? noLines;
  return useSyncExternalStore(lines.subscribe, lines.getSnapshot);
}
