import { contextBridge, ipcRenderer } from "electron";
import { askEarly } from "./askEarly";
import { buildBridge } from "./buildBridge";

contextBridge.exposeInMainWorld("tavrek", buildBridge(ipcRenderer, askEarly(ipcRenderer)));
