/** `localStorage` that never throws: where storage is blocked or full, reads give null and writes are dropped. */
export const pageStorage = {
  read(key: string): string | null {
    try {
      return localStorage.getItem(key);
    } catch {
      return null;
    }
  },

  /** Null removes the entry. */
  write(key: string, value: string | null): void {
    try {
      if (value === null) localStorage.removeItem(key);
      else localStorage.setItem(key, value);
    } catch {
      // The caller's own state lasts for as long as the page is open.
    }
  },
};
