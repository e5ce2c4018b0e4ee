import { useState } from "react";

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

/** State that survives a restart. Anything stored that isn't one of the choices reads as the first of them. */
export function useStoredChoice<Choice extends string>(
  key: string,
  choices: readonly [Choice, ...Choice[]],
): [Choice, (choice: Choice) => void] {
  const [choice, setChoice] = useState(() => {
    const stored = pageStorage.read(key);
    return choices.find((candidate) => candidate === stored) ?? choices[0];
  });
  const choose = (next: Choice) => {
    pageStorage.write(key, next);
    setChoice(next);
  };
  return [choice, choose];
}
