import type { PageMessage } from "../ipc/messages";

/** What pages have stored, by the time this script was served. */
declare const storedByHost: Record<string, string>;

/** Puts the host in the place of the browser's storage, which is lost with this run's host name. */
export function storeWithHost(send: (message: PageMessage) => void): void {
  const entries = new Map(Object.entries(storedByHost));
  const storage: Pick<Storage, "getItem" | "setItem" | "removeItem"> = {
    getItem: (key) => entries.get(key) ?? null,
    setItem(key, value) {
      entries.set(key, value);
      send({ kind: "store", key, value });
    },
    removeItem(key) {
      if (entries.delete(key)) send({ kind: "store", key, value: null });
    },
  };
  Object.defineProperty(window, "localStorage", { value: storage });
}
