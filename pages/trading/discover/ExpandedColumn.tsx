/*
 * Fetches one column through useEngineData, repeating at discoverRefreshMs, and passes the answer
 * by way of useLastKnown to the table.
 */
import type { DiscoverFilters } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { useLastKnown } from "#ui/kit/polling/useLastKnown";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { DiscoverColumnTable, type DiscoverColumnTableProps } from "./DiscoverColumnTable";
import { discoverColumnLimit, discoverRefreshMs } from "./discoverColumns";

export interface ExpandedColumnProps extends Omit<DiscoverColumnTableProps, "result"> {
  filters: DiscoverFilters;
}

/** Asks for more rows than the column's card has. */
export function ExpandedColumn({ filters, ...table }: ExpandedColumnProps) {
  const { column } = table;
  // The request reads both column and filters, so both are listed for the hook; anything added to
  // the request from the props belongs in that list too.
  const { data } = useEngineData(
    () => tavrek.terminal.discover({ column, limit: discoverColumnLimit, filters }),
    discoverRefreshMs,
    [column, filters],
  );
  return <DiscoverColumnTable {...table} result={useLastKnown(data)} />;
}
