import { useSyncExternalStore } from "react";
import { isWindowVisible, onWindowVisibilityChange } from "./windowVisibility";

/** Whether anybody can see the window: a component stops its moving parts while nobody can. */
export function useWindowVisible(): boolean {
  return useSyncExternalStore(onWindowVisibilityChange, isWindowVisible);
}
