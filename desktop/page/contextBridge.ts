import type Electron from "electron";

/** As in Electron, pages can call what they are given but not change it. */
export const contextBridge: Pick<Electron.ContextBridge, "exposeInMainWorld"> = {
  exposeInMainWorld(name, api: Record<string, object>) {
    for (const group of Object.values(api)) Object.freeze(group);
    Object.defineProperty(window, name, { value: Object.freeze(api), enumerable: true });
  },
};
