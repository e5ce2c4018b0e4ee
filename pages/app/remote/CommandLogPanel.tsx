/*
 * Shows the remote command log as a table, or an empty state that keeps "no answer yet" apart from
 * "no commands". The parent polls the engine and passes rows, the time they are from and the error
 * of the last request; nothing is fetched or stored here. Each column turns one entry into a cell,
 * so the look of an entry is decided in the column list.
 */
import type { RemoteCommandLogEntry } from "#model/engine/remote";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { formatDateTime, formatShortDateTime, missingMark } from "#ui/kit/formatters";
import { Pill, type PillTone } from "#ui/kit/Pill";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { ScrollRegion } from "#ui/kit/ScrollRegion";
import { Section } from "#ui/kit/Section";
import { EmptyList } from "#ui/shell/records/EmptyList";
import type { EngineData } from "#ui/shell/store/useEngineData";

/**
 * An outcome without an entry here, the empty one included, gets the "warn" tone where the pill is
 * drawn.
 */
const outcomeTones = new Map<string, PillTone>([
  ["accepted", "win"],
  ["unauthorised", "loss"],
]);

const columns: TableColumn<RemoteCommandLogEntry>[] = [
  { header: "Time", kind: "time", cell: ({ at }) => formatShortDateTime(at) },
  { header: "Platform", cell: ({ platform }) => platform },
  {
    header: "Sender",
    cell: ({ sender }) => (
      <span className="tavrek-num tavrek-command-sender" title={sender}>
        {sender}
      </span>
    ),
  },
  {
    header: "Command",
    kind: "grow",
    cell: ({ command }) => (
      <span className="tavrek-num tavrek-ink" title={command}>
        {command}
      </span>
    ),
  },
  {
    header: "Repeats",
    kind: "num",
    // A missing count is taken as 0, so both a missing count and 1 give false, which React draws
    // as nothing; 3 gives ×3.
    cell: ({ count, firstAt }) =>
      (count ?? 0) > 1 && (
        <span title={firstAt ? `first seen ${formatDateTime(firstAt)}` : undefined}>×{count}</span>
      ),
  },
  {
    header: "Outcome",
    cell: ({ outcome }) => <Pill tone={outcomeTones.get(outcome) ?? "warn"}>{outcome || missingMark}</Pill>,
  },
];

interface CommandLogPanelProps extends Pick<EngineData<unknown>, "asOf" | "error"> {
  /** Null until an engine has given them. */
  rows: readonly RemoteCommandLogEntry[] | null;
}

/**
 * Null and empty rows both lead to EmptyList, but only an empty array counts as loaded. Rows are
 * keyed by index because two entries may be equal in every field.
 */
export function CommandLogPanel({ rows, asOf, error }: CommandLogPanelProps) {
  return (
    <Section
      title="Command log"
      description={
        <>
          <AsOf at={asOf} /> Every command, including the ones that were refused.
        </>
      }
    >
      {rows?.length ? (
        <Card>
          <ScrollRegion label="Commands" className="tavrek-command-log">
            <RecordTable columns={columns} rows={rows} keyOf={(_row, index) => index} />
          </ScrollRegion>
        </Card>
      ) : (
        <EmptyList
          isLoaded={rows !== null}
          error={error}
          title="Nothing yet"
          description="Commands sent to your bots appear here — accepted, refused, or from a stranger."
        />
      )}
    </Section>
  );
}
