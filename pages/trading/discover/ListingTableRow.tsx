/*
 * Renders one market as a table row, from its position and star to the hours until it closes.
 * Figures go through ValueCell with a formatter for their unit, mostly by way of FigureCell. The
 * row holds no state; star and title act through `watch` and `onOpen`.
 */
import { signToneClass } from "#ui/kit/figures/figureTones";
import { ValueCell, type ValueCellProps } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatHoursToClose, formatUsdCompact } from "#ui/kit/formatters";
import { FreshnessDot } from "#ui/kit/market/FreshnessDot";
import { UnknownFieldsNote } from "#ui/kit/market/UnknownFieldsNote";
import { formatSignedCents } from "#ui/kit/shortFormatters";
import type { MarketRowProps } from "./MarketRow";
import { WatchStar } from "./WatchStar";

/**
 * The position comes from the caller, because a row can't know its place in the sorted list.
 */
export interface ListingTableRowProps extends MarketRowProps {
  /** From 1. */
  position: number;
}

export function ListingTableRow({ position, market, watch, onOpen }: ListingTableRowProps) {
  const { conditionId, title, category, unknowns, priceChange1h, priceChange24h } = market;
  // Cells are matched to headings by place alone, so adding or moving one means doing the same in
  // the table's heading row. Probability is written out instead of using FigureCell because its
  // freshness dot shares the cell.
  return (
    <tr>
      <td className="is-num tavrek-muted">{position}</td>
      <td className="is-star">
        <WatchStar market={market} watch={watch} />
      </td>
      <td className="is-grow">
        <button type="button" title={title} onClick={() => onOpen(conditionId)}>
          {title}
        </button>
        <p className="tavrek-hint">
          {category}
          <UnknownFieldsNote unknowns={unknowns} compact />
        </p>
      </td>
      <td className="is-num">
        <FreshnessDot stamp={market.sources.probability} />
        <ValueCell v={market.probability} fmt={formatCents1} />
      </td>
      <FigureCell v={priceChange1h} fmt={formatSignedCents} className={signToneClass(priceChange1h)} />
      <FigureCell v={priceChange24h} fmt={formatSignedCents} className={signToneClass(priceChange24h)} />
      <FigureCell v={market.volume24hUsd} fmt={formatUsdCompact} />
      <FigureCell v={market.volumeTotalUsd} fmt={formatUsdCompact} />
      <FigureCell v={market.liquidityUsd} fmt={formatUsdCompact} />
      <FigureCell v={market.spread} fmt={formatCents1} />
      <FigureCell v={market.hoursToClose} fmt={formatHoursToClose} />
    </tr>
  );
}

/**
 * Passes its props on whole, so a class given here lands on the value and not on the cell.
 */
function FigureCell(figure: ValueCellProps) {
  return (
    <td className="is-num">
      <ValueCell {...figure} />
    </td>
  );
}
