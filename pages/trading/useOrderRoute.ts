import type { OrderRoute } from "#ui/kit/spending/useSpendingFlow";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

/** For everything that goes through `useSpendingFlow`. */
export function useOrderRoute(): OrderRoute {
  return {
    isPaper: useIsPaper(),
    isEngineRunning: useEngineRunning(),
  };
}
