/*
 * Renders one market as a compact list entry: a star, then a button with title, price, secondary
 * figures and a price bar. It is stateless, so what it shows follows from `market` and `watch`
 * alone.
 */
import type { MarketListing } from "#model/engine/terminalMarkets";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatHoursToClose, formatUsdCompact } from "#ui/kit/formatters";
import { FreshnessDot } from "#ui/kit/market/FreshnessDot";
import { PriceBar } from "#ui/kit/market/PriceBar";
import { UnknownFieldsNote } from "#ui/kit/market/UnknownFieldsNote";
import type { MarketWatch } from "../useWatchlist";
import { WatchStar } from "./WatchStar";

export interface MarketRowProps {
  market: MarketListing;
  watch: MarketWatch;
  /**
   * Receives the condition id, not the listing, so the receiver must look up whatever else it
   * needs.
   */
  onOpen: (conditionId: string) => void;
}

export function MarketRow({ market, watch, onOpen }: MarketRowProps) {
  // `sources` holds a stamp per figure, so price, volume, spread and closing time can each differ
  // in age and get their own dot.
  const { title, sources, probability } = market;
  // Star and main button are siblings, since buttons can't be nested and a click on the star must
  // not open the market. The bar and the printed price use the same probability and so can't
  // disagree.
  return (
    <li className="tavrek-listing">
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
