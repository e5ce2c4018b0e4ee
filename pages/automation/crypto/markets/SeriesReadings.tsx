/*
 * Renders a market's measurements as a definition list. Each row component receives the whole
 * series, takes the few fields it needs and decides for itself whether to render, so a gap in one
 * measurement leaves the other rows alone. They share one component for the markup, and a small
 * helper turns a good and a bad test into a tone.
 */
import type { ReactNode } from "react";
import type { CryptoSeries } from "#model/engine/crypto";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatCentsExact, isMissing, missingMark } from "#ui/kit/formatters";
import { formatProbPercent, toHundredths } from "./cryptoFormatters";

interface ReadingProps {
  label: ReactNode;
  /** The color of the value. */
  tone?: "win" | "loss" | null;
  /** Tints the whole row. */
  highlight?: "win" | "accent" | null;
  children: ReactNode;
}

/**
 * Two units meet here: the edge and the gap are in cents, the imbalance and the peer limits are
 * fractions.
 */
const STRONG_EDGE_CENTS = 2;
const CLEAR_IMBALANCE = 0.15;
/**
 * Both peer limits are inclusive, and what lies between them gets no tone: 0.6 is a win, 0.45 is
 * neutral, 0.3 is a loss.
 */
const PEERS_AGREE = 0.6;
const PEERS_DISAGREE = 0.3;
const WIDE_GAP_CENTS = 5;

/** What the engine measures of a market; each row shows only when its figure is known. */
export function SeriesReadings({ series }: { series: CryptoSeries }) {
  return (
    <dl className="crypto-readings">
      <PairCost {...series} />
      <Model {...series} />
      <OrderFlow {...series} />
      <Peers {...series} />
      <Indicators {...series} />
      <BookGap {...series} />
    </dl>
  );
}

function Reading({ label, tone, highlight, children }: ReadingProps) {
  return (
    <div className={joinClasses("crypto-reading", highlight && `is-${highlight}`)}>
      <dt>{label}</dt>
      <dd className={joinClasses("tavrek-num", tone && `tavrek-${tone}`)}>{children}</dd>
    </div>
  );
}

/**
 * The edge comes with the series and isn't worked out from the asks, so the row can show without
 * them, with one missing mark in place of both. Asks of 0.5 and 0.47 with an edge of 3 and the
 * signal set read "50¢ + 47¢ ARB +3¢".
 */
function PairCost({ arbEdgeCents, arbSignal, upAsk, downAsk }: CryptoSeries) {
  if (isMissing(arbEdgeCents)) return null;
  const tone = arbSignal ? "win" : null;
  return (
    <Reading label="Up+Down asks" tone={tone} highlight={tone}>
      {isMissing(upAsk) || isMissing(downAsk)
        ? missingMark
        : `${toHundredths(upAsk)}¢ + ${toHundredths(downAsk)}¢`}
      {arbSignal && <b> ARB +{formatCentsExact(arbEdgeCents)}</b>}
    </Reading>
  );
}

/**
 * The probability alone is enough for the row, and exactly 0.5 points up. The plus is written by
 * hand because toFixed adds only a minus.
 */
function Model({ modelProb, edgeNetCents, spotLive }: CryptoSeries) {
  if (isMissing(modelProb)) return null;
  // Tested for being missing, not for being truthy, so that an edge of 0 still shows as +0.0¢.
  const hasEdge = !isMissing(edgeNetCents);
  return (
    <Reading label="Model" highlight={hasEdge && edgeNetCents >= STRONG_EDGE_CENTS ? "accent" : null}>
      {formatProbPercent(modelProb)}
      {modelProb >= 0.5 ? "↑" : "↓"}
      {hasEdge && (
        <span className={edgeNetCents >= 0 ? "tavrek-win" : "tavrek-loss"}>
          {` ${edgeNetCents >= 0 ? "+" : ""}${edgeNetCents.toFixed(1)}¢`}
        </span>
      )}
      {!spotLive && <span className="tavrek-muted"> rest spot</span>}
    </Reading>
  );
}

function OrderFlow({ bookImbalance }: CryptoSeries) {
  if (isMissing(bookImbalance)) return null;
  // Both limits are exclusive: 0.15 stays neutral, while -0.16 is a sell.
  const isBuying = bookImbalance > CLEAR_IMBALANCE;
  const isSelling = bookImbalance < -CLEAR_IMBALANCE;
  return (
    <Reading label="Order-flow (Up book)" tone={toneOf(isBuying, isSelling)}>
      {bookImbalance > 0 && "+"}
      {bookImbalance.toFixed(2)}
      {isBuying && " buy"}
      {isSelling && " sell"}
    </Reading>
  );
}

function Peers({ peersAgree, favorite }: CryptoSeries) {
  if (isMissing(peersAgree)) return null;
  return (
    <Reading
      label={`Peers agree (${favorite ?? missingMark})`}
      tone={toneOf(peersAgree >= PEERS_AGREE, peersAgree <= PEERS_DISAGREE)}
    >
      {formatProbPercent(peersAgree)}
    </Reading>
  );
}

/**
 * The row hangs on the histogram: without it, a known cross or RSI isn't shown either.
 */
function Indicators({ macdHist, macdCross, rsi }: CryptoSeries) {
  if (isMissing(macdHist)) return null;
  // This would call 0 a bear, so the markup tests for 0 first and says "flat".
  const trend = macdHist > 0 ? "bull" : "bear";
  return (
    <Reading label="MACD (underlying)" tone={toneOf(macdHist > 0, macdHist < 0)}>
      {macdHist === 0 ? "flat" : trend}
      {macdCross === 1 && " ↑"}
      {macdCross === -1 && " ↓"}
      {!isMissing(rsi) && <span className="tavrek-soft"> · RSI {Math.round(rsi)}</span>}
    </Reading>
  );
}

/** The live book against the market list, which lags. */
function BookGap({ wsAsk, favoritePrice, priceSource }: CryptoSeries) {
  if (isMissing(wsAsk) || isMissing(favoritePrice)) return null;
  // The list price is a fraction but the live ask is already in cents, so only the former is
  // converted: 0.915 becomes 92.
  const referenceCents = toHundredths(favoritePrice);
  // An ask of 97 against 92 gives 5, which reaches the limit and reads as a loss; 88 gives -4 and
  // stays neutral. Only the size counts, and no gap is ever toned as a win.
  const gapCents = wsAsk - referenceCents;
  return (
    <Reading
      label={<>Real book {priceSource === "ws" ? <span className="tavrek-win">● deciding</span> : "(ref)"}</>}
      tone={toneOf(false, Math.abs(gapCents) >= WIDE_GAP_CENTS)}
    >
      {formatCentsExact(wsAsk)} vs {referenceCents}¢ Gamma ({gapCents >= 0 && "+"}
      {formatCentsExact(gapCents)})
    </Reading>
  );
}

function toneOf(isGood: boolean, isBad: boolean): ReadingProps["tone"] {
  if (isGood) return "win";
  return isBad ? "loss" : null;
}
