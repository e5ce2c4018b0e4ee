import { useState } from "react";
import type { DiscoverFilters, DiscoverResult } from "../../../model/engine/terminalMarkets";
import { tavrek } from "../../../ui/bridge";
import { discoverColumnLimit, discoverRefreshMs } from "../../../ui/kit/tables/terminalTables";
import { useRepeatedRequest } from "../useRepeatedRequest";
import { DiscoverColumnTable, type DiscoverColumnTableProps } from "./DiscoverColumnTable";

export interface ExpandedColumnProps extends Omit<DiscoverColumnTableProps, "result"> {
  filters: DiscoverFilters;
}

/** Asks for more rows than the column's card has. */
export function ExpandedColumn({ filters, ...table }: ExpandedColumnProps) {
  const { column } = table;
  const [result, setResult] = useState<DiscoverResult | null>(null);
  useRepeatedRequest(
    () => tavrek.terminal.discover({ column, limit: discoverColumnLimit, filters }),
    setResult,
    discoverRefreshMs,
    [column, filters],
  );
  return <DiscoverColumnTable {...table} result={result} />;
}
