import { coinPriceUsd, coinTraits } from "../../markets/coinPrices";
import { hashFraction, hashText } from "../../world/randomSource";
import type { World } from "../../world/world";
import type { PerpsMarket } from "./perpsMarkets";

const BPS = 10_000;
/** Now and then one large order pushes the book away from the index, which then pulls it back. */
const JOLT_SPAN_MS = 240_000;
const JOLT_SHARE = 0.3;
const JOLT_BPS = [24, 70] as const;
const JOLT_RISE_MS = 3_000;
const JOLT_FALL_MS = 45_000;
const WOBBLE_SPAN_MS = 15_000;
const WOBBLE_BPS = 3;

/** What the market's contract follows. */
function indexPrice({ markets, seed }: World, market: PerpsMarket, at: number): number {
  if (market.coin) return markets.coinPriceUsd(market.coin, at);
  // Reuses a coin's random walk, with its own seed and scaled to this market's volatility.
  const { baseUsd, dailyMove } = coinTraits.BTC;
  const walk = coinPriceUsd(hashText(seed, market.symbol), "BTC", at) / baseUsd;
  return market.baseUsd * walk ** (market.dailyMove / dailyMove);
}

export function midPrice(world: World, market: PerpsMarket, at: number): number {
  return indexPrice(world, market, at) * (1 + indexGapBps(world, market, at) / BPS);
}

/** Signed distance of the book's mid from the index. */
export function indexGapBps({ seed }: World, { symbol }: PerpsMarket, at: number): number {
  const marketSeed = hashText(seed, symbol);
  return readWobble(marketSeed, at) + readJolt(marketSeed, at);
}

/** Signed move of the mid up to this moment. */
export function moveBps(world: World, market: PerpsMarket, from: number, to: number): number {
  return (midPrice(world, market, to) / midPrice(world, market, from) - 1) * BPS;
}

function readWobble(seed: number, at: number): number {
  const span = Math.floor(at / WOBBLE_SPAN_MS);
  const share = at / WOBBLE_SPAN_MS - span;
  const draw = (index: number) => 2 * hashFraction(seed, index, 1) - 1;
  return WOBBLE_BPS * (draw(span) * (1 - share) + draw(span + 1) * share);
}

function readJolt(seed: number, at: number): number {
  const span = Math.floor(at / JOLT_SPAN_MS);
  if (hashFraction(seed, span, 2) > JOLT_SHARE) return 0;
  const latestMs = JOLT_SPAN_MS - JOLT_RISE_MS - JOLT_FALL_MS;
  const age = at - span * JOLT_SPAN_MS - hashFraction(seed, span, 3) * latestMs;
  const strength = Math.min(age / JOLT_RISE_MS, 1 - (age - JOLT_RISE_MS) / JOLT_FALL_MS);
  const [low, high] = JOLT_BPS;
  const size = low + (high - low) * hashFraction(seed, span, 4);
  return Math.max(0, strength) * (hashFraction(seed, span, 5) < 0.5 ? -size : size);
}
