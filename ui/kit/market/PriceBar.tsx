import { joinClasses } from "#ui/glass/joinClasses";
import { isMissing } from "../formatters";

export interface PriceBarProps {
  /** In cents, 0 to 100. */
  v?: number | null;
  className?: string;
}

/** A probability as a bar. One without a price is empty and says so. */
export function PriceBar({ v, className }: PriceBarProps) {
  const classes = joinClasses("tavrek-pricebar", className);
  if (isMissing(v)) {
    return (
      <div
        className={classes}
        title="No price — this bar is empty because nobody quoted it, not because it is at zero."
      />
    );
  }
  return (
    <div className={classes}>
      <i style={{ width: `${Math.min(100, Math.max(0, v))}%` }} />
    </div>
  );
}
