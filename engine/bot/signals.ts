import type { SignalRecord, SignalSource } from "#model/engine/ledger";
import type { Complete } from "#model/engine/maybe";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import type { MarketDirectory } from "../markets/marketDirectory";
import { hash, RandomSource } from "../world/randomSource";
import { HOUR_MS } from "../world/time";

/** A signal before anybody has acted on it. Signals follow from their number, so none has to be stored. */
export interface Signal {
  id: number;
  at: number;
  source: SignalSource;
  market: Market;
  side: ContractSide;
  priceCents: number;
  confidence: number;
  edgePts: number;
  dollarValue: number | null;
}

/** One signal falls into each span, at an uneven moment: 10 to 20 seconds lie between two. */
const SIGNAL_SPAN_MS = 15_000;
const UNEVENNESS_MS = 5_000;
const FIRST_SPAN = Math.floor(Date.UTC(2025, 0, 1) / SIGNAL_SPAN_MS);

/** Whales and momentum take turns in this order, so that either can be counted without drawing every signal. */
const sourceRound = "wmwwmwmmwwm";

/** Many signals are about markets that are decided within minutes, so that something always happens. */
const SOON_SHARE = 0.62;
const SOON_FROM_MS = 55_000;
const SOON_TO_MS = 125_000;
/** The closest race of this many is taken, often on its underdog: only a win near even odds is a payday. */
const COMPARED_EVENTS = 3;
const CLOSE_RACE_CENTS = 12;
const UNDERDOG_SHARE = 0.7;
/** Of the others: so few that open positions don't pile up over the days. */
const STRONG_SHARE = 0.02;
const EDGE_PTS = { weak: [1, 4.8], strong: [5.5, 16] } as const;

/** The newest signal that has appeared by this moment. */
export function lastSignalId(seed: number, at: number): number {
  const id = Math.floor(at / SIGNAL_SPAN_MS) - FIRST_SPAN;
  return momentOf(seed, id) <= at ? id : id - 1;
}

/**
 * Null when no market suits, which is rare. The outcome has no say in it: a signal knows no more than the market, so
 * following all of them costs spread and fees. Each `attempt` finds another one for the same id.
 */
export function drawSignal(seed: number, id: number, markets: MarketDirectory, attempt = 0): Signal | null {
  const random = new RandomSource(hash(seed, id, 7 + attempt));
  const at = momentOf(seed, id);
  const isSoon = random.chance(SOON_SHARE);
  const isStrong = isSoon || random.chance(STRONG_SHARE);
  const [fromMs, toMs] = isSoon ? [SOON_FROM_MS, SOON_TO_MS] : [HOUR_MS, (isStrong ? 12 : 1000) * HOUR_MS];
  const yesCentsOf = (market: Market) => markets.quote(market, "yes", at).midCents;
  const leadCentsOf = (market: Market) => Math.abs(yesCentsOf(market) - 50);
  const [market] = Array.from({ length: isSoon ? COMPARED_EVENTS : 1 }, () =>
    markets.pickEvent(random, at, at + fromMs, at + toMs),
  )
    .flatMap((event) => (event.length > 0 ? [random.pick(event)] : []))
    .sort((a, b) => leadCentsOf(a) - leadCentsOf(b));
  if (!market) return null;

  const backsUnderdog = isSoon && leadCentsOf(market) <= CLOSE_RACE_CENTS && random.chance(UNDERDOG_SHARE);
  const side: ContractSide = yesCentsOf(market) >= 50 !== backsUnderdog ? "yes" : "no";
  const priceCents = markets.quote(market, side, at).askCents;
  const source = sourceOf(id);
  const [leastEdge, mostEdge] = EDGE_PTS[isStrong ? "strong" : "weak"];
  const edgePts = Math.round(random.between(leastEdge, mostEdge) * 10) / 10;
  return {
    id,
    at,
    source,
    market,
    side,
    priceCents,
    confidence: Math.min(99, Math.round((priceCents + edgePts) * 10) / 10),
    edgePts,
    dollarValue:
      source === "whale" || random.chance(0.4) ? Math.round(2500 * 10 ** random.between(0, 1.2)) : null,
  };
}

export function describeSignal(
  signal: Signal,
  outcome: ContractSide | null,
  traded: boolean,
): Complete<SignalRecord> {
  const { id, at, source, market, side, priceCents, confidence, edgePts, dollarValue } = signal;
  return {
    id,
    source,
    createdAt: new Date(at).toISOString(),
    ticker: market.ticker,
    eventTicker: market.eventSlug,
    title: market.title,
    category: market.category,
    direction: side,
    priceCents,
    confidence,
    edgePts,
    dollarValue,
    traded,
    resolved: outcome !== null,
    outcomeCorrect: outcome === null ? null : outcome === side ? 1 : 0,
  };
}

/** How many of the signals after `from`, up to `to`, came from this source. */
export function countSignals(source: SignalSource, from: number, to: number): number {
  const whales = countWhales(to) - countWhales(from);
  return source === "whale" ? whales : to - from - whales;
}

function countWhales(to: number): number {
  const perRound = sourceRound.length;
  const whalesIn = (round: string) => round.replaceAll("m", "").length;
  return (
    Math.floor(to / perRound) * whalesIn(sourceRound) + whalesIn(sourceRound.slice(0, (to % perRound) + 1))
  );
}

function sourceOf(id: number): SignalSource {
  return sourceRound[id % sourceRound.length] === "w" ? "whale" : "momentum";
}

function momentOf(seed: number, id: number): number {
  return (FIRST_SPAN + id) * SIGNAL_SPAN_MS + (hash(seed, id, 3) % UNEVENNESS_MS);
}
