import type Electron from "electron";
import { OWN_WINDOW_PARAM, type PageMessage } from "../ipc/messages";
import { HostChannel } from "./hostChannel";
import { HOST_ENDED, PageIpcRenderer } from "./ipcRenderer";
import { renderSystemUi } from "./renderSystemUi";
import { storeWithHost } from "./storeWithHost";

const isTray = location.pathname.endsWith("/desktop/tray");
const channel = new HostChannel(
  {
    answer: ({ id, value }) => ipcRenderer.resolveRequest(id, value),
    failure: ({ id, reason }) => ipcRenderer.rejectRequest(id, reason),
    push: ({ channel, args }) => ipcRenderer.receivePush(channel, args),
    // Browsers let only the focused page write to the clipboard.
    copy: ({ text }) => void (document.hasFocus() && navigator.clipboard.writeText(text)),
    systemUi({ items }) {
      const shown = isTray ? items : items.filter(({ type }) => type === "dialog");
      renderSystemUi(shown, (item, text) => send({ kind: "press", item, text }));
    },
  },
  () => {
    ipcRenderer.endHost();
    renderSystemUi([{ id: "hostEnded", type: "notice", title: HOST_ENDED }], () => undefined);
  },
);

/** These two are what the preload script gets when it imports Electron. */
export const ipcRenderer = new PageIpcRenderer(send);
export const contextBridge: Pick<Electron.ContextBridge, "exposeInMainWorld"> = {
  /** As in Electron, pages can call what they are given but not change it. */
  exposeInMainWorld(name, api: Record<string, object>) {
    for (const group of Object.values(api)) Object.freeze(group);
    Object.defineProperty(window, name, { value: Object.freeze(api), enumerable: true });
  },
};

if (!isTray) reportWindowState();
forwardExternalLinks();
// A browser that kept the page while another was shown has closed its channel.
addEventListener("pageshow", ({ persisted }) => persisted && location.reload());
if (new URLSearchParams(location.search).has(OWN_WINDOW_PARAM)) behaveAsApplicationWindow();
else {
  // Only the own window was granted them; asking the browser for it would hold up every opening.
  forwardNotifications();
  storeWithHost(send);
}

function send(message: PageMessage): boolean {
  return channel.send(message);
}

function reportWindowState(): void {
  const reportSight = () => document.hidden || send({ kind: "seen" });
  document.addEventListener("visibilitychange", reportSight);
  addEventListener("resize", () => send({ kind: "resized" }));
  reportSight();
}

/** The host decides where links that lead out of the pages open. */
function forwardExternalLinks(): void {
  window.open = (url = "") => {
    send({ kind: "openLink", url: new URL(url, location.href).href });
    return null;
  };
  document.addEventListener("click", (event) => {
    const link = event.composedPath().find((node) => node instanceof HTMLAnchorElement);
    if (event.defaultPrevented || !link?.protocol.startsWith("http") || link.origin === location.origin)
      return;
    event.preventDefault();
    send({ kind: "openLink", url: link.href });
  });
}

/** Under Electron pages never have to ask for the permission; without it, the host shows their notifications. */
function forwardNotifications(): void {
  class ForwardedNotification extends EventTarget {
    static readonly permission = "granted";
    static readonly requestPermission = async () => "granted";

    constructor(title: string, { body = "" }: NotificationOptions = {}) {
      super();
      send({ kind: "notify", title, body });
    }
  }
  Object.assign(window, { Notification: ForwardedNotification });
}

function behaveAsApplicationWindow(): void {
  // The browser draws a frame with buttons of its own, so the pages leave theirs out.
  document.documentElement.dataset.systemFrame = "";
  addEventListener("contextmenu", (event) => event.preventDefault());
  addEventListener("keydown", (event) => isReloadKey(event) && event.preventDefault(), { capture: true });
}

/** A reload in the middle of an order would lose its outcome. */
function isReloadKey({ key, code, ctrlKey, metaKey }: KeyboardEvent): boolean {
  return key === "F5" || ((ctrlKey || metaKey) && (code === "KeyR" || key === "r"));
}
