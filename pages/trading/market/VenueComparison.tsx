/*
 * Sets a Polymarket quote beside the Kalshi quote matched to it, followed by the price difference,
 * the confidence of the match and the notes that qualify both. Figures and texts arrive finished
 * in the props; the code here chooses labels, tones and what to leave out. VenueQuoteCard draws
 * either quote, and MatchReasons keeps the grounds for the pairing folded away until asked for.
 */
import { ExternalLink } from "lucide-react";
import { useState } from "react";
import type { CrossVenueMatch, KalshiQuote, VenuePairing, VenueQuote } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatNumber, formatUsdCompact, missingMark } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { openInBrowser } from "#ui/kit/share/openInBrowser";
import { formatDate } from "#ui/kit/shortFormatters";

export interface VenueComparisonProps {
  /**
   * The quote and the pairing are also passed separately as non-null values, so the component
   * needs no case for a search without a match.
   */
  result: CrossVenueMatch;
  kalshi: KalshiQuote;
  match: VenuePairing;
}

/** Both quotes, how far they are apart, and how sure it is that they answer one question. */
export function VenueComparison({ result, kalshi, match }: VenueComparisonProps) {
  // A positive spread gets an explicit plus sign, a negative one brings its own minus: 3.2 reads
  // "+3.2¢" and -1.5 reads "-1.5¢". A missing spread leaves the cell to its tooltip, which says
  // the pairing is too uncertain.
  const { polymarket, spreadCents, spreadNote, historyNote, venueNote, caveats } = result;
  // The Kalshi prices are shown as they arrive. This flag only changes wording, telling the reader
  // that the numbers were already turned round, so subtracting from 100 here would invert them
  // twice.
  const isInverted = kalshi.side === "no";
  return (
    <>
      <div className="tavrek-halves">
        <VenueQuoteCard venue="Polymarket" quote={polymarket} />
        <VenueQuoteCard
          venue={isInverted ? "Kalshi · NO side, inverted" : "Kalshi"}
          quote={kalshi}
          subtitle={kalshi.subtitle}
          isAccented
          onOpen={() => openInBrowser(kalshi.url)}
        />
      </div>
      <div className="tavrek-verdict">
        <ValueCell
          v={spreadCents}
          fmt={(cents) => `${cents > 0 ? "+" : ""}${cents.toFixed(1)}¢`}
          className="tavrek-num"
          title="No spread is shown for a pairing this uncertain."
        />
        <div>
          <span className="tavrek-label">Difference</span>
          <p className="tavrek-hint">{spreadNote}</p>
        </div>
        <Pill tone={match.confidence === "strong" ? "win" : "warn"}>{match.confidence} match</Pill>
      </div>
      <MatchReasons match={match} isInverted={isInverted} />
      <NoticeBox>{historyNote}</NoticeBox>
      <NoticeBox tone="warn">{venueNote}</NoticeBox>
      {caveats.length > 0 && (
        <ul className="tavrek-hint">
          {caveats.map((text) => (
            <li key={text}>• {text}</li>
          ))}
        </ul>
      )}
    </>
  );
}

function MatchReasons({ match, isInverted }: { match: VenuePairing; isInverted: boolean }) {
  // The open state belongs to this component, so it lasts through new results while the comparison
  // stays mounted.
  const [isOpen, setOpen] = useState(false);
  // Reasons for and against are keyed by their text, so within each list the texts must differ.
  // The paragraph on inversion comes first because it explains how to read the prices above.
  return (
    <>
      <button type="button" className="tavrek-link" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        {isOpen ? "Hide" : "Why do we think these are the same question?"}
      </button>
      {isOpen && (
        <div className="tavrek-box tavrek-reasons">
          <p>
            Match score {formatNumber(match.score, 2)} — this is our inference, not something either venue
            states.
          </p>
          {isInverted && (
            <p className="tavrek-warn">
              Compared Polymarket YES with Kalshi NO: the Kalshi price, bid, ask and history above are 100
              minus its YES quote, so the two numbers answer the same question.
            </p>
          )}
          {match.for.map((text) => (
            <p key={text} className="tavrek-win">
              + {text}
            </p>
          ))}
          {match.against.map((text) => (
            <p key={text} className="tavrek-warn">
              − {text}
            </p>
          ))}
        </div>
      )}
    </>
  );
}

interface VenueQuoteCardProps {
  venue: string;
  quote: VenueQuote | null;
  /**
   * Only the Kalshi card is given a subtitle, an accent and a link.
   */
  subtitle?: string | null;
  isAccented?: boolean;
  /** Shows the market at the venue itself. */
  onOpen?: () => void;
}

/**
 * The button's label names Kalshi whatever the venue is, so onOpen should be passed for that venue
 * only; without it no button is drawn.
 */
function VenueQuoteCard({ venue, quote, subtitle, isAccented, onOpen }: VenueQuoteCardProps) {
  // A null quote still draws the whole card: the title becomes the missing mark, and the cells and
  // the date formatter receive undefined.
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
