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

/** A tile whose figure may be missing. */
export function FigureTile({ value, fmt, ...tile }: FigureTileProps) {
  return <StatTile {...tile} value={isMissing(value) ? <ValueCell /> : fmt(value)} />;
}
