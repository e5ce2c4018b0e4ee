import type { DiscoverColumn, DiscoverFilters } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { useEngineData } from "#ui/shell/store/useEngineData";

const discoverRefreshMs = 20_000;

/**
 * A column's newest markets, with the filters that they passed: those lag behind the ones being typed. The `note` may
 * also be the host's, which says in place of markets that the engine is down.
 */
export function useDiscoverColumn(column: DiscoverColumn, limit: number, filters: DiscoverFilters) {
  const { current, standIn, ...state } = useEngineData(
    ["discover", column, limit, filters],
    async () => ({ filters, result: await tavrek.terminal.discover({ column, limit, filters }) }),
    { everyMs: discoverRefreshMs, keepsPrevious: true },
  );
  return { ...state, answer: current, note: (current ?? standIn)?.result.note };
}
