/*
 * Joins the paper setting and the engine's state in one object, both followed through hooks.
 */
import type { OrderRoute } from "#ui/kit/spending/useSpendingFlow";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useIsPaper } from "#ui/shell/store/useConfig";

/** For everything that goes through `useSpendingFlow`. */
export function useOrderRoute(): OrderRoute {
  return {
    isPaper: useIsPaper(),
    isEngineRunning: useBackendRunning(),
  };
}
