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
/** Of the others: so few that open positions don't pile up over the days. */
const STRONG_SHARE = 0.02;
/** How often the one behind a signal knows better than the market. */
const INSIGHT = 0.08;

/** The newest signal that has appeared by this moment. */
export function lastSignalId(seed: number, at: number): number {
  const id = Math.floor(at / SIGNAL_SPAN_MS) - FIRST_SPAN;
  return momentOf(seed, id) <= at ? id : id - 1;
}

/** Null when no market suits, which is rare. */
export function drawSignal(seed: number, id: number, markets: MarketDirectory): Signal | null {
  const random = new RandomSource(hash(seed, id, 7));
  const at = momentOf(seed, id);
  const isSoon = random.chance(SOON_SHARE);
  const isStrong = isSoon || random.chance(STRONG_SHARE);
  const choices = isSoon
    ? markets.pickEvent(random, at, at + SOON_FROM_MS, at + SOON_TO_MS)
    : markets.pickEvent(random, at, at + HOUR_MS, at + (isStrong ? 12 : 1000) * HOUR_MS);
  if (choices.length === 0) return null;

  const market = random.pick(choices);
  const yesCents = markets.quote(market, "yes", at).midCents;
  const favorite: ContractSide = yesCents >= 50 ? "yes" : "no";
  const winner = markets.outcome(market, market.closesAt) ?? favorite;
  const side = random.chance(INSIGHT) ? winner : favorite;
  const priceCents = markets.quote(market, side, at).askCents;
  const source = sourceOf(id);
  const edgePts = Math.round((isStrong ? random.between(5.5, 16) : random.between(1, 4.8)) * 10) / 10;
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
