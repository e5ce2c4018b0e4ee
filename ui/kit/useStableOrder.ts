import { useEffect, useLayoutEffect, useRef, useState } from "react";

/** Nobody's hand is on a mouse that has lain still for so long, and the list would fill with rows that are gone. */
const UNATTENDED_MS = 5 * 60_000;

export type StableOrder<Row> = ReturnType<typeof useStableOrder<Row>>;

/**
 * Keeps a list that refreshes by itself from moving under the pointer, so that a click lands on the row it was
 * aimed at. While the pointer is over the element that has `pointerProps`, or `isAiming`, rows keep their places and
 * get their newest data, new rows join at the end, and a row that left the list stays as it was last seen: draw it as
 * `isGone`, without actions that no longer apply. Rows for another `query` (filters, sorting) show as they come, and
 * so do all rows once the pointer has lain still for minutes.
 */
export function useStableOrder<Row>(
  newest: readonly Row[],
  getKey: (row: Row) => string | number,
  query = "",
  isAiming = false,
) {
  const [isHeld, setHeld] = useState(false);
  const lastShown = useRef({ rows: newest, query });
  const newestByKey = new Map(newest.map((row) => [getKey(row), row]));

  let rows = newest;
  if ((isHeld || isAiming) && query === lastShown.current.query) {
    const shownKeys = new Set(lastShown.current.rows.map(getKey));
    rows = [
      ...lastShown.current.rows.map((row) => newestByKey.get(getKey(row)) ?? row),
      ...newest.filter((row) => !shownKeys.has(getKey(row))),
    ];
  }
  useLayoutEffect(() => {
    lastShown.current = { rows, query };
  });

  // An empty list is taken off the page, and no pointer ever leaves it.
  if (isHeld && rows.length === 0) setHeld(false);

  useEffect(() => {
    if (!isHeld) return;
    const release = () => setHeld(false);
    let timer = setTimeout(release, UNATTENDED_MS);
    const attend = () => {
      clearTimeout(timer);
      timer = setTimeout(release, UNATTENDED_MS);
    };
    window.addEventListener("pointermove", attend);
    // Someone who filters or sorts by keyboard wants the result, wherever the pointer was left.
    window.addEventListener("keydown", release);
    return () => {
      clearTimeout(timer);
      window.removeEventListener("pointermove", attend);
      window.removeEventListener("keydown", release);
    };
  }, [isHeld]);

  const hold = () => setHeld(true);
  return {
    rows,
    isGone: (row: Row) => !newestByKey.has(getKey(row)),
    pointerProps: { onPointerEnter: hold, onPointerMove: hold, onPointerLeave: () => setHeld(false) },
  };
}
