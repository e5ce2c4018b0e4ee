/*
 * Shows markets as a list whose rows don't jump while the user points at them. The newest rows go
 * through useStableOrder, which gives back the rows to draw, tells which of them are gone, and
 * supplies the pointer handlers for the list. MarketRow draws each one and reports clicks through
 * the shared listing actions.
 */
import { useRef } from "react";
import type { MarketListing } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { useRovingTabIndex } from "#ui/glass/useRovingTabIndex";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatHoursToClose, formatUsdCompact } from "#ui/kit/formatters";
import { FreshnessDot } from "#ui/kit/market/FreshnessDot";
import { PriceBar } from "#ui/kit/market/PriceBar";
import { UnknownFieldsNote } from "#ui/kit/market/UnknownFieldsNote";
import { useAiming } from "#ui/kit/useAiming";
import { useStableOrder } from "#ui/kit/useStableOrder";
import type { MarketWatch } from "../useWatchlist";
import { WatchStar } from "./WatchStar";

export interface ListingActions {
  watch: MarketWatch;
  onOpen: (conditionId: string) => void;
}

interface MarketRowProps extends ListingActions {
  market: MarketListing;
  /** It left the list, and stays only while the pointer is over it. */
  isGone?: boolean;
}

interface MarketListProps extends ListingActions {
  rows: readonly MarketListing[];
}

/** Holds its order while the pointer is over it or on its way; give it another `key` for the answer to another query. */
export function MarketList({ rows: newest, ...actions }: MarketListProps) {
  // The roving tab index works on the rendered list through this ref, with "li" as its items.
  const list = useRef<HTMLUListElement>(null);
  useRovingTabIndex(list, "li");
  // Rows are told apart by condition id, so a market with new figures is still the same row. With
  // "a", "b" on show and "c", "b", "a" arriving under the pointer, the order becomes "a", "b",
  // "c".
  const { rows, isGone, pointerProps } = useStableOrder(
    newest,
    ({ conditionId }) => conditionId,
    "",
    useAiming(),
  );
  // The handlers have to sit on the list itself, since they tell the hook when the pointer is
  // there. Draw `rows` and not `newest`, or the held order is lost.
  return (
    <ul ref={list} className="tavrek-listings" {...pointerProps}>
      {rows.map((market) => (
        <MarketRow key={market.conditionId} market={market} isGone={isGone(market)} {...actions} />
      ))}
    </ul>
  );
}

function MarketRow({ market, isGone, watch, onOpen }: MarketRowProps) {
  const { title, sources, probability } = market;
  // The star stands beside the main button, not in it, because HTML allows no button inside
  // another. A gone row is only styled differently and can still be opened.
  return (
    <li className={joinClasses("tavrek-listing", isGone && "tavrek-gone")}>
      <WatchStar market={market} watch={watch} />
      <button type="button" onClick={() => onOpen(market.conditionId)}>
        <span className="is-title" title={title}>
          {title}
        </span>
        <span className="tavrek-num is-price">
          <FreshnessDot stamp={sources.probability} />
          <ValueCell v={probability} fmt={formatCents1} />
        </span>
        <span className="tavrek-hint">
          <span>
            <FreshnessDot stamp={sources.volume24h} />
            24h <ValueCell v={market.volume24hUsd} fmt={formatUsdCompact} className="tavrek-num" />
          </span>
          <span>
            <FreshnessDot stamp={sources.spread} />
            spread <ValueCell v={market.spread} fmt={formatCents1} className="tavrek-num" />
          </span>
          <span>
            <FreshnessDot stamp={sources.closeTime} />
            <ValueCell v={market.hoursToClose} fmt={formatHoursToClose} className="tavrek-num" />
          </span>
          <UnknownFieldsNote unknowns={market.unknowns} compact />
        </span>
        <PriceBar v={probability} />
      </button>
    </li>
  );
}
