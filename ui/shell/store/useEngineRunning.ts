import { useApp } from "./useApp";

/** While it doesn't run, the host answers in its place, with empty lists. */
export function useEngineRunning(): boolean {
  return useApp(({ backend }) => backend.status === "running");
}
