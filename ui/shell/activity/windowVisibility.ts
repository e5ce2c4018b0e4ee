import { tavrek } from "#ui/bridge";

type Listener = (isVisible: boolean) => void;

/** The host's word: neither minimized nor hidden to the tray. Undefined until it is heard. */
let isShownByHost: boolean | undefined;
let isVisible = true;
let isInstalled = false;
const listeners = new Set<Listener>();

/** Whether anybody can see the window. Stays true until somebody subscribes to its changes. */
export function isWindowVisible(): boolean {
  return isVisible;
}

/** Calls back with the new state at each change, until the returned function is called. */
export function onWindowVisibilityChange(listener: Listener): () => void {
  if (!isInstalled) install();
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

function install(): void {
  isInstalled = true;
  document.addEventListener("visibilitychange", update);
  tavrek.app?.onVisibility?.((isShown) => {
    isShownByHost = Boolean(isShown);
    update();
  });
  void askHost();
  update();
}

async function askHost(): Promise<void> {
  try {
    const isShown = Boolean(await tavrek.app.isVisible());
    // What was heard since the question is newer than its answer.
    isShownByHost ??= isShown;
    update();
  } catch {
    // The page's own state has to do.
  }
}

function update(): void {
  const isVisibleNow = isShownByHost !== false && !document.hidden;
  if (isVisibleNow === isVisible) return;
  isVisible = isVisibleNow;
  document.documentElement.toggleAttribute("data-window-hidden", !isVisible);
  for (const listener of [...listeners]) {
    try {
      listener(isVisible);
    } catch {
      // The other listeners still have to stop or start their work.
    }
  }
}
