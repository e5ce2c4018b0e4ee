import { hashText } from "../world/randomSource";
import { DAY_MS } from "../world/time";
import { brownianAt, drawNormal, normalShare } from "./brownianPath";

export const practiceCoins = ["BTC", "ETH", "SOL", "XRP", "DOGE", "HYPE", "BNB", "ZEC"] as const;

export type PracticeCoin = (typeof practiceCoins)[number];

/** The coins that the user has ticked; null means all. */
export function pickCoins(ticked: readonly string[] | null): PracticeCoin[] {
  return practiceCoins.filter((coin) => ticked === null || ticked.includes(coin));
}

interface CoinTraits {
  name: string;
  /** Around which the price wanders, in dollars. */
  baseUsd: number;
  /** Typical move of a day, as a fraction. */
  dailyMove: number;
}

export const coinTraits: Record<PracticeCoin, CoinTraits> = {
  BTC: { name: "Bitcoin", baseUsd: 96_000, dailyMove: 0.022 },
  ETH: { name: "Ethereum", baseUsd: 3_400, dailyMove: 0.03 },
  SOL: { name: "Solana", baseUsd: 185, dailyMove: 0.038 },
  XRP: { name: "XRP", baseUsd: 2.3, dailyMove: 0.036 },
  DOGE: { name: "Dogecoin", baseUsd: 0.31, dailyMove: 0.045 },
  HYPE: { name: "Hyperliquid", baseUsd: 26, dailyMove: 0.055 },
  BNB: { name: "BNB", baseUsd: 690, dailyMove: 0.024 },
  ZEC: { name: "Zcash", baseUsd: 58, dailyMove: 0.05 },
};

/** The walk starts anew near the base price after each span, without a jump. */
const SPAN_DAYS = 64;
/** Halves a span down to about a second. */
const LEVELS = 22;

/** Dollars; follows from the seed and the moment alone. */
export function coinPriceUsd(seed: number, coin: PracticeCoin, at: number): number {
  const { baseUsd, dailyMove } = coinTraits[coin];
  const coinSeed = hashText(seed, coin);
  const days = at / DAY_MS / SPAN_DAYS;
  const span = Math.floor(days);
  const position = days - span;
  const walk = brownianAt(coinSeed + span, position, LEVELS);
  const drift = brownianAt(coinSeed + span, 1, LEVELS) * position;
  const from = drawNormal(coinSeed, span);
  const to = drawNormal(coinSeed, span + 1);
  const move = Math.sqrt(SPAN_DAYS) * dailyMove;
  return baseUsd * Math.exp(move * (walk - drift + 0.5 * (from + (to - from) * position)));
}

/** The fair probability, 0 to 1, that the coin stands at or above the level when the market closes. */
export function chanceAtOrAbove(
  coin: PracticeCoin,
  priceUsd: number,
  levelUsd: number,
  remainingMs: number,
): number {
  if (remainingMs <= 0) return priceUsd >= levelUsd ? 1 : 0;
  const spread = coinTraits[coin].dailyMove * Math.sqrt(remainingMs / DAY_MS);
  return normalShare(Math.log(priceUsd / levelUsd) / spread);
}
