import { useApp } from "./useApp";

/** The engine comes up by itself, so there is nothing to start, and no button for it. */
export function useEngineStarting(): boolean {
  return useApp(({ backend: { status } }) => status === "starting" || status === "restarting");
}
