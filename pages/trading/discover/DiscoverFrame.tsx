/*
 * Lays out the page around a market search: the typed text goes to useMarketSearch, and what comes
 * back decides whether the caller's children or a result list fills the body. DiscoverFrame holds
 * the text, SearchField shows it and reports edits, and SearchResults gets it for its heading. The
 * banner and the panel stay in both cases, and the listing actions pass through to the rows.
 */
import { Search, X } from "lucide-react";
import { type ReactNode, useState } from "react";
import { BusyIcon } from "#ui/kit/BusyIcon";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { IconButton } from "#ui/kit/IconButton";
import type { MarketSearch } from "#ui/kit/market/useMarketSearch";
import { useMarketSearch } from "#ui/kit/market/useMarketSearch";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame, type PageFrameProps } from "#ui/kit/PageFrame";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { type ListingActions, MarketList } from "./MarketList";

export interface DiscoverFrameProps extends ListingActions, Pick<PageFrameProps, "actions"> {
  /** Stays above whatever is shown. */
  panel: ReactNode;
  /** Shown without a search; results take its place. */
  children: ReactNode;
}

const MAX_RESULTS = 40;

/** Owns the search text, so that typing doesn't render the columns again. */
export function DiscoverFrame({ actions, panel, children, ...list }: DiscoverFrameProps) {
  // A keystroke renders this component, but `children` is still the element the parent made, so
  // React can skip it.
  const [text, setText] = useState("");
  // Prices found by an engine that has stopped hold no more. The next one is asked again.
  const search = useMarketSearch(useBackendRunning() ? text : "", MAX_RESULTS);
  // A first search that is still pending has neither result nor error, so the children stay until
  // there is something to show. One that fails has only an error, and that counts too.
  const hasSearched = Boolean(search.result ?? search.error);
  return (
    <PageFrame
      title="Discover"
      subtitle="What is happening right now, across every Polymarket market — not just the ones an engine watched."
      actions={
        <>
          <SearchField
            text={text}
            onChange={setText}
            placeholder="Search markets, or paste a condition id"
            isBusy={search.isPending}
          />
          {actions}
        </>
      }
    >
      <EngineDownBanner />
      {panel}
      {hasSearched ? <SearchResults text={text} search={search} {...list} /> : children}
    </PageFrame>
  );
}

interface SearchFieldProps {
  text: string;
  onChange: (text: string) => void;
  placeholder: string;
  isBusy: boolean;
}

function SearchField({ text, onChange, placeholder, isBusy }: SearchFieldProps) {
  // The clear button reports an empty text through the same onChange as typing, so the owner needs
  // no second path.
  return (
    <div className="tavrek-search">
      {isBusy ? <BusyIcon /> : <Search className="tavrek-icon" aria-hidden />}
      <input
        type="text"
        className="tavrek-input"
        placeholder={placeholder}
        aria-label={placeholder}
        value={text}
        onChange={(event) => onChange(event.target.value)}
      />
      {text && <IconButton icon={X} label="Clear the search" isSmall onClick={() => onChange("")} />}
    </div>
  );
}

interface SearchResultsProps extends ListingActions {
  text: string;
  search: MarketSearch;
}

function SearchResults({ text, search: { result, error, isPending }, ...list }: SearchResultsProps) {
  // A first search that failed has no result, and an empty list lets the card still show its
  // error.
  const rows = result?.rows ?? [];
  const header = (
    <>
      <h3>Search: “{text}”</h3>
      <span className="tavrek-hint">
        {isPending && "searching…"}
        {!isPending && !error && `${rows.length} result(s)`}
      </span>
    </>
  );
  // The list's key joins the ids, such as "a,b". Other ids, or the same in another order, mount a
  // new list, which drops any order held for the earlier answer.
  return (
    <Card header={header} className="is-results">
      {(rows.length === 0 || error || result?.note) && (
        <div className="tavrek-card-body">
          <NoticeBox tone={error ? "warn" : "info"}>{error ?? result?.note}</NoticeBox>
          {!error && !result?.note && <EmptyState title="Nothing here" description="No markets matched." />}
        </div>
      )}
      <MarketList key={rows.map((market) => market.conditionId).join()} rows={rows} {...list} />
    </Card>
  );
}
