import { useEffect } from "react";
import type { DiscoverColumn, DiscoverFilters, DiscoverResult } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { discoverCache } from "#ui/shell/discoverCache";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { discoverColumns, discoverRefreshMs } from "./discoverColumns";

/** Without the columns that have never been answered. */
export type ColumnResults = Partial<Record<DiscoverColumn, DiscoverResult>>;

const ROWS_PER_COLUMN = 25;

/** The newest result of every column, at first that of the last visit. A change of the watchlist shows at once. */
export function useDiscoverColumns(filters: DiscoverFilters, watchlistChanges: number) {
  const { data: newest, error: problem } = useEngineData(() => readColumns(filters), discoverRefreshMs, [
    filters,
    watchlistChanges,
  ]);
  useEffect(() => void Object.assign(discoverCache, newest), [newest]);
  const columns: ColumnResults = { ...discoverCache, ...newest };
  return { columns, problem };
}

/** Without those that can't be read, unless none can. */
async function readColumns(filters: DiscoverFilters): Promise<ColumnResults> {
  const results: ColumnResults = {};
  const readColumn = async (column: DiscoverColumn) => {
    results[column] = await tavrek.terminal.discover({ column, limit: ROWS_PER_COLUMN, filters });
  };
  const readings = discoverColumns.map(({ id }) => readColumn(id));
  await Promise.allSettled(readings);
  if (Object.keys(results).length === 0) await readings[0];
  return results;
}
