/*
 * Decides which signals the page lists and what became of each one. The positions are first
 * reduced to two sets by findHeldMarkets, and signalStatus then looks a signal up in them.
 */
import { isOpenPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, SignalRecord, SignalSource } from "#model/engine/ledger";

export type SignalStatus = "won" | "lost" | "traded" | "in position" | "open";

export interface SignalFilter {
  source: SignalSource | "all";
  /**
   * Inclusive, on the same scale as a signal's confidence.
   */
  minConfidence: number;
}

export interface HeldMarkets {
  events: Set<string>;
  markets: Set<string>;
}

/** A signal without a confidence passes only a floor of 0. */
export function filterSignals(signals: readonly SignalRecord[], { source, minConfidence }: SignalFilter) {
  return signals.filter(
    (signal) => (source === "all" || signal.source === source) && (signal.confidence ?? 0) >= minConfidence,
  );
}

/** Orders that have not filled yet count as held. */
export function findHeldMarkets(positions: readonly BotPosition[]): HeldMarkets {
  // Empty event tickers are left out below, so positions without an event cannot match signals
  // that lack one too.
  const held = positions.filter(isOpenPosition);
  return {
    events: new Set(held.flatMap(({ eventTicker }) => eventTicker || [])),
    markets: new Set(held.map(marketKey)),
  };
}

/**
 * The order matters: a result outranks a trade, and a trade outranks a held position. Otherwise a
 * signal the bot traded itself would read as in position.
 */
export function signalStatus(signal: SignalRecord, held: HeldMarkets): SignalStatus {
  if (signal.resolved) return signal.outcomeCorrect === 1 ? "won" : "lost";
  if (signal.traded) return "traded";
  const isHeld = held.events.has(signal.eventTicker ?? "") || held.markets.has(marketKey(signal));
  return isHeld ? "in position" : "open";
}

/**
 * The direction is part of the key, so holding yes does not by itself block no in the same market;
 * a shared event still does.
 */
function marketKey({ ticker, direction }: BotPosition | SignalRecord): string {
  return `${ticker}|${direction}`;
}
