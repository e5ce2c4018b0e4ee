import { useContext } from "react";
import { useStore } from "#ui/state/store";
import { AppContext, type AppSource } from "./appContexts";
import type { AppStoreValue } from "./appStoreValue";

/**
 * What host and engine know. `useApp()` renders the component at every change, up to seven times a second while
 * positions move: right for pages that show positions or signals. All others, and whatever is always on screen,
 * name what they read: `useApp(({ config }) => config)` renders only when that changes. The function has to
 * pick or count; a record or list that it makes anew counts as a change each time.
 */
export function useApp(): AppStoreValue;
export function useApp<Picked>(pick: (app: AppStoreValue) => Picked): Picked;
export function useApp(pick: (app: AppStoreValue) => unknown = (app) => app): unknown {
  return useStore(useAppSource(), pick);
}

export function useAppSource(): AppSource {
  const source = useContext(AppContext);
  if (!source) throw new Error("useApp must be inside AppStateProvider");
  return source;
}
