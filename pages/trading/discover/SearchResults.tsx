/*
 * Shows the outcome of a market search in a card: a heading with its state, a notice if there is
 * one, and the rows.
 */
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import type { MarketSearch } from "#ui/kit/market/useMarketSearch";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { MarketList, type MarketListProps } from "./MarketList";

export interface SearchResultsProps extends Omit<MarketListProps, "rows"> {
  text: string;
  search: MarketSearch;
}

export function SearchResults({ text, search: { result, error, isPending }, ...list }: SearchResultsProps) {
  const rows = result?.rows ?? [];
  // The count is left out while searching and after an error, when the rows may belong to an
  // earlier text.
  const header = (
    <>
      <h3>Search: “{text}”</h3>
      <span className="tavrek-hint">
        {isPending && "searching…"}
        {!isPending && !error && `${rows.length} result(s)`}
      </span>
    </>
  );
  // An error takes precedence over the result's note, and rows that are still there stay listed
  // below it.
  return (
    <Card header={header} className="is-results">
      {(rows.length === 0 || error || result?.note) && (
        <div className="tavrek-card-body">
          <NoticeBox tone={error ? "warn" : "info"}>{error ?? result?.note}</NoticeBox>
          {!error && !result?.note && <EmptyState title="Nothing here" description="No markets matched." />}
        </div>
      )}
      <MarketList rows={rows} {...list} />
    </Card>
  );
}
