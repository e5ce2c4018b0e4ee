import { contextBridge, ipcRenderer } from "electron";
import { askEarly } from "./askEarly";
import { buildBridge } from "./buildBridge";

contextBridge.exposeInMainWorld("tavrek", buildBridge(ipcRenderer, askEarly(ipcRenderer)));

// The first number format takes tens of milliseconds to set up; here that overlaps with loading the pages' code.
(0).toLocaleString("en-US");
