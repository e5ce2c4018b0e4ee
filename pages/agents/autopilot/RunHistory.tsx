/*
 * Lists past Autopilot runs in a table whose rows open to the full report and the tool calls. The
 * engine may leave fields out, so the cells and the detail show a missing mark or a fallback text
 * instead of a made-up value. The table shortens the report to one line, and the detail shows it
 * whole.
 */
import type { AutopilotRun, AutopilotRunStatus, AutopilotToolCall } from "#model/engine/autopilot";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { formatUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { formatCount, formatTokens } from "#ui/kit/shortFormatters";
import { TimeCell } from "../records/cells";

const BRIEF_MAX_CHARS = 120;
const NO_USAGE = "This provider reported no token usage for the run.";

/**
 * Typed as a full record, so a status added to the type fails to compile until it has a class
 * here.
 */
const runStatusClasses: Record<AutopilotRunStatus, string> = {
  running: "tavrek-accent",
  ok: "tavrek-win",
  steps: "tavrek-muted",
  budget: "tavrek-warn",
  context: "tavrek-warn",
  stopped: "tavrek-muted",
  error: "tavrek-loss",
};

const columns: TableColumn<AutopilotRun>[] = [
  {
    header: "Started",
    kind: "time",
    cell: ({ startedAt }) => <TimeCell at={startedAt} />,
  },
  {
    header: "Status",
    // The engine can send a status this type does not know. It is then shown as sent, in the muted
    // style; a run without a status gets the missing mark.
    cell: ({ status }) => (
      <span className={`tavrek-label ${runStatusClasses[status] ?? "tavrek-muted"}`}>
        {status ?? missingMark}
      </span>
    ),
  },
  { header: "Trigger", cell: ({ trigger }) => trigger ?? missingMark },
  { header: "Steps", kind: "num", cell: ({ steps }) => formatCount(steps, "step") },
  {
    header: "Tokens",
    kind: "num",
    // The explanation appears only if both counts are missing. With one of them reported, the cell
    // has no tooltip.
    cell: ({ inputTokens, outputTokens, tokensEstimated }) => (
      <span title={isMissing(inputTokens) && isMissing(outputTokens) ? NO_USAGE : undefined}>
        {formatTokens(inputTokens, outputTokens, tokensEstimated)}
      </span>
    ),
  },
  { header: "Cost", kind: "num", cell: ({ costUsd }) => formatUsd(costUsd) },
  {
    header: "Report",
    kind: "grow",
    // An error wins over the summary. `||` also skips empty texts, so a summary of "Done\nDetails"
    // shows "Done" and an empty one shows the missing mark.
    cell: ({ error, summary }) => error || summary?.split("\n")[0] || missingMark,
  },
];

export function RunHistory({ runs, asOf }: { runs: readonly AutopilotRun[]; asOf: number | null }) {
  const header = (
    <>
      <h3>Runs</h3>
      <AsOf at={asOf} />
    </>
  );
  return (
    <Card header={header}>
      <RecordTable
        columns={columns}
        rows={runs}
        keyOf={({ id }, index) => id ?? index}
        detail={(run) => <RunDetail run={run} />}
      />
    </Card>
  );
}

/**
 * A call is highlighted only if `ok` is exactly false; a call that has not reported a result stays
 * neutral.
 */
function RunDetail({ run: { error, summary, tools } }: { run: AutopilotRun }) {
  return (
    <div className="tavrek-stack tavrek-run-detail">
      {error && <p className="tavrek-loss">{error}</p>}
      <p>{summary || "No report."}</p>
      {tools.length > 0 && (
        <ol className="tavrek-hint">
          {tools.map((call, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: calls have no id, and the list only grows
            <li key={index} className={call.ok === false ? "tavrek-warn" : undefined}>
              {index + 1}. {describeCall(call)}
            </li>
          ))}
        </ol>
      )}
    </div>
  );
}

/**
 * Whitespace is collapsed before the cut, so line breaks and indents do not use up the 120
 * characters. "two\n  lines" from `get_market` becomes "get_market — two lines". Without a brief
 * the filter drops the empty part, so no dash is left hanging.
 */
function describeCall({ tool, brief }: AutopilotToolCall): string {
  return [tool || missingMark, brief?.replace(/\s+/g, " ").slice(0, BRIEF_MAX_CHARS)]
    .filter(Boolean)
    .join(" — ");
}
