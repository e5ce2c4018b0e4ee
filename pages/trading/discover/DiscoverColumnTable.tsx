import { ArrowLeft } from "lucide-react";
import type { DiscoverColumn, DiscoverResult } from "#model/engine/terminalMarkets";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { RecordTable } from "#ui/kit/records/RecordTable";
import { useTableSort } from "#ui/kit/records/useTableSort";
import { discoverColumns } from "./discoverColumns";
import { FilterCounts } from "./FilterCounts";
import { listingColumns } from "./listingColumns";
import type { MarketListProps } from "./MarketList";

export interface DiscoverColumnTableProps extends Omit<MarketListProps, "rows"> {
  column: DiscoverColumn;
  /** Null until the first answer. */
  result: DiscoverResult | null;
  onClose: () => void;
}

const SKIPPED_HINT =
  "Missing the metric your filter tests, so the filter could not judge them. Skipped, not excluded.";

/** A column that fills the page, with all its figures. */
export function DiscoverColumnTable({ column, result, onClose, ...list }: DiscoverColumnTableProps) {
  const { label, hint } = discoverColumns.find(({ id }) => id === column) ?? { label: column, hint: "" };
  const columns = listingColumns(column, list);
  const { rows, sort, onSort } = useTableSort(columns, result?.rows ?? []);

  const header = (
    <>
      <GlassButton isSmall icon={ArrowLeft} onClick={onClose}>
        All columns
      </GlassButton>
      <h3>{label}</h3>
      <span className="tavrek-hint">{hint}</span>
      <div className="tavrek-hint tavrek-counts is-line">
        <span>
          {result ? `${rows.length} market(s)` : "loading…"}
          {sort && " · re-sorted"}
        </span>
        {result && <FilterCounts result={result} skippedHint={SKIPPED_HINT} />}
      </div>
    </>
  );
  return (
    <Card header={header}>
      {(result?.note || rows.length === 0) && (
        <div className="tavrek-card-body">
          {result ? <NoticeBox>{result.note}</NoticeBox> : <LoadingNote />}
          {result && rows.length === 0 && (
            <EmptyState title="Nothing here" description="No markets matched." />
          )}
        </div>
      )}
      {rows.length > 0 && (
        <RecordTable
          className="tavrek-listing-table"
          columns={columns}
          rows={rows}
          keyOf={({ conditionId }) => conditionId}
          sort={sort}
          onSort={onSort}
        />
      )}
    </Card>
  );
}
