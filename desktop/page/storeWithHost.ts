import type { PageMessage } from "../ipc/messages";

/** What pages have stored, by the time this script was served. */
declare const storedByHost: Record<string, string>;

/** Leaves a copy of what pages store with the host: the browser's own is lost with this run's host name. */
export function storeWithHost(send: (message: PageMessage) => void): void {
  try {
    for (const [key, value] of Object.entries(storedByHost)) {
      if (localStorage.getItem(key) === null) localStorage.setItem(key, value);
    }
  } catch {
    // The browser blocks storage.
    return;
  }
  const { setItem, removeItem } = Storage.prototype;
  const tell = (storage: Storage, key: string, value: string | null) => {
    if (storage === localStorage) send({ kind: "store", key, value });
  };
  Object.assign(Storage.prototype, {
    setItem(this: Storage, key: string, value: string) {
      setItem.call(this, key, value);
      tell(this, key, String(value));
    },
    removeItem(this: Storage, key: string) {
      removeItem.call(this, key);
      tell(this, key, null);
    },
    clear(this: Storage) {
      for (const key of Object.keys(this)) this.removeItem(key);
    },
  });
}
