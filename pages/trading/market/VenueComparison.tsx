import { useState } from "react";
import type { CrossVenueMatch, KalshiQuote, VenuePairing } from "#model/engine/terminalMarkets";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatNumber } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { openInBrowser } from "#ui/kit/share/openInBrowser";
import { VenueQuoteCard } from "./VenueQuoteCard";

export interface VenueComparisonProps {
  result: CrossVenueMatch;
  kalshi: KalshiQuote;
  match: VenuePairing;
}

/** Both quotes, how far they are apart, and how sure it is that they answer one question. */
export function VenueComparison({ result, kalshi, match }: VenueComparisonProps) {
  const { polymarket, spreadCents, spreadNote, historyNote, venueNote, caveats } = result;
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
  const [isOpen, setOpen] = useState(false);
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
