/*
 * Narrows log entries by text, source and level; an entry must pass all three.
 */
import type { LogEntry } from "#model/logs/logEntry";

export interface LogFilter {
  /** Sought in the message and in the source, in any case. */
  text: string;
  source: string;
  level: string;
}

/**
 * Lets every entry through, and serves as the base on which single criteria are set.
 */
export const noLogFilter: LogFilter = { text: "", source: "all", level: "all" };

export function filterLogs(entries: readonly LogEntry[], filter: LogFilter): LogEntry[] {
  // An empty text leaves `sought` falsy, which skips the search.
  const sought = filter.text.toLowerCase();
  return entries.filter(
    ({ source, level, msg }) =>
      (filter.source === "all" || source === filter.source) &&
      (filter.level === "all" || level === filter.level) &&
      (!sought || msg.toLowerCase().includes(sought) || source.toLowerCase().includes(sought)),
  );
}
