/*
 * Draws one side of an order book as a column of buttons, one for each price level. A click hands
 * that level's price in cents to the caller, which also decides the order of the levels and the
 * scale of the bars.
 */
import { type CSSProperties, useRef } from "react";
import type { BookLevel } from "#model/engine/terminalMarkets";
import { useOneTabStop } from "#ui/glass/useOneTabStop";
import { formatCents1, formatContracts, formatUsdCompact } from "#ui/kit/formatters";
import "./marketPanels.css";

export interface BookLevelsProps {
  kind: "asks" | "bids";
  /** From top to bottom. */
  levels: readonly BookLevel[];
  /** The depth that fills a row's width. */
  scale: number;
  onPick: (cents: number) => void;
}

/**
 * The record's keys match the values of kind, so a lookup by it can't fail.
 */
const sides = {
  asks: { heading: "Asks (what you would pay)", tone: "tavrek-loss" },
  bids: { heading: "Bids (what you would receive)", tone: "tavrek-win" },
} as const;

/** One side of a book; the bar behind a level shows how much trades up to its price. */
export function BookLevels({ kind, levels, scale, onPick }: BookLevelsProps) {
  const { heading, tone } = sides[kind];
  const list = useRef<HTMLDivElement>(null);
  // Works on the container through its ref, so the level buttons must stay inside that element.
  useOneTabStop(list);
  // The bar's width comes from the cumulative depth: 250 on a scale of 1000 gives 25%. A level
  // without one gets 0%, and one beyond the scale stops at 100%.
  return (
    <div ref={list} className={`is-${kind}`}>
      <span className={`tavrek-label ${tone}`}>{heading}</span>
      {levels.length === 0 && <p className="tavrek-no-levels">no {kind}</p>}
      {levels.map(({ priceCents, size, notionalUsd, cumulative }) => (
        <button
          key={priceCents}
          type="button"
          className="tavrek-level"
          title={`Take ${formatCents1(priceCents)} as your price`}
          style={{ "--depth": `${Math.min(100, ((cumulative ?? 0) / scale) * 100)}%` } as CSSProperties}
          onClick={() => onPick(priceCents)}
        >
          <span>{formatCents1(priceCents)}</span>
          <span>{formatContracts(size)}</span>
          <span>{formatUsdCompact(notionalUsd)}</span>
        </button>
      ))}
    </div>
  );
}
