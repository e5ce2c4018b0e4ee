/*
 * Holds the filters, the open or closed filter panel and the expanded column, and shows either all
 * columns as cards or one as a table. Edits reach the panel and the button's count at once, while
 * cards and table get the filters only after a pause. DiscoverFrame puts search results in place
 * of either view, and since this state lives above it, filters and expanded column outlast a
 * search.
 */
import { SlidersHorizontal } from "lucide-react";
import { useEffect, useState } from "react";
import type { DiscoverColumn, DiscoverFilters as Filters } from "#model/engine/terminalMarkets";
import { GlassButton } from "#ui/glass/GlassButton";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useWatchlist } from "../useWatchlist";
import { DiscoverColumnCard } from "./DiscoverColumnCard";
import { DiscoverColumnTable } from "./DiscoverColumnTable";
import { DiscoverFilters } from "./DiscoverFilters";
import { DiscoverFrame } from "./DiscoverFrame";
import { discoverColumns } from "./discoverColumns";
import "./discover.css";

const TYPING_PAUSE_MS = 350;

/** Where trading by hand starts: every market of the exchange. */
export function DiscoverPage({ onNav }: PageProps) {
  const [filters, setFilters] = useState<Filters>({});
  const [isFiltering, setFiltering] = useState(false);
  const [expanded, setExpanded] = useState<DiscoverColumn | null>(null);

  const appliedFilters = useDebouncedValue(filters, TYPING_PAUSE_MS);
  const watch = useWatchlist();
  const activeFilters = countActiveFilters(filters);

  const onOpen = (conditionId: string) => {
    // The market is set before navigating, so the page that opens can already find it.
    setCurrentMarket(conditionId);
    onNav("market");
  };
  const list = { watch, onOpen };

  const filterButton = (
    <GlassButton
      variant={isFiltering || activeFilters > 0 ? "active" : "default"}
      aria-expanded={isFiltering}
      onClick={() => setFiltering(!isFiltering)}
      icon={SlidersHorizontal}
    >
      Filters{activeFilters > 0 && ` (${activeFilters})`}
    </GlassButton>
  );
  return (
    <DiscoverFrame
      actions={filterButton}
      panel={isFiltering && <DiscoverFilters filters={filters} onChange={setFilters} />}
      {...list}
    >
      {expanded ? (
        <DiscoverColumnTable
          column={expanded}
          filters={appliedFilters}
          onClose={() => setExpanded(null)}
          {...list}
        />
      ) : (
        <div className="tavrek-discover">
          {discoverColumns.map(({ id, ...texts }) => (
            <DiscoverColumnCard
              key={id}
              column={id}
              {...texts}
              filters={appliedFilters}
              onExpand={() => setExpanded(id)}
              {...list}
            />
          ))}
        </div>
      )}
    </DiscoverFrame>
  );
}

/** The value once it has been unchanged for `delayMs`. */
function useDebouncedValue<Value>(value: Value, delayMs: number): Value {
  // The first value is returned at once, without a delay.
  const [settled, setSettled] = useState(value);
  // Each change clears the running timer: edits at 0 and 300 ms settle once, at 650 ms. Values are
  // compared by reference, so an object built anew on every render would keep restarting the wait.
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), delayMs);
    return () => clearTimeout(timer);
  }, [value, delayMs]);
  return settled;
}

function countActiveFilters(filters: Filters): number {
  // A cleared number is null and a cleared category list is empty, and neither counts, but a limit
  // of 0 does.
  const isActive = (value: unknown) => (Array.isArray(value) ? value.length > 0 : typeof value === "number");
  return Object.values(filters).filter(isActive).length;
}
