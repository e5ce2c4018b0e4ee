/*
 * Draws one venue's quote as a box with title, probability, bid, ask, volume and closing date. It
 * holds no state and computes no prices; numbers go to ValueCell with the formatter that suits
 * them.
 */
import { ExternalLink } from "lucide-react";
import type { VenueQuote } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatUsdCompact, missingMark } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { formatDate } from "#ui/kit/shortFormatters";

export interface VenueQuoteCardProps {
  venue: string;
  /**
   * Null keeps the layout: each field is read with optional chaining, so the labels stay and the
   * figures count as missing.
   */
  quote: VenueQuote | null;
  subtitle?: string | null;
  isAccented?: boolean;
  /** Shows the market at the venue itself. */
  onOpen?: () => void;
}

/**
 * Passing onOpen is what makes the link button appear, and its wording is fixed to Kalshi.
 */
export function VenueQuoteCard({ venue, quote, subtitle, isAccented, onOpen }: VenueQuoteCardProps) {
  // An empty title is replaced by the missing mark too, because the fallback tests for any falsy
  // value.
  return (
    <section className="tavrek-box tavrek-venue-quote">
      <header>
        <span className={joinClasses("tavrek-label", isAccented && "tavrek-accent")}>{venue}</span>
        {onOpen && (
          <IconButton
            icon={ExternalLink}
            label="Open on Kalshi"
            title="Open on Kalshi to check this yourself"
            isSmall
            onClick={onOpen}
          />
        )}
      </header>
      <p className="is-title" title={quote?.title ?? undefined}>
        {quote?.title || missingMark}
      </p>
      {subtitle && <p className="tavrek-hint">{subtitle}</p>}
      <ValueCell v={quote?.probability} fmt={formatCents1} className="tavrek-num is-price" />
      <p className="tavrek-hint">
        bid <ValueCell v={quote?.bid} fmt={formatCents1} className="tavrek-num" /> · ask{" "}
        <ValueCell v={quote?.ask} fmt={formatCents1} className="tavrek-num" />
      </p>
      <p className="tavrek-hint">
        24h <ValueCell v={quote?.volume24hUsd} fmt={formatUsdCompact} className="tavrek-num" /> · closes{" "}
        {formatDate(quote?.closeTime)}
      </p>
    </section>
  );
}
