import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { ValueCell, type ValueCellProps } from "../figures/ValueCell";

export interface TicketRowProps extends Pick<ValueCellProps, "fmt" | "className" | "title"> {
  label: ReactNode;
  value?: number | null;
  /** For the figure that the others add up to. */
  strong?: boolean;
  /** Draws a hairline above it. */
  startsGroup?: boolean;
  /** Replaces the figure. */
  children?: ReactNode;
}

/** Name left, figure right: a row of a `<dl className="tavrek-figures">`. */
export function TicketRow({ label, value, strong, startsGroup, children, ...cell }: TicketRowProps) {
  return (
    <div className={joinClasses(strong && "is-strong", startsGroup && "is-group-start") || undefined}>
      <dt>{label}</dt>
      <dd>{children ?? <ValueCell v={value} {...cell} />}</dd>
    </div>
  );
}
