import { contextBridge, ipcRenderer } from "electron";
import { buildBridge } from "./buildBridge";

contextBridge.exposeInMainWorld("tavrek", buildBridge(ipcRenderer));
