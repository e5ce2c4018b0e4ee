import type { DiscoverColumn, DiscoverFilters } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { useEngineData } from "#ui/shell/store/useEngineData";

const discoverRefreshMs = 20_000;

/**
 * The markets that a column showed last, with the filters that they passed: those lag behind the ones being typed.
 * While the engine is down, the host's `note` says so in their place.
 */
export function useDiscoverColumn(column: DiscoverColumn, limit: number, filters: DiscoverFilters) {
  const { current, last, standIn, ...state } = useEngineData(
    ["discover", column, limit, filters],
    async () => ({ filters, result: await tavrek.terminal.discover({ column, limit, filters }) }),
    { everyMs: discoverRefreshMs, keepsPrevious: true },
  );
  const isAnswered = JSON.stringify(last?.filters) === JSON.stringify(filters);
  const answer = isAnswered ? last : current;
  return { ...state, answer: standIn ? null : answer, note: (standIn ?? answer)?.result.note };
}
