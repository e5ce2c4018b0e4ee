/*
 * Shows the scanners' signals from the app store in a table, narrowed by source and by a
 * confidence floor. The page holds the filter and passes the matching rows to the table, which
 * also reads the bot's positions to work out each signal's status. The rules for filtering and
 * status live in signalRules; here they are only given a look. With no matching rows, an empty
 * list takes the table's place.
 */
import { type ReactNode, useMemo, useState } from "react";
import type { SignalRecord } from "#model/engine/ledger";
import { signalKey } from "#model/engine/signalKey";
import { dropFloatError } from "#model/values/dropFloatError";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { Slider } from "#ui/kit/fields/Slider";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatUsd } from "#ui/kit/formatters";
import { PageFrame } from "#ui/kit/PageFrame";
import { Pill } from "#ui/kit/Pill";
import type { TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn } from "#ui/kit/records/tradeColumns";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useApp } from "#ui/shell/store/useApp";
import { LedgerTable } from "../ledger/LedgerTable";
import { directionColumn, formatEdge, sourceColumn, titleColumn, whenColumn } from "../ledger/ledgerColumns";
import {
  filterSignals,
  findHeldMarkets,
  type SignalFilter,
  type SignalStatus,
  signalStatus,
} from "./signalRules";
import "./signals.css";

/**
 * The const assertion keeps the three values as literals, so a pick fits the filter's source type.
 */
const sourceOptions = (["all", "whale", "momentum"] as const).map((value) => ({ value, label: value }));

/**
 * Typed as a full record, so a status added to SignalStatus does not compile until it has a cell
 * here.
 */
const statusCells: Record<SignalStatus, ReactNode> = {
  won: <Pill tone="win">won</Pill>,
  lost: <Pill tone="loss">lost</Pill>,
  traded: <Pill tone="indigo">traded</Pill>,
  "in position": (
    <Pill
      tone="indigo"
      title="The bot already holds a position in this market/event — the per-event cap skips the duplicate (not a missed trade)."
    >
      in position
    </Pill>
  ),
  open: <Pill tone="dim">open</Pill>,
};

/**
 * These columns depend only on the signal, so they are built once, outside the component. A dollar
 * value of 0 is turned into null and treated like a missing one, while price, confidence and edge
 * pass a 0 on as a figure.
 */
const signalColumns: TableColumn<SignalRecord>[] = [
  whenColumn,
  sourceColumn(({ source }) => source),
  {
    header: "Ticker",
    isWideOnly: true,
    // The full ticker is also the tooltip; an empty one gets the placeholder cell.
    cell: ({ ticker }) => (
      <span className="tavrek-ledger-text tavrek-num tavrek-muted" title={ticker}>
        {ticker || <ValueCell />}
      </span>
    ),
  },
  titleColumn,
  { header: "Cat", minWidthPx: 98, isWideOnly: true, cell: ({ category }) => category || <ValueCell /> },
  directionColumn,
  { ...figureColumn("Price", ({ priceCents }) => priceCents, { fmt: formatExactCents }), minWidthPx: 52 },
  figureColumn("Conf", ({ confidence }) => confidence, { fmt: (percent) => `${percent.toFixed(1)}%` }),
  { ...figureColumn("Edge", ({ edgePts }) => edgePts, { fmt: formatEdge }), minWidthPx: 52 },
  { ...figureColumn("$", ({ dollarValue }) => dollarValue || null, { fmt: formatUsd }), minWidthPx: 88 },
];

/** What the scanners found, and what became of it. */
export function SignalsPage() {
  // The unfiltered list stays in the store, so loosening the filter brings rows back without a new
  // request.
  const signals = useApp(({ signals }) => signals);
  const status = useApp(({ signalsStatus }) => signalsStatus);
  // This start lets every signal through, including those without a confidence, which vanish once
  // the floor is raised to 1.
  const [filter, setFilter] = useState<SignalFilter>({ source: "all", minConfidence: 0 });
  // Filters again only when the list or the filter changes. Both controls therefore replace the
  // filter object instead of changing it in place.
  const rows = useMemo(() => filterSignals(signals, filter), [signals, filter]);
  return (
    <PageFrame
      title="Signals"
      subtitle="Live whale + momentum signals as the scanners produce them."
      problem={status.error}
      asOf={status.asOf}
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        <div className="tavrek-ledger-filters">
          <SegmentedControl
            className="tavrek-signal-sources"
            options={sourceOptions}
            value={filter.source}
            onChange={(source) => setFilter({ ...filter, source })}
          />
          <div className="tavrek-confidence-floor">
            <span>Min confidence</span>
            <Slider
              ariaLabel="Min confidence"
              min={0}
              max={100}
              step={1}
              value={filter.minConfidence}
              onChange={(minConfidence) => setFilter({ ...filter, minConfidence })}
            />
            <span className="tavrek-num tavrek-ink">{filter.minConfidence}%</span>
          </div>
        </div>
        {rows.length > 0 ? (
          <SignalTable signals={rows} />
        ) : (
          <EmptyList
            isLoaded={status.isLoaded}
            error={status.error}
            title="No signals"
            description="Loosen the filter or wait for the next scan cycle."
          />
        )}
      </div>
    </PageFrame>
  );
}

/**
 * Takes cents, not dollars. It must stay a function declaration: the column list above uses it
 * while the module loads, and a const defined down here would not be ready by then.
 */
function formatExactCents(cents: number): string {
  return `${dropFloatError(cents)}¢`;
}

function SignalTable({ signals }: { signals: SignalRecord[] }) {
  const positions = useApp(({ positions }) => positions);
  // The sets are built once per change of the positions and then shared by all rows, so each
  // status costs two lookups instead of a walk through the positions.
  const held = useMemo(() => findHeldMarkets(positions), [positions]);
  // Built inside the component because the status needs the held markets as well as the signal. A
  // signal can thus change from open to in position without changing itself.
  const statusColumn: TableColumn<SignalRecord> = {
    header: "Status",
    minWidthPx: 96,
    cell: (signal) => statusCells[signalStatus(signal, held)],
  };
  // The status stands last, after the signal's own figures.
  return <LedgerTable columns={[...signalColumns, statusColumn]} rows={signals} keyOf={signalKey} />;
}
