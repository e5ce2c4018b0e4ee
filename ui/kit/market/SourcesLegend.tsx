/*
 * Tallies the stamps of a record by their source and lists each source with its colour, name and
 * count. A record without any stamp renders nothing.
 */
import type { DataSource, SourceStamps } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { dataSourceColors, dataSources } from "./dataSources";

export interface SourcesLegendProps {
  sources?: SourceStamps<string> | null;
}

/** The providers of a record's figures, each with its count. */
export function SourcesLegend({ sources }: SourcesLegendProps) {
  // Missing sources become an empty record, so they take the same way out as a record whose stamps
  // are all null.
  const counts = countSources(sources ?? {});
  if (counts.size === 0) return null;
  return (
    <div className="tavrek-sources">
      <span className="tavrek-label">Sources</span>
      {[...counts].map(([source, count]) => (
        <span key={source}>
          <i className={joinClasses("tavrek-dot", dataSourceColors[source])} />
          {dataSources[source] ?? source} ×{count}
        </span>
      ))}
    </div>
  );
}

/** In the order of each source's first figure. */
function countSources(sources: SourceStamps<string>): Map<DataSource, number> {
  // A `Map` keeps the order of first insertion, and raising a count later doesn't move its entry.
  const counts = new Map<DataSource, number>();
  for (const stamp of Object.values(sources)) {
    // A figure without a stamp has no source to count.
    if (stamp) counts.set(stamp.source, (counts.get(stamp.source) ?? 0) + 1);
  }
  return counts;
}
