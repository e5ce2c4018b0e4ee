/*
 * Reduces a signal or an open position to the few facts that the personas vote on and talk about.
 * `sigFeatures` and `posFeatures` smooth out the differences between the two records, and
 * `features` cleans the values. A fact that is missing or unusable becomes null, which the voting
 * rules and the lines test for. The remaining functions turn a finished hand into text or compare
 * it with the position cap.
 */
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import type { ViewSnapshot } from "../../kit/liveView";
import { finiteOrNull } from "../../kit/session/sessionFigures";
import { shortMarketLabel } from "../../kit/shortMarketLabel";
import { validCents } from "../../kit/validCents";

/** What a persona sees of a hand. */
export interface HandFeatures {
  /** The market's short label. */
  subj: string;
  title: string;
  dir: "YES" | "NO";
  /** In whole cents. */
  price: number | null;
  /** In probability points. */
  edge: number | null;
  /** The confidence, in percent. */
  conf: number | null;
  whale: boolean;
  whaleUsd: number | null;
  /** The market's category. */
  cat: string | null;
  /** The account's open positions. */
  open: number | null;
  /** How many positions may be open. */
  cap: number | null;
}

type FeatureSource = Pick<SignalRecord, "ticker" | "title" | "category" | "direction"> &
  Partial<Pick<SignalRecord, "edgePts" | "confidence" | "priceCents">> & {
    isWhale: boolean;
    whaleUsd?: Maybe<number>;
  };

type AccountState = Pick<ViewSnapshot, "account" | "config">;

/**
 * Inclusive: 17 of 20 is near the cap, 16 of 20 is not.
 */
const NEAR_CAP_SHARE = 0.85;

export function sigFeatures(signal: SignalRecord, state: AccountState | null): HandFeatures {
  const isWhale = signal.source === "whale";
  // The dollar value is kept only for a whale, so no other signal can lead to a line about a
  // whale's size.
  return features({ ...signal, isWhale, whaleUsd: isWhale ? signal.dollarValue : null }, state);
}

export function posFeatures(position: BotPosition, state: AccountState | null): HandFeatures {
  // What was really paid goes first; the limit price serves only while there is no average fill.
  const priceCents = position.avgFillPriceCents ?? position.limitPriceCents;
  return features({ ...position, priceCents, isWhale: position.signalSource === "whale" }, state);
}

export function featurePriceText({ price }: HandFeatures): string | null {
  return price === null ? null : `${price}¢`;
}

/** "YES @ 62¢", or the side alone without a price. */
export function sideAtPrice(hand: HandFeatures): string {
  return hand.price === null ? hand.dir : `${hand.dir} @ ${featurePriceText(hand)}`;
}

export function nearPositionCap({ open, cap }: HandFeatures): boolean {
  // An unknown count or a missing cap is never near. The test for a positive cap also keeps the
  // division from running on zero.
  return open !== null && cap !== null && cap > 0 && open / cap >= NEAR_CAP_SHARE;
}

function features(source: FeatureSource, state: AccountState | null): HandFeatures {
  const subj = shortMarketLabel(source.ticker, source.title);
  const price = validCents(source.priceCents);
  // Zero means no cap, as does a missing state or config, and is handed on as null.
  const cap = state?.config?.maxOpenPositions ?? 0;
  // Empty values are folded into null too: a whale's amount of 0 and an empty category would
  // otherwise be quoted. An empty title gives way to the short label. Any direction other than
  // exactly "yes" counts as NO.
  return {
    subj,
    title: source.title || subj,
    dir: source.direction === "yes" ? "YES" : "NO",
    price: price === null ? null : Math.round(price),
    edge: finiteOrNull(source.edgePts),
    conf: finiteOrNull(source.confidence),
    whale: source.isWhale,
    whaleUsd: finiteOrNull(source.whaleUsd) || null,
    cat: source.category || null,
    open: finiteOrNull(state?.account?.openCount),
    cap: cap > 0 ? cap : null,
  };
}
