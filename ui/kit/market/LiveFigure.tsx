import type { ReactNode } from "react";
import type { SourceStamp } from "#model/engine/terminalMarkets";
import { ValueCell, type ValueCellProps } from "../figures/ValueCell";
import { FreshnessDot } from "./FreshnessDot";

export interface LiveFigureProps extends Pick<ValueCellProps, "fmt"> {
  label: ReactNode;
  value?: number | null;
  stamp?: SourceStamp | null;
}

/** One figure of a market's quote: a tile of an element of the class `tavrek-quote`. */
export function LiveFigure({ label, value, fmt, stamp }: LiveFigureProps) {
  return (
    <div>
      <span className="tavrek-label">
        <FreshnessDot stamp={stamp} />
        <span>{label}</span>
      </span>
      <ValueCell v={value} fmt={fmt} className="tavrek-num" />
    </div>
  );
}
