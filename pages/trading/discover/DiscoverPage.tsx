import { SlidersHorizontal } from "lucide-react";
import { useState } from "react";
import type { DiscoverColumn, DiscoverFilters as Filters } from "#model/engine/terminalMarkets";
import { GlassButton } from "#ui/glass/GlassButton";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useWatchlist } from "../useWatchlist";
import { DiscoverFilters } from "./DiscoverFilters";
import { DiscoverFrame } from "./DiscoverFrame";
import { DiscoverGrid } from "./DiscoverGrid";
import { ExpandedColumn } from "./ExpandedColumn";
import { countActiveFilters } from "./filterRules";
import { useDiscoverColumns } from "./useDiscoverColumns";
import { useSettledValue } from "./useSettledValue";
import "./discover.css";

const TYPING_PAUSE_MS = 350;

/** Where trading by hand starts: every market of the exchange. */
export function DiscoverPage({ onNav }: PageProps) {
  const [filters, setFilters] = useState<Filters>({});
  const [isFiltering, setFiltering] = useState(false);
  const [expanded, setExpanded] = useState<DiscoverColumn | null>(null);

  const appliedFilters = useSettledValue(filters, TYPING_PAUSE_MS);
  const watch = useWatchlist();
  const { columns, problem } = useDiscoverColumns(appliedFilters, watch.changeCount);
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
        <ExpandedColumn
          column={expanded}
          filters={appliedFilters}
          onClose={() => setExpanded(null)}
          {...list}
        />
      ) : (
        <DiscoverGrid results={columns} onExpand={setExpanded} {...list} />
      )}
    </DiscoverFrame>
  );
}
