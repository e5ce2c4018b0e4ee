import { joinClasses } from "#ui/glass/joinClasses";
import { isMissing, missingMark } from "../formatters";

export interface ValueCellProps {
  v?: number | null;
  fmt?: (value: number) => string;
  className?: string;
  /** Says why the value is missing. */
  title?: string;
}

/** A figure that may be missing: then it shows "—" and says why. */
export function ValueCell({ v, fmt = String, className, title }: ValueCellProps) {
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
