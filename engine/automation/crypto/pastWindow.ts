import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import { chanceAtOrAbove, type PracticeCoin } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";
import type { MarketDirectory } from "../../markets/marketDirectory";
import { cryptoIntervals } from "../../markets/questions/crypto";
import { hash } from "../../world/randomSource";
import { lastMidnight, MINUTE_MS } from "../../world/time";

export function windowLengthMs(interval: CryptoInterval): number {
  return cryptoIntervals[interval].minutes * MINUTE_MS;
}

/**
 * A window of the past, as liquid as the first of its day. It has no title: drawing one would take most of the time
 * when thousands are replayed.
 */
export function readPastWindow(
  markets: MarketDirectory,
  coin: PracticeCoin,
  interval: CryptoInterval,
  opensAt: number,
): Market {
  const midnight = lastMidnight(opensAt);
  const first = markets.cryptoWindow(coin, interval, midnight);
  const closesAt = opensAt + windowLengthMs(interval);
  const openUsd = markets.coinPriceUsd(coin, opensAt);
  return {
    ...first,
    ticker: `${first.ticker}-${(opensAt - midnight) / windowLengthMs(interval)}`,
    opensAt,
    closesAt,
    seed: hash(first.seed, opensAt),
    chanceAt: (at) =>
      chanceAtOrAbove(coin, markets.coinPriceUsd(coin, Math.min(at, closesAt)), openUsd, closesAt - at),
  };
}
