/*
 * Draws a boxed label and value, and swaps a value equal to the missing mark for a `ValueCell`,
 * whose tooltip explains the gap.
 */
import type { ReactNode } from "react";
import { missingMark } from "../formatters";
import { ValueCell } from "./ValueCell";

/** A small figure on a card. */
export function MiniStat({ label, value }: { label: ReactNode; value: ReactNode }) {
  return (
    <div className="tavrek-box tavrek-ministat">
      <span className="tavrek-label">{label}</span>
      <span className="tavrek-num">{value === missingMark ? <ValueCell /> : value}</span>
    </div>
  );
}
