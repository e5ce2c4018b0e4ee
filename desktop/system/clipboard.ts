import type Electron from "electron";
import { tellPages } from "../wire/openPages";

/** Pages may write to the clipboard right after the user pressed something, which is when the host does. */
export const clipboard: Pick<Electron.Clipboard, "writeText"> = {
  writeText: async (text) => tellPages({ kind: "copy", text }),
};
