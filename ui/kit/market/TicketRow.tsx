import type { ReactNode } from "react";
import { ValueCell, type ValueCellProps } from "../figures/ValueCell";

export interface TicketRowProps extends Pick<ValueCellProps, "fmt" | "className" | "title"> {
  label: ReactNode;
  value?: number | null;
  /** For the figure that the others add up to. */
  strong?: boolean;
  /** Replaces the figure. */
  children?: ReactNode;
}

/** Name left, figure right: a row of a `<dl className="tavrek-figures">`. */
export function TicketRow({ label, value, strong, children, ...cell }: TicketRowProps) {
  return (
    <div className={strong ? "is-strong" : undefined}>
      <dt>{label}</dt>
      <dd>{children ?? <ValueCell v={value} {...cell} />}</dd>
    </div>
  );
}
