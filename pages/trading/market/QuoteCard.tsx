/*
 * Shows the figures of one market for the chosen contract side, with a legend of their sources and
 * a note on unknown fields below. Outcome name, bid and ask go through quoteSide, because they
 * depend on the side. Spread, volume, liquidity and time to close are read straight from the
 * market, so they stay the same when the side changes.
 */
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import { Card } from "#ui/kit/Card";
import { formatCents1, formatHoursToClose, formatUsdCompact } from "#ui/kit/formatters";
import { LiveFigure } from "#ui/kit/market/LiveFigure";
import { SourcesLegend } from "#ui/kit/market/SourcesLegend";
import { UnknownFieldsNote } from "#ui/kit/market/UnknownFieldsNote";
import { quoteSide } from "./quoteSide";

export interface QuoteCardProps {
  market: MarketDetail;
  side: ContractSide;
}

/** A market's figures, each with its source. */
export function QuoteCard({ market, side }: QuoteCardProps) {
  const { sources, unknowns, spread, volume24hUsd, liquidityUsd, hoursToClose } = market;
  // For NO the stamps swap along with the prices: a NO bid is derived from the YES ask, so it has
  // to carry the source and age of that ask.
  const { outcome, bid, ask, bidStamp, askStamp } = quoteSide(market, side);
  return (
    <Card>
      <div className="tavrek-quote">
        <LiveFigure label={`Bid · ${outcome}`} value={bid} fmt={formatCents1} stamp={bidStamp} />
        <LiveFigure label={`Ask · ${outcome}`} value={ask} fmt={formatCents1} stamp={askStamp} />
        <LiveFigure label="Spread" value={spread} fmt={formatCents1} stamp={sources.spread} />
        <LiveFigure
          label="24h volume"
          value={volume24hUsd}
          fmt={formatUsdCompact}
          stamp={sources.volume24h}
        />
        <LiveFigure label="Liquidity" value={liquidityUsd} fmt={formatUsdCompact} stamp={sources.liquidity} />
        <LiveFigure
          label="Closes in"
          value={hoursToClose}
          fmt={formatHoursToClose}
          stamp={sources.closeTime}
        />
      </div>
      <footer className="tavrek-card-foot tavrek-provenance">
        <SourcesLegend sources={sources} />
        <UnknownFieldsNote unknowns={unknowns} />
      </footer>
    </Card>
  );
}
