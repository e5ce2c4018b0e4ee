import { SlidersHorizontal } from "lucide-react";
import type { DiscoverColumn, DiscoverFilters as Filters } from "#model/engine/terminalMarkets";
import { GlassButton } from "#ui/glass/GlassButton";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useWatchlist } from "../useWatchlist";
import { DiscoverColumnTable } from "./DiscoverColumnTable";
import { DiscoverFilters } from "./DiscoverFilters";
import { DiscoverFrame } from "./DiscoverFrame";
import { useDiscoverColumns } from "./useDiscoverColumns";
import "./discover.css";
import { useEffect, useState } from "react";
import { DiscoverColumnCard } from "./DiscoverColumnCard";
import { discoverColumns } from "./discoverColumns";
import type { ListingActions } from "./MarketList";
import type { ColumnResults } from "./useDiscoverColumns";

const TYPING_PAUSE_MS = 350;

/** Where trading by hand starts: every market of the exchange. */
export function DiscoverPage({ onNav }: PageProps) {
  const [filters, setFilters] = useState<Filters>({});
  const [isFiltering, setFiltering] = useState(false);
  const [expanded, setExpanded] = useState<DiscoverColumn | null>(null);

  const appliedFilters = useDebouncedValue(filters, TYPING_PAUSE_MS);
  const watch = useWatchlist();
  const { columns, columnProblems, resultFilters, problem } = useDiscoverColumns(
    appliedFilters,
    watch.changeCount,
  );
  const activeFilters = countActiveFilters(filters);

  const onOpen = (conditionId: string) => {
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
      problem={problem}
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
        <DiscoverGrid
          key={JSON.stringify(resultFilters)}
          results={columns}
          problemOf={(column) => problem ?? columnProblems[column]}
          onExpand={setExpanded}
          {...list}
        />
      )}
    </DiscoverFrame>
  );
}

interface DiscoverGridProps extends ListingActions {
  results: ColumnResults;
  problemOf: (column: DiscoverColumn) => string | undefined;
  onExpand: (column: DiscoverColumn) => void;
}

/** All columns at once. */
function DiscoverGrid({ results, problemOf, onExpand, ...list }: DiscoverGridProps) {
  return (
    <div className="tavrek-discover">
      {discoverColumns.map(({ id, label, hint }) => (
        <DiscoverColumnCard
          key={id}
          label={label}
          hint={hint}
          result={results[id] ?? null}
          problem={problemOf(id)}
          onExpand={() => onExpand(id)}
          {...list}
        />
      ))}
    </div>
  );
}

/** The value once it has been unchanged for `delayMs`. */
function useDebouncedValue<Value>(value: Value, delayMs: number): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), delayMs);
    return () => clearTimeout(timer);
  }, [value, delayMs]);
  return settled;
}

function countActiveFilters(filters: Filters): number {
  const isActive = (value: unknown) => (Array.isArray(value) ? value.length > 0 : typeof value === "number");
  return Object.values(filters).filter(isActive).length;
}
