import { useApp } from "./useApp";

/** While the engine is down, the host answers its requests with empty fallbacks. */
export function useEngineRunning(): boolean {
  return useApp(({ backend }) => backend.status === "running");
}
