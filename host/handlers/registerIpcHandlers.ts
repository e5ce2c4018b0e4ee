/*
 * Connects the pages' bridge to the functions that answer it. The groups of handlers are merged
 * into one table, and registering walks the list of bridge members, giving each one that has a
 * handler its own IPC channel. Requests return an answer, commands don't, and subscriptions are
 * left out. An event has to come from one of the application's own pages before its handler runs,
 * with the host services and the window that asked. Electron refuses a second `handle` on the same
 * channel, so registration must run only once.
 */
import { BrowserWindow, type IpcMainEvent, type IpcMainInvokeEvent, ipcMain } from "electron";
import { type BridgeMember, bridgeMembers, channelOf } from "#model/bridge/bridgeMembers";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import { isPageAddress } from "../desktopShell/servePages";
import type { HostServices } from "../hostServices";
import { accountHandlers } from "./accountHandlers";
import { type AnsweredElsewhere, appHandlers } from "./appHandlers";
import { backendHandlers } from "./backendHandlers";
import { configHandlers } from "./configHandlers";
import { engineHandlers } from "./engineHandlers";
import type { GroupHandlers, Handler } from "./handlerTable";
import { logHandlers } from "./logHandlers";
import { profileHandlers } from "./profileHandlers";
import { stateHandlers } from "./stateHandlers";
import { windowHandlers } from "./windowHandlers";

/** Fails the type check when a request of the bridge has no handler. */
type EveryRequest = {
  [G in keyof DesktopBridge]: GroupHandlers<G, G extends "app" ? AnsweredElsewhere : never>;
};

/**
 * Spreading is shallow: were two parts to hold the same group, the later one would replace the
 * whole group of the earlier.
 */
const handlers = {
  ...appHandlers,
  ...accountHandlers,
  ...stateHandlers,
  ...configHandlers,
  ...profileHandlers,
  ...backendHandlers,
  ...engineHandlers,
  ...logHandlers,
  ...windowHandlers,
} satisfies EveryRequest;

/** What pages send is checked by the type of the bridge, which both sides share. */
type AnyHandlers = Record<string, Record<string, Handler<unknown[], unknown> | undefined>>;

/** Answers every request and command of the pages, from now on until the process ends. */
export function registerIpcHandlers(host: HostServices): void {
  for (const [group, members] of Object.entries<Record<string, BridgeMember>>(bridgeMembers)) {
    for (const [name, member] of Object.entries(members)) {
      const handler = (handlers as unknown as AnyHandlers)[group]?.[name];
      if (!handler || member.kind === "subscription") continue;
      // The window is looked up for each event, because one handler serves them all; it is null
      // where the sender belongs to no window.
      const answer = ({ sender }: IpcMainEvent | IpcMainInvokeEvent, ...sent: unknown[]) =>
        handler({ ...host, window: BrowserWindow.fromWebContents(sender) }, ...sent);
      const channel = channelOf(group, name, member);
      if (member.kind === "command") {
        // Nobody waits for a command, so one from elsewhere is dropped silently, and arguments
        // aren't passed on. A request from elsewhere throws below, which rejects the caller's
        // promise.
        ipcMain.on(channel, (event) => isFromOwnPage(event) && answer(event));
      } else {
        ipcMain.handle(channel, (event, ...sent) => {
          if (!isFromOwnPage(event)) throw new Error("Only the application's own pages may ask this.");
          return answer(event, ...sent);
        });
      }
    }
  }
}

/**
 * The frame can be null once it has navigated away or been destroyed; its address then counts as
 * empty.
 */
function isFromOwnPage({ senderFrame }: IpcMainEvent | IpcMainInvokeEvent): boolean {
  return isPageAddress(senderFrame?.url ?? "");
}
