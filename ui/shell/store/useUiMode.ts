import type { UiMode } from "#model/state/appState";
import { useApp } from "./useApp";

/** Whether the user wants every page or the few of simple mode. */
export function useUiMode(): UiMode {
  return useApp(({ state }) => state?.uiMode ?? "advanced");
}
