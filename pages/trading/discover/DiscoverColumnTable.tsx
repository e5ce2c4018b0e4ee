/*
 * Shows one Discover column as a full-width table that can be sorted. Rows pass from
 * `useDiscoverColumn` through `useTableSort` and then `useStableOrder`, and the table draws the
 * result of the last. The sort therefore works on the rows fetched, not on every market the engine
 * knows. A note appears above the table here, even when there are rows.
 */
import { ArrowLeft } from "lucide-react";
import type { DiscoverColumn, DiscoverFilters } from "#model/engine/terminalMarkets";
import { GlassButton } from "#ui/glass/GlassButton";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { RecordTable } from "#ui/kit/records/RecordTable";
import { useTableSort } from "#ui/kit/records/useTableSort";
import { useAiming } from "#ui/kit/useAiming";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { discoverColumns } from "./discoverColumns";
import { FilterCounts } from "./FilterCounts";
import { listingColumns } from "./listingColumns";
import type { ListingActions } from "./MarketList";
import { useDiscoverColumn } from "./useDiscoverColumn";

export interface DiscoverColumnTableProps extends ListingActions {
  column: DiscoverColumn;
  filters: DiscoverFilters;
  onClose: () => void;
}

/**
 * The most rows asked for at once. Sorting by another figure reorders these and fetches no others.
 */
const discoverColumnLimit = 100;
const SKIPPED_HINT =
  "Missing the metric your filter tests, so the filter could not judge them. Skipped, not excluded.";

/** A column that fills the page, with more rows than its card and all their figures. */
export function DiscoverColumnTable({ column, filters, onClose, ...list }: DiscoverColumnTableProps) {
  const { answer, note, error, loading, asOf } = useDiscoverColumn(column, discoverColumnLimit, filters);
  const result = answer?.result;
  // A column missing from the list still gets a heading: its id, with an empty hint.
  const { label, hint } = discoverColumns.find(({ id }) => id === column) ?? { label: column, hint: "" };
  const columns = listingColumns(column, list);
  // Until the first answer the rows are an empty array, so the hooks below run on every render in
  // the same order, as React requires.
  const { rows: sorted, sort, onSort } = useTableSort(columns, result?.rows ?? []);
  // Identifies the question behind the rows. New prices under the same filters and sort leave this
  // string equal; a click on a column heading changes it. The filters are those of the answer, so
  // it changes together with the rows and not ahead of them.
  const query = JSON.stringify([answer?.filters, sort]);
  // Markets are followed by `conditionId`, the same id that keys the table rows, so a row keeps
  // its identity when its figures change. Everything returned besides the rows goes to the table
  // as `order`.
  const { rows, ...order } = useStableOrder(sorted, ({ conditionId }) => conditionId, query, useAiming());

  // Reads for example "72 market(s) · re-sorted". Before the first answer it says "loading…" while
  // a request runs, and otherwise shows no count.
  const header = (
    <>
      <GlassButton isSmall icon={ArrowLeft} onClick={onClose}>
        All columns
      </GlassButton>
      <h3>{label}</h3>
      <span className="tavrek-hint">{hint}</span>
      <div className="tavrek-hint tavrek-counts is-line">
        <AsOf at={asOf} />
        <span>
          {result ? `${sorted.length} market(s)` : loading && "loading…"}
          {sort && " · re-sorted"}
        </span>
        {result && <FilterCounts result={result} skippedHint={SKIPPED_HINT} />}
      </div>
    </>
  );
  return (
    <Card header={header}>
      {(note || rows.length === 0) && (
        <div className="tavrek-card-body">
          <NoticeBox>{note}</NoticeBox>
          {!result && !note && <LoadingNote problem={error} />}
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
          order={order}
          sort={sort}
          onSort={onSort}
        />
      )}
    </Card>
  );
}
