import type { ReactNode } from "react";
import { ValueCell, type ValueCellProps } from "../ValueCell";

export interface TicketRowProps extends Pick<ValueCellProps, "fmt"> {
  label: ReactNode;
  value?: number | null;
  /** For the figure that the others add up to. */
  strong?: boolean;
}

/** Name left, figure right: a row of a `<dl className="tavrek-figures">`. */
export function TicketRow({ label, value, fmt, strong }: TicketRowProps) {
  return (
    <div className={strong ? "is-strong" : undefined}>
      <dt>{label}</dt>
      <dd>
        <ValueCell v={value} fmt={fmt} />
      </dd>
    </div>
  );
}
