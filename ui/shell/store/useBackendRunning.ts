import { useApp } from "./useApp";

/** For what can only be done with an engine. What it said last is told by `useEngineData`. */
export function useBackendRunning(): boolean {
  return useApp(({ backend }) => backend.status === "running");
}
