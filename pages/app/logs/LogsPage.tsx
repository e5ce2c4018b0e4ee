/*
 * Shows the log lines with controls to narrow, clear and follow them. The page owns the filter and
 * the auto-scroll switch and hands both to `LogList`, which reads the lines itself, so new lines
 * need no state here. Opening the folder and clearing go through the same `useAction` runner.
 */
import { Eraser, FolderOpen } from "lucide-react";
import { useState } from "react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Acknowledgement } from "#ui/kit/fields/Acknowledgement";
import { Select } from "#ui/kit/fields/Select";
import { PageFrame } from "#ui/kit/PageFrame";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useClearLogs } from "#ui/shell/store/useLogs";
import { noLogFilter } from "./filterLogs";
import { LogList } from "./LogList";
import "./logs.css";

/**
 * The ids are what counts: `filterLogs` compares them exactly, capitals included, with the source
 * of an entry, and takes "all" to mean no restriction.
 */
const sourceOptions = [
  { id: "all", label: "All sources" },
  { id: "trader", label: "Trader" },
  { id: "whale", label: "Whale" },
  { id: "momentum", label: "Momentum" },
  { id: "backend", label: "Backend" },
  { id: "discord", label: "Discord" },
];

/**
 * A level matches itself alone and is no threshold: with "WARN" chosen, "ERROR" lines are hidden.
 */
const levelOptions = [
  { id: "all", label: "All levels" },
  { id: "DEBUG", label: "Debug" },
  { id: "INFO", label: "Info" },
  { id: "WARN", label: "Warn" },
  { id: "ERROR", label: "Error" },
];

/** A live tail of the engine's and the host's log lines. */
export function LogsPage() {
  // The handlers below replace the whole object and spread the old one first, so a change of the
  // text keeps source and level. The new object is also what makes the memo in `LogList` filter
  // again.
  const [filter, setFilter] = useState(noLogFilter);
  // Switching it back on jumps to the last line at once, because the scroll effect in `LogList`
  // depends on this flag as well as on the lines.
  const [isAutoScrolling, setAutoScrolling] = useState(true);
  const clearLogs = useClearLogs();
  const toast = useToast();
  const { run } = useAction();
  // The toast waits for success. The filter stays as it is, so lines that arrive later are still
  // narrowed by it.
  const clear = () => run(clearLogs, { onSuccess: () => toast.info("Cleared in-memory logs") });
  return (
    <PageFrame
      title="Logs"
      subtitle="Live tail from the Python backend. The full rotating log is on disk."
      actions={
        <>
          <GlassButton icon={FolderOpen} onClick={() => run(() => tavrek.logs.openFolder())}>
            Open log folder
          </GlassButton>
          <GlassButton icon={Eraser} onClick={clear}>
            Clear
          </GlassButton>
        </>
      }
    >
      <div className="tavrek-logs">
        <div className="tavrek-log-filters">
          <input
            className="tavrek-input"
            aria-label="Filter logs"
            placeholder="Filter logs…"
            spellCheck={false}
            value={filter.text}
            onChange={({ target }) => setFilter({ ...filter, text: target.value })}
          />
          <Select
            ariaLabel="Source"
            options={sourceOptions}
            value={filter.source}
            onChange={(source) => setFilter({ ...filter, source })}
          />
          <Select
            ariaLabel="Level"
            options={levelOptions}
            value={filter.level}
            onChange={(level) => setFilter({ ...filter, level })}
          />
          <Acknowledgement checked={isAutoScrolling} onChange={setAutoScrolling}>
            Auto-scroll
          </Acknowledgement>
        </div>
        <LogList filter={filter} isAutoScrolling={isAutoScrolling} />
      </div>
    </PageFrame>
  );
}
