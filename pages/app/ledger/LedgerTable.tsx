import {
  type CSSProperties,
  type Key,
  type ReactNode,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { RecordTable, type RecordTableProps } from "#ui/kit/records/RecordTable";
import { useNow } from "#ui/kit/useNow";
import { findRowShift } from "./findRowShift";
import "./ledger.css";

export interface LedgerTableProps<Row> extends Pick<RecordTableProps<Row>, "columns" | "rows" | "order"> {
  keyOf: (row: Row) => string | number;
  /** A line above the headings. */
  header?: ReactNode;
  /** Stands under the headings while there are no rows. */
  emptyNote?: string;
}

/** The theme's `--row`. */
const ROW_HEIGHT_PX = 32;
/** The rendered range moves in steps of this many rows, and reaches at least as far past each edge of the window. */
const STEP_ROWS = 10;
const AGE_PERIOD_MS = 5000;

/** A table of hundreds of rows that scrolls with the page. Only the rows near the window are rendered. */
export function LedgerTable<Row>({ columns, rows, keyOf, order, header, emptyNote }: LedgerTableProps<Row>) {
  const frame = useRef<HTMLDivElement>(null);
  useScrollAnchor(frame, rows.map(keyOf));
  const { start, end } = useRowRange(frame);
  // Rows say how long ago they are, also while no newer ones come.
  useNow(AGE_PERIOD_MS);
  const shown = rows.slice(start, end);
  const above = Math.min(start, rows.length);
  const spacers = {
    "--above": `${above * ROW_HEIGHT_PX}px`,
    "--below": `${(rows.length - above - shown.length) * ROW_HEIGHT_PX}px`,
  };
  return (
    <div ref={frame} className="tavrek-card tavrek-ledger" style={spacers as CSSProperties}>
      {header && <header className="tavrek-card-head">{header}</header>}
      <RecordTable columns={columns} rows={shown} keyOf={keyOf} order={order} />
      {rows.length === 0 && <p className="tavrek-ledger-note">{emptyNote}</p>}
    </div>
  );
}

/** Holds the rows in view still while others come and go above them, as the browser does for a whole table. */
function useScrollAnchor(frame: RefObject<HTMLElement | null>, keys: readonly Key[]) {
  const lastKeys = useRef(keys);
  useLayoutEffect(() => {
    const before = lastKeys.current;
    lastKeys.current = keys;
    const scroller = frame.current?.closest(".tavrek-page-body");
    if (!frame.current || !scroller || scroller.scrollTop === 0) return;
    const scrolledPx = scroller.getBoundingClientRect().top - frame.current.getBoundingClientRect().top;
    if (scrolledPx <= 0) return;
    const shift = findRowShift(before, keys, Math.floor(scrolledPx / ROW_HEIGHT_PX));
    // Setting it, even to the same value, would end a scroll that is under way.
    if (shift !== 0) scroller.scrollTop += shift * ROW_HEIGHT_PX;
  }, [frame, keys]);
}

function useRowRange(frame: RefObject<HTMLElement | null>) {
  const [start, setStart] = useState(0);
  const [length, setLength] = useState(countRowsToRender);
  useLayoutEffect(() => {
    const measure = () => {
      const scrolledRows = -(frame.current?.getBoundingClientRect().top ?? 0) / ROW_HEIGHT_PX;
      setStart(Math.max(0, Math.floor(scrolledRows / STEP_ROWS) - 1) * STEP_ROWS);
      setLength(countRowsToRender());
    };
    measure();
    // Scroll events don't bubble.
    window.addEventListener("scroll", measure, true);
    window.addEventListener("resize", measure);
    return () => {
      window.removeEventListener("scroll", measure, true);
      window.removeEventListener("resize", measure);
    };
  }, [frame]);
  return { start, end: start + length };
}

function countRowsToRender(): number {
  return Math.ceil(window.innerHeight / ROW_HEIGHT_PX) + 3 * STEP_ROWS;
}
