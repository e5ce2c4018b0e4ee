import type { DiscoverColumn, DiscoverFilters, DiscoverResult } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { usePollCache } from "#ui/kit/polling/usePollCache";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { Store } from "#ui/state/store";
import { discoverColumns, discoverRefreshMs } from "./discoverColumns";

/** Without the columns that have never been answered. */
export type ColumnResults = Partial<Record<DiscoverColumn, DiscoverResult>>;

type ColumnProblems = Partial<Record<DiscoverColumn, string>>;

interface ColumnsAnswer {
  columns: ColumnResults;
  /** Why single columns could not be read. */
  columnProblems: ColumnProblems;
  /** Those it was requested with, which lag behind the ones being typed. */
  filters: DiscoverFilters;
  /** The host answered for a stopped engine: shown, but not remembered. */
  isStandIn: boolean;
}

const ROWS_PER_COLUMN = 25;

export const discoverCache = new Store<ColumnsAnswer | null>(null);

/** The newest result of every column, at first that of the last visit. A change of the watchlist shows at once. */
export function useDiscoverColumns(filters: DiscoverFilters, watchlistChanges: number) {
  const isStandIn = !useEngineRunning();
  const polled = useEngineData(
    async () => ({ ...(await readColumns(filters)), isStandIn }),
    discoverRefreshMs,
    [filters, watchlistChanges],
  );
  const standIn = polled.data?.isStandIn ? polled.data : null;
  const { data: remembered, error } = usePollCache(
    discoverCache,
    standIn ? { ...polled, data: null } : polled,
  );
  const data = standIn ?? remembered;
  return {
    columns: data?.columns ?? {},
    columnProblems: data?.columnProblems ?? {},
    resultFilters: data?.filters ?? filters,
    problem: error,
  };
}

/** A column that can't be read keeps its last result. Fails when none can be read. */
async function readColumns(filters: DiscoverFilters): Promise<Omit<ColumnsAnswer, "isStandIn">> {
  const results: ColumnResults = {};
  const columnProblems: ColumnProblems = {};
  const readColumn = async (column: DiscoverColumn) => {
    try {
      results[column] = await tavrek.terminal.discover({ column, limit: ROWS_PER_COLUMN, filters });
    } catch (error) {
      columnProblems[column] = friendlyError(error);
      throw error;
    }
  };
  const readings = discoverColumns.map(({ id }) => readColumn(id));
  await Promise.allSettled(readings);
  if (Object.keys(results).length === 0) await readings[0];
  return { columns: { ...discoverCache.getSnapshot()?.columns, ...results }, columnProblems, filters };
}
