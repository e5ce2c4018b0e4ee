import { memo, useLayoutEffect, useMemo, useRef } from "react";
import type { LogEntry } from "#model/logs/logEntry";
import { formatTime } from "#ui/kit/formatters";
import { useLogs } from "#ui/shell/store/useLogs";
import { filterLogs, type LogFilter } from "./filterLogs";
import { logLevelClasses } from "./logLevelClasses";

interface LogListProps {
  filter: LogFilter;
  isAutoScrolling: boolean;
}

const lineKeys = new WeakMap<LogEntry, number>();
let lastLineKey = 0;

export function LogList({ filter, isAutoScrolling }: LogListProps) {
  const entries = useLogs();
  const shown = useMemo(() => filterLogs(entries, filter), [entries, filter]);
  const box = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    if (isAutoScrolling && box.current && shown.length > 0) box.current.scrollTop = box.current.scrollHeight;
  }, [isAutoScrolling, shown]);

  return (
    <div className="tavrek-card tavrek-log-card">
      <div
        ref={box}
        role="log"
        aria-label="Log lines"
        aria-live="off"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
        tabIndex={0}
        className="tavrek-log-list"
      >
        {shown.map((entry) => (
          <LogLine key={keyOf(entry)} entry={entry} />
        ))}
        {shown.length === 0 && (
          <p className="tavrek-log-empty">No logs match. Backend may still be starting up.</p>
        )}
      </div>
    </div>
  );
}

const LogLine = memo(function LogLine({ entry: { ts, level, source, msg } }: { entry: LogEntry }) {
  return (
    <div className="tavrek-log-line">
      <time>{formatTime(ts)}</time>
      <span className={logLevelClasses[level]}>{level.toUpperCase()}</span>
      <span className="tavrek-accent">{`[${source}]`}</span>
      <p>{msg}</p>
    </div>
  );
});

/**
 * Entries have no id, and their index changes as old ones drop out. A line that keeps its element is rendered once,
 * and the browser holds it in place while the lines above it go.
 */
function keyOf(entry: LogEntry): number {
  const key = lineKeys.get(entry) ?? ++lastLineKey;
  lineKeys.set(entry, key);
  return key;
}
