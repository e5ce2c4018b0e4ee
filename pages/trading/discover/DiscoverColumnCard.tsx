/*
 * Shows one Discover column as a card: a header that opens the full table, and a short list of
 * markets. The rows come from `useDiscoverColumn`, keyed by column, row limit and filters, and the
 * remaining props go on to the list as its actions. With rows, the list is shown; without them a
 * note comes first, then the empty state, then the loading note with any error.
 */
import { Maximize2 } from "lucide-react";
import { useEffect } from "react";
import type { DiscoverColumn, DiscoverFilters } from "#model/engine/terminalMarkets";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { FilterCounts } from "./FilterCounts";
import { type ListingActions, MarketList } from "./MarketList";
import { useDiscoverColumn } from "./useDiscoverColumn";

export interface DiscoverColumnCardProps extends ListingActions {
  column: DiscoverColumn;
  label: string;
  hint: string;
  filters: DiscoverFilters;
  onExpand: () => void;
}

/**
 * Passed along with the query as its row limit, so the header's "shown" count is that of the rows
 * received, not of all matches.
 */
const MAX_ROWS = 25;
const SKIPPED_HINT =
  "These rows are missing the metric your filter tests, so the filter could not judge them. They are skipped, not excluded.";

/** One column of the page: what the engine ranked highest. */
export function DiscoverColumnCard({
  column,
  label,
  hint,
  filters,
  onExpand,
  ...list
}: DiscoverColumnCardProps) {
  const { answer, note, error, asOf, invalidate } = useDiscoverColumn(column, MAX_ROWS, filters);
  const result = answer?.result;
  // Starring changes which markets belong to the watchlist but not to the other columns, so those
  // stay at 0 and never refetch for it.
  const starChanges = column === "watchlist" ? list.watch.changeCount : 0;
  // Skips the initial 0, when nothing has been starred yet. Going from 1 to 2 changes the
  // dependency and invalidates again.
  useEffect(() => {
    if (starChanges > 0) void invalidate();
  }, [starChanges, invalidate]);

  const header = (
    <>
      <button
        type="button"
        className="tavrek-expand"
        title={`Open every ${label.toLowerCase()} market in a full table`}
        onClick={onExpand}
      >
        <h3>
          {label}
          <Maximize2 className="tavrek-icon" aria-hidden />
        </h3>
        <span className="tavrek-hint">{hint}</span>
      </button>
      {result && (
        <div className="tavrek-hint tavrek-counts" title={error ?? undefined}>
          <AsOf at={asOf} />
          <span>{result.rows.length} shown</span>
          <FilterCounts result={result} skippedHint={SKIPPED_HINT} />
        </div>
      )}
    </>
  );
  // The list's key comes from the filters of the answer, not from the `filters` prop, so the list
  // is rebuilt when rows for other filters arrive and survives a refresh under the same ones.
  return (
    <Card header={header} className="is-column">
      {result && result.rows.length > 0 ? (
        <MarketList key={JSON.stringify(answer?.filters)} rows={result.rows} {...list} />
      ) : (
        <div className="tavrek-card-body">
          {note ? (
            <NoticeBox>{note}</NoticeBox>
          ) : result ? (
            <EmptyState title="Nothing here" description="No markets matched." />
          ) : (
            <LoadingNote problem={error} />
          )}
        </div>
      )}
    </Card>
  );
}
