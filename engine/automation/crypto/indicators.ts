/**
 * Works out MACD and RSI from a series of prices, oldest first. MACD is the gap between a fast and
 * a slow moving average, set against a smoothed version of itself; RSI is the share of upward
 * movement in the latest moves. Both are computed afresh from the given prices, and an empty
 * series gives zeros and an RSI of 50.
 */
export interface MacdReading {
  macd: number;
  signal: number;
  histogram: number;
  /** 1 crossed up with the last price, -1 crossed down. */
  cross: 1 | 0 | -1;
}

const FAST_SPAN = 12;
const SLOW_SPAN = 26;
const SIGNAL_SPAN = 9;
const RSI_SPAN = 14;

/** Prices both indicators need, one a minute, to no longer depend on their starting value. */
export const INDICATOR_MINUTES = 60;

export function readMacd(prices: readonly number[]): MacdReading {
  const fast = smooth(prices, FAST_SPAN);
  const slow = smooth(prices, SLOW_SPAN);
  const lines = fast.map((value, index) => value - (slow[index] ?? value));
  const signals = smooth(lines, SIGNAL_SPAN);
  const histogramAt = (fromEnd: number) => (lines.at(-fromEnd) ?? 0) - (signals.at(-fromEnd) ?? 0);
  // A histogram that was exactly zero counts as not yet crossed, so leaving zero in either
  // direction is a cross.
  const [before, now] = [Math.sign(histogramAt(2)), Math.sign(histogramAt(1))];
  return {
    macd: lines.at(-1) ?? 0,
    signal: signals.at(-1) ?? 0,
    histogram: histogramAt(1),
    cross: now > 0 && before <= 0 ? 1 : now < 0 && before >= 0 ? -1 : 0,
  };
}

/** 0 (only falling) to 100 (only rising). */
export function readRsi(prices: readonly number[]): number {
  // Fourteen moves take fifteen prices. Gains of 3 and losses of 1 give 100 * 3 / 4 = 75.
  const recent = prices.slice(-RSI_SPAN - 1);
  const moves = recent.slice(1).map((price, index) => price - (recent[index] ?? price));
  const gained = moves.reduce((sum, move) => sum + Math.max(0, move), 0);
  const moved = moves.reduce((sum, move) => sum + Math.abs(move), 0);
  return moved === 0 ? 50 : (100 * gained) / moved;
}

function smooth(values: readonly number[], span: number): number[] {
  const weight = 2 / (span + 1);
  // Starting from the first price instead of zero spares the average a long climb.
  let average = values[0] ?? 0;
  return values.map((value) => {
    average += weight * (value - average);
    return average;
  });
}
