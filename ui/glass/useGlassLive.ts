import { useSyncExternalStore } from "react";
import { getGlassState, subscribeGlassState } from "./glassState";

/** Whether panels refract what lies behind them. */
export function useGlassLive(): boolean {
  return useSyncExternalStore(subscribeGlassState, () => getGlassState().live);
}
