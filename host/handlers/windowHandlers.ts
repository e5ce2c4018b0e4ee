import { isWindowVisible } from "../desktopShell/isWindowVisible";
import type { GroupHandlers, Handler } from "./handlerTable";

/** The buttons of the title bar; no page waits for an answer. */
type WindowCommands = Record<"minimize" | "maximize" | "close", Handler<[], void>>;

/** All of them concern the window whose page asks. */
export const windowHandlers = {
  window: {
    minimize: ({ window }) => window?.minimize(),
    maximize: ({ window }) => (window?.isMaximized() ? window.unmaximize() : window?.maximize()),
    close: ({ window }) => window?.close(),
    isMaximized: ({ window }) => window?.isMaximized() ?? false,
    isVisible: ({ window }) => isWindowVisible(window),
  },
} satisfies { window: GroupHandlers<"window"> & WindowCommands };
