/*
 * Starts the page server and links its connections to the rest of the application. A connecting
 * page joins the shared set and leaves it on closing; its messages go to the system items, the
 * storage file or the first open window. Changes to the system items travel the other way, to the
 * connected pages.
 */
import { broadcast, type ConnectedPage, connectedPages } from "../ipc/connectedPages";
import type { PageMessage } from "../ipc/messages";
import { Notification } from "../systemUi/notification";
import { systemUi } from "../systemUi/systemUi";
import { BrowserWindow } from "../window/browserWindow";
import { ipcMain } from "../window/ipcMain";
import { servePageFile } from "./pageFiles";
import { type PageAddresses, PageServer } from "./pageServer";
import { storeForPages } from "./storedForPages";

/** The connected pages that show the window, in front of others or behind them. */
const windowPages = new Set<ConnectedPage>();

/** Serves the application's pages and returns the addresses that let browsers in. */
export async function startPages(preferredPort: number): Promise<PageAddresses> {
  const server = await PageServer.start({
    preferredPort,
    handleRequest: servePageFile,
    handleConnection(page) {
      connectedPages.add(page);
      // The broadcast below waits for the next change, so a new page needs the current list at
      // once.
      page.send({ kind: "systemUi", items: systemUi.items });
      return {
        onMessage: (message) => handlePageMessage(page, message),
        // With two seen pages, closing the first changes nothing and closing the second marks the
        // window minimized. A page that was never seen fails the first test below.
        onClose() {
          connectedPages.delete(page);
          // A browser that is killed doesn't say so.
          if (windowPages.delete(page) && windowPages.size === 0)
            BrowserWindow.getAllWindows()[0]?.handlePages(false);
        },
      };
    },
  });
  systemUi.on("change", () => broadcast({ kind: "systemUi", items: systemUi.items }));
  return server.addresses;
}

/** Every connected page acts as the application's one window. */
function handlePageMessage(page: ConnectedPage, message: PageMessage): void {
  if (message.kind === "press") systemUi.press(message.item, message.text);
  if (message.kind === "store") storeForPages(message.key, message.value);
  // Presses and storage work without a window; the kinds below, notifications included, are
  // dropped while none is open.
  const [window] = BrowserWindow.getAllWindows();
  if (!window) return;
  const event = { sender: window.webContents, senderFrame: { url: window.address } };
  switch (message.kind) {
    case "invoke":
      void ipcMain.dispatchInvoke(page, event, message);
      break;
    case "send":
      ipcMain.dispatchSend(event, message);
      break;
    case "seen":
      windowPages.add(page);
      // Runs for repeated sightings too, which clears a minimized state; a state that stays the
      // same emits no event.
      window.handlePages(true);
      break;
    case "resized":
      void window.handlePageResize();
      break;
    case "openLink":
      window.webContents.followLink(message.url);
      break;
    case "notify":
      new Notification({ title: message.title, body: message.body }).show();
      break;
  }
}
