import { ArrowLeft } from "lucide-react";
import { useState } from "react";
import type { DiscoverColumn, DiscoverResult } from "#model/engine/terminalMarkets";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { discoverColumns, discoverSortColumns } from "./discoverColumns";
import { FilterCounts } from "./FilterCounts";
import { ListingTableRow } from "./ListingTableRow";
import type { MarketListProps } from "./MarketList";
import { SortHeading } from "./SortHeading";
import { rankOrder, sortListings } from "./sortListings";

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
  const [sort, setSort] = useState(rankOrder);
  const { label, hint } = discoverColumns.find(({ id }) => id === column) ?? { label: column, hint: "" };
  const rows = sortListings(result?.rows ?? [], column, sort);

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
          {sort.key !== "rank" && " · re-sorted"}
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
        <table className="tavrek-table tavrek-listing-table">
          <thead>
            <tr>
              <th className="is-num">#</th>
              <th aria-label="Watchlist" />
              {discoverSortColumns.map((sortColumn) => (
                <SortHeading key={sortColumn.key} column={sortColumn} sort={sort} onSort={setSort} />
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map((market, index) => (
              <ListingTableRow key={market.conditionId} position={index + 1} market={market} {...list} />
            ))}
          </tbody>
        </table>
      )}
    </Card>
  );
}
