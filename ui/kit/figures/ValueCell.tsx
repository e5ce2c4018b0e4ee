import { createContext, use } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { isMissing, missingMark } from "../formatters";

export interface ValueCellProps {
  v?: number | null;
  fmt?: (value: number) => string;
  className?: string;
  /** Says why the value is missing. */
  title?: string;
}

/** True around figures that are on their way: each shows "…", so that nothing moves when they come. */
export const FiguresAwaited = createContext(false);

/** A figure that may be missing: then it shows "—" and says why. */
export function ValueCell({ v, fmt = String, className, title }: ValueCellProps) {
  const isAwaited = use(FiguresAwaited);
  if (isAwaited) return <span className="tavrek-missing">…</span>;
  if (isMissing(v)) {
    return (
      <span
        className={joinClasses(className, "tavrek-missing")}
        title={title || "Nobody could produce this value"}
      >
        {missingMark}
      </span>
    );
  }
  return <span className={className}>{fmt(v)}</span>;
}
