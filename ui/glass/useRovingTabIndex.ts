import { type RefObject, useEffect, useLayoutEffect, useRef } from "react";

const steps: Record<string, number> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
};

/**
 * Makes a list a single tab stop; the arrow keys, Home and End move between rows. A row is a button, or holds the
 * same buttons as the other rows.
 */
export function useRovingTabIndex(list: RefObject<HTMLElement | null>, rowSelector = "button"): void {
  const stop = useRef<HTMLElement | null>(null);

  // Rows come and go with every render.
  useLayoutEffect(() => placeStop(findRows(list.current, rowSelector), stop));

  useEffect(() => {
    const element = list.current;
    const findRow = ({ target }: Event) => (target as HTMLElement).closest<HTMLElement>(rowSelector);
    const follow = (event: FocusEvent) => {
      stop.current = findRow(event);
      placeStop(findRows(element, rowSelector), stop);
    };
    const move = (event: KeyboardEvent) => {
      const step = steps[event.key];
      const row = findRow(event);
      if (step === undefined || !row) return;
      const rows = findRows(element, rowSelector);
      const next = rows[Math.min(Math.max(rows.indexOf(row) + step, 0), rows.length - 1)];
      const position = buttonsOf(row).indexOf(event.target as HTMLElement);
      event.preventDefault();
      if (next) buttonsOf(next)[position]?.focus();
    };
    element?.addEventListener("focusin", follow);
    element?.addEventListener("keydown", move);
    return () => {
      element?.removeEventListener("focusin", follow);
      element?.removeEventListener("keydown", move);
    };
  }, [list, rowSelector]);
}

/** Puts the tab stop on the selected row, or else on the last focused one. */
function placeStop(rows: HTMLElement[], stop: RefObject<HTMLElement | null>): void {
  const chosen = rows.find((row) => row.getAttribute("aria-selected") === "true");
  const last = rows.find((row) => row === stop.current);
  stop.current = chosen ?? last ?? rows[0] ?? null;
  for (const row of rows) {
    for (const button of buttonsOf(row)) button.tabIndex = row === stop.current ? 0 : -1;
  }
}

function findRows(list: HTMLElement | null, rowSelector: string): HTMLElement[] {
  return [...(list?.querySelectorAll<HTMLElement>(rowSelector) ?? [])];
}

function buttonsOf(row: HTMLElement): HTMLElement[] {
  return row.matches("button") ? [row] : [...row.querySelectorAll("button")];
}
