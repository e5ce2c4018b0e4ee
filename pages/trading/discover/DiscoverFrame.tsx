import { type ReactNode, useState } from "react";
import { useMarketSearch } from "#ui/kit/market/useMarketSearch";
import { PageFrame, type PageFrameProps } from "#ui/kit/PageFrame";
import type { MarketListProps } from "./MarketList";
import { SearchField } from "./SearchField";
import { SearchResults } from "./SearchResults";

export interface DiscoverFrameProps
  extends Omit<MarketListProps, "rows">,
    Pick<PageFrameProps, "problem" | "actions"> {
  /** Stays above whatever is shown. */
  panel: ReactNode;
  /** What there is without a search; results take its place. */
  children: ReactNode;
}

const MAX_RESULTS = 40;

/** The page with its search, apart from the lists: those needn't render at every key that is typed. */
export function DiscoverFrame({ problem, actions, panel, children, ...list }: DiscoverFrameProps) {
  const [text, setText] = useState("");
  const search = useMarketSearch(text, MAX_RESULTS);
  const hasSearched = Boolean(search.result ?? search.error);
  return (
    <PageFrame
      title="Discover"
      subtitle="What is happening right now, across every Polymarket market — not just the ones an engine watched."
      problem={problem}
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
      {panel}
      {hasSearched ? <SearchResults text={text} search={search} {...list} /> : children}
    </PageFrame>
  );
}
