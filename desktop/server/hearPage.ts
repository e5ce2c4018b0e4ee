/*
 * Routes each page message by its kind: a press goes to the desk, and the other kinds handled here
 * go to the first of the application's windows.
 */
import { desk } from "../desk/desk";
import { BrowserWindow } from "../window/browserWindow";
import { ipcMain } from "../window/ipcMain";
import type { PageMessage } from "../wire/messages";
import type { OpenPage } from "../wire/openPages";

/** Does what a page asks for, in the name of the application's window. */
export function hearPage(page: OpenPage, message: PageMessage): void {
  // Comes before the window check, so that items can be pressed while no window exists; other
  // messages are then dropped.
  if (message.kind === "press") desk.press(message.item, message.text);
  const [window] = BrowserWindow.getAllWindows();
  if (!window) return;
  switch (message.kind) {
    case "invoke":
      void ipcMain.answer(page, window.webContents, message);
      break;
    case "send":
      ipcMain.obey(window.webContents, message);
      break;
    case "seen":
      window.pageSeen(message.isHidden);
      break;
    case "resized":
      void window.pageResized();
      break;
    case "leave":
      window.webContents.followLink(message.url);
      break;
  }
}
