import { contextBridge } from "./contextBridge";
import { followLinks } from "./followLinks";
import { HostChannel } from "./hostChannel";
import { PageIpcRenderer } from "./ipcRenderer";
import { showDesk } from "./showDesk";
import { tellPlace } from "./tellPlace";

const isTray = location.pathname === "/desktop/tray";
const channel = new HostChannel(
  {
    answer: ({ id, value }) => ipcRenderer.hearAnswer(id, value),
    failure: ({ id, reason }) => ipcRenderer.hearFailure(id, reason),
    push: ({ channel, args }) => ipcRenderer.hearPush(channel, args),
    // Browsers let only the page that the user works with write there.
    copy: ({ text }) => void (document.hasFocus() && navigator.clipboard.writeText(text)),
    desk: ({ items }) => showDesk(isTray ? items : items.filter(({ place }) => place === "question"), press),
  },
  () => ipcRenderer.failAll(),
);
const send = channel.send.bind(channel);
const press = (item: string, text: string | null) => void send({ kind: "press", item, text });

/** What the preload script gets when it asks for Electron. */
export const ipcRenderer = new PageIpcRenderer(send);
export { contextBridge };

// The key has done its work; the address may be read over the user's shoulder.
history.replaceState(null, "", location.pathname + location.hash);
if (!isTray) tellPlace(send);
followLinks(send);
