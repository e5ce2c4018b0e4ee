/*
 * Renders one card for each entry of discoverColumns, in that order, and hands each its own answer
 * out of `results`. It keeps no state: expanding a card only reports the column's id to the
 * caller.
 */
import type { DiscoverColumn } from "#model/engine/terminalMarkets";
import { DiscoverColumnCard } from "./DiscoverColumnCard";
import { discoverColumns } from "./discoverColumns";
import type { MarketListProps } from "./MarketList";
import type { ColumnResults } from "./useDiscoverColumns";

export interface DiscoverGridProps extends Omit<MarketListProps, "rows"> {
  results: ColumnResults;
  onExpand: (column: DiscoverColumn) => void;
}

/** All columns at once. */
export function DiscoverGrid({ results, onExpand, ...list }: DiscoverGridProps) {
  // A column without an answer has no entry in `results`; its card then gets null rather than
  // undefined.
  return (
    <div className="tavrek-discover">
      {discoverColumns.map(({ id, label, hint }) => (
        <DiscoverColumnCard
          key={id}
          label={label}
          hint={hint}
          result={results[id] ?? null}
          onExpand={() => onExpand(id)}
          {...list}
        />
      ))}
    </div>
  );
}
