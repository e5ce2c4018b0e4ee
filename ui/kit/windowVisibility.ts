import { useSyncExternalStore } from "react";
import { tavrek } from "#ui/bridge";
import { Store } from "#ui/state/store";

type Listener = (isVisible: boolean) => void;

/** Neither minimized nor hidden to the tray. Undefined until the host has reported it. */
let isShownByHost: boolean | undefined;
let isInstalled = false;
const visibility = new Store(true);

/** Whether anybody can see the window. Stays true until somebody subscribes to its changes. */
export function isWindowVisible(): boolean {
  return visibility.getSnapshot();
}

/** Calls back with the new state at each change, until the returned function is called. */
export function onWindowVisibilityChange(listener: Listener): () => void {
  if (!isInstalled) install();
  return visibility.subscribe(() => {
    try {
      listener(isWindowVisible());
    } catch {
      // The other listeners still have to stop or start their work.
    }
  });
}

/** For components that stop their moving parts while nobody can see the window. */
export function useWindowVisible(): boolean {
  return useSyncExternalStore(onWindowVisibilityChange, isWindowVisible);
}

function install(): void {
  isInstalled = true;
  document.addEventListener("visibilitychange", update);
  tavrek.app?.onVisibility?.((isShown) => {
    isShownByHost = Boolean(isShown);
    update();
  });
  void requestHostVisibility();
  update();
}

async function requestHostVisibility(): Promise<void> {
  try {
    const isShown = Boolean(await tavrek.app.isVisible());
    // A push that came since the request is newer than its reply.
    isShownByHost ??= isShown;
    update();
  } catch {
    // The page's own state has to do.
  }
}

function update(): void {
  const isVisible = isShownByHost !== false && !document.hidden;
  document.documentElement.toggleAttribute("data-window-hidden", !isVisible);
  visibility.set(isVisible);
}
