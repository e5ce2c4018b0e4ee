import { SlidersHorizontal } from "lucide-react";
import { useState } from "react";
import type { DiscoverColumn, DiscoverFilters as Filters } from "../../../model/engine/terminalMarkets";
import { joinClasses } from "../../../ui/glass/joinClasses";
import { useMarketSearch } from "../../../ui/kit/market/useMarketSearch";
import { PageFrame } from "../../../ui/kit/PageFrame";
import { setCurrentMarket } from "../../../ui/shell/currentMarket";
import type { PageProps } from "../../../ui/shell/pages/pageEntry";
import { useWatchlist } from "../useWatchlist";
import { DiscoverFilters } from "./DiscoverFilters";
import { DiscoverGrid } from "./DiscoverGrid";
import { ExpandedColumn } from "./ExpandedColumn";
import { countActiveFilters } from "./filterRules";
import { SearchField } from "./SearchField";
import { SearchResults } from "./SearchResults";
import { useDiscoverColumns } from "./useDiscoverColumns";
import { useSettledValue } from "./useSettledValue";
import "./discover.css";

const TYPING_PAUSE_MS = 350;
const MAX_RESULTS = 40;

/** Where trading by hand starts: every market of the exchange. */
export function DiscoverPage({ onNav }: PageProps) {
  const [searchText, setSearchText] = useState("");
  const [filters, setFilters] = useState<Filters>({});
  const [isFiltering, setFiltering] = useState(false);
  const [expanded, setExpanded] = useState<DiscoverColumn | null>(null);

  const appliedFilters = useSettledValue(filters, TYPING_PAUSE_MS);
  const watch = useWatchlist();
  const columns = useDiscoverColumns(appliedFilters, watch.changeCount);
  const search = useMarketSearch(searchText, MAX_RESULTS);
  const hasSearched = Boolean(search.result ?? search.error);
  const activeFilters = countActiveFilters(filters);

  const onOpen = (conditionId: string) => {
    setCurrentMarket(conditionId);
    onNav("market");
  };
  const list = { watch, onOpen };

  const actions = (
    <>
      <SearchField
        text={searchText}
        onChange={setSearchText}
        placeholder="Search markets, or paste a condition id"
        isBusy={search.isPending}
      />
      <button
        type="button"
        className={joinClasses("tavrek-btn", (isFiltering || activeFilters > 0) && "tavrek-btn-active")}
        aria-expanded={isFiltering}
        onClick={() => setFiltering(!isFiltering)}
      >
        <SlidersHorizontal className="tavrek-icon" aria-hidden />
        Filters{activeFilters > 0 && ` (${activeFilters})`}
      </button>
    </>
  );
  return (
    <PageFrame
      title="Discover"
      subtitle="What is happening right now, across every Polymarket market — not just the ones an engine watched."
      actions={actions}
    >
      {isFiltering && <DiscoverFilters filters={filters} onChange={setFilters} />}
      {hasSearched && <SearchResults text={searchText} search={search} {...list} />}
      {!hasSearched && expanded && (
        <ExpandedColumn
          column={expanded}
          filters={appliedFilters}
          onClose={() => setExpanded(null)}
          {...list}
        />
      )}
      {!hasSearched && !expanded && <DiscoverGrid results={columns} onExpand={setExpanded} {...list} />}
    </PageFrame>
  );
}
