import { tavrek } from "#ui/bridge";
import { Store } from "#ui/state/store";

type Listener = (isVisible: boolean) => void;

/** The host's word: neither minimized nor hidden to the tray. Undefined until it is heard. */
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
  const isVisible = isShownByHost !== false && !document.hidden;
  document.documentElement.toggleAttribute("data-window-hidden", !isVisible);
  visibility.set(isVisible);
}
