/*
 * Draws one coin's window as a card: a header with a phase chip, a body with the market's odds and
 * readings, and a footer of prices. The phase is derived from the series' flags and sets both the
 * chip and a class on the card. The body shows an error, a note that there is no contract, or the
 * probabilities, in that order of preference, while the footer stays in each case. For data that
 * is no longer current, the figures remain but the phase, the time left and the price source are
 * dropped.
 */
import { Coins } from "lucide-react";
import { memo, type ReactNode } from "react";
import type { CryptoSeries, CryptoSide } from "#model/engine/crypto";
import type { Maybe } from "#model/engine/maybe";
import { joinClasses } from "#ui/glass/joinClasses";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { StackedStat } from "../../widgets/stats";
import { formatMinutesLeft, formatMoveUsd, formatProbPercent, formatSpotUsd } from "./cryptoFormatters";
import { SeriesReadings } from "./SeriesReadings";

/**
 * The value also forms the card's class, such as is-signal, so a renamed phase has to be renamed
 * in the styles as well.
 */
type AssetPhase = "signal" | "window" | "watching" | "idle";

/**
 * Keyed by the whole union, so a new phase doesn't compile until it has a chip.
 */
const phaseChips: Record<AssetPhase, ReactNode> = {
  signal: (
    <Pill tone="win" caps>
      <span className="tavrek-dot is-win is-live crypto-signal-dot" />
      Signal
    </Pill>
  ),
  window: (
    <Pill tone="warn" caps>
      In window
    </Pill>
  ),
  watching: <Pill caps>watching</Pill>,
  idle: <span className="tavrek-label tavrek-missing">idle</span>,
};

interface CryptoAssetCardProps extends CryptoSeries {
  /** False for what the engine said last: its prices stay, what was going on then doesn't. */
  isCurrent: boolean;
}

/** One coin's window. Its props are the series' own fields, so a poll that changes none skips it. */
export const CryptoAssetCard = memo(function CryptoAssetCard({ isCurrent, ...last }: CryptoAssetCardProps) {
  // The minutes and the price source describe a moment that has passed. As null, the minutes show
  // as missing and the book reading says "(ref)" instead of "deciding".
  const series = isCurrent ? last : { ...last, minsLeft: null, priceSource: null };
  // This is false for old data, which leaves out both the class and the chip; falling back to
  // "idle" would claim something about the present.
  const phase = isCurrent && cryptoAssetPhase(series);
  return (
    <article
      aria-label={series.asset}
      className={joinClasses(
        "tavrek-card crypto-asset",
        phase && `is-${phase}`,
        series.enabled === false && "is-off",
      )}
    >
      <header>
        <span className="tavrek-box crypto-asset-icon">
          <Coins className="tavrek-icon" aria-hidden />
        </span>
        <div>
          <h3>{series.asset}</h3>
          <p className="tavrek-num" title={series.series}>
            {series.series}
          </p>
        </div>
        {phase && phaseChips[phase]}
      </header>
      <div className="crypto-asset-body">
        <MarketBlock series={series} />
      </div>
      <footer>
        <StackedStat label="Spot" value={formatSpotUsd(series.spotUsd)} />
        <StackedStat label="Open" value={formatSpotUsd(series.open15mUsd)} />
        <StackedStat label="Δ move" value={formatMoveUsd(series.deltaUsd)} />
      </footer>
    </article>
  );
});

/**
 * The first match wins, so a signal inside the window reads as a signal. The window counts even
 * without a market, which leaves "idle" for a series with none of the three.
 */
function cryptoAssetPhase({ signal, inWindow, hasMarket }: CryptoSeries): AssetPhase {
  if (signal) return "signal";
  if (inWindow) return "window";
  return hasMarket ? "watching" : "idle";
}

/**
 * The error is tested before the market, so a series that has both shows just the error, without
 * odds or readings.
 */
function MarketBlock({ series }: { series: CryptoSeries }) {
  if (series.error) return <NoticeBox tone="bad">{series.error}</NoticeBox>;
  if (!series.hasMarket) return <p className="crypto-asset-empty">No open contract right now.</p>;
  return (
    <>
      <div className="crypto-probs">
        <ProbTile side="up" probability={series.upProb} isFavorite={series.favorite === "up"} />
        <ProbTile side="down" probability={series.downProb} isFavorite={series.favorite === "down"} />
      </div>
      <p className="crypto-asset-closing">
        <span>
          closes in <span className="tavrek-num tavrek-ink">{formatMinutesLeft(series.minsLeft)}</span>
        </span>
        <span>
          entry <span className="tavrek-num tavrek-ink">{formatProbPercent(series.entryCost)}</span>
        </span>
      </p>
      <SeriesReadings series={series} />
    </>
  );
}

interface ProbTileProps {
  side: CryptoSide;
  probability: Maybe<number>;
  isFavorite: boolean;
}

/**
 * The side's class is added for the favorite alone, so styles can color the leading side and leave
 * the other neutral. If the series names no favorite, neither tile is marked.
 */
function ProbTile({ side, probability, isFavorite }: ProbTileProps) {
  return (
    <div className={joinClasses("crypto-prob", isFavorite && `is-favorite is-${side}`)}>
      <span>
        {side.toUpperCase()}
        {isFavorite && " ★"}
      </span>
      <b className="tavrek-num">{formatProbPercent(probability)}</b>
    </div>
  );
}
