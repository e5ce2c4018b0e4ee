import { useLayoutEffect } from "react";
import type { PageId } from "../pages/pageIds";

/** The pages that a key opens right after "g". */
const jumps: Record<string, PageId> = { d: "discover", m: "market", t: "track", s: "settings", w: "api" };

const JUMP_WINDOW_MS = 900;

/** Where keys mean text, a choice list's own search included. */
const TEXT_FIELDS =
  'textarea, select, [contenteditable]:not([contenteditable="false"]), ' +
  'input:not([type="checkbox"], [type="radio"], [type="range"], [type="button"])';

/** Opens the palette and jumps to pages from anywhere in the window. */
export function useKeyboardShortcuts(onPalette: () => void, onNav: (page: PageId) => void): void {
  // A key that is pressed as soon as the page shows counts.
  useLayoutEffect(() => {
    let jumpStartedAt = Number.NEGATIVE_INFINITY;

    const handleKey = (event: KeyboardEvent) => {
      const key = event.key.toLowerCase();
      const { ctrlKey, metaKey, altKey } = event;
      if (isPaletteShortcut(event)) {
        event.preventDefault();
        onPalette();
        return;
      }
      if (ctrlKey || metaKey || altKey || isTyping(event.target) || isDialogOpen()) return;
      if (performance.now() - jumpStartedAt < JUMP_WINDOW_MS) {
        jumpStartedAt = Number.NEGATIVE_INFINITY;
        const page = jumps[key];
        if (!page) return;
        event.preventDefault();
        onNav(page);
      } else if (key === "g") {
        jumpStartedAt = performance.now();
      } else if (key === "/") {
        event.preventDefault();
        onPalette();
      }
    };

    window.addEventListener("keydown", handleKey);
    return () => window.removeEventListener("keydown", handleKey);
  }, [onPalette, onNav]);
}

/** For a layer that the palette must not lead away from, until the returned function is called. */
export function blockPaletteShortcut(): () => void {
  const block = (event: KeyboardEvent) => {
    if (!isPaletteShortcut(event)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  window.addEventListener("keydown", block, true);
  return () => window.removeEventListener("keydown", block, true);
}

function isPaletteShortcut({ ctrlKey, metaKey, key }: KeyboardEvent): boolean {
  return (ctrlKey || metaKey) && key.toLowerCase() === "k";
}

/** A stray letter must not take away the page, and with it what was entered in its dialog. */
function isDialogOpen(): boolean {
  return document.querySelector('[aria-modal="true"]') !== null;
}

export function isTyping(target: EventTarget | null): boolean {
  return target instanceof Element && target.closest(TEXT_FIELDS) !== null;
}
