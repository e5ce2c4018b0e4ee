import type { ReactNode } from "react";
import { StatTile, type StatTileAccent } from "#ui/kit/figures/StatTile";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { isMissing } from "#ui/kit/formatters";

export interface FigureTileProps {
  label: string;
  value: number | null | undefined;
  fmt: (value: number) => string;
  accent?: StatTileAccent;
  hint?: ReactNode;
}

/** From this length on a value needs a smaller font in a small window, to stay inside one of five tiles. */
const WIDE_VALUE_LENGTH = 10;

/** A tile whose figure may be missing. */
export function FigureTile({ value, fmt, ...tile }: FigureTileProps) {
  if (isMissing(value)) return <StatTile {...tile} value={<ValueCell />} />;
  const text = fmt(value);
  return (
    <StatTile
      {...tile}
      value={text}
      className={text.length >= WIDE_VALUE_LENGTH ? "tavrek-wide-figure" : undefined}
    />
  );
}
