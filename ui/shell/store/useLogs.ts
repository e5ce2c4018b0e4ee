import { useContext } from "react";
import type { LogEntry } from "#model/logs/logEntry";
import { Store, useStore } from "#ui/state/store";
import { LogContext } from "./appContexts";

const noLines = new Store<LogEntry[]>([]);

/** The newest 1000 log lines, oldest first; none outside of `AppStateProvider`. */
export function useLogs(): LogEntry[] {
  return useStore(useContext(LogContext) ?? noLines);
}

/** Empties the log lines of host and window; the files on disk stay. */
export function useClearLogs(): () => Promise<void> {
  const lines = useContext(LogContext);
  return async () => lines?.clear();
}
