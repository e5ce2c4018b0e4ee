/*
 * Declares the crypto questions, which are settled by a coin's price at the close. One pattern for
 * each interval compares that price with the one at the opening, and a two-day pattern compares it
 * with three levels around the opening price. In both, draw reads the opening price through
 * coinPriceUsd and hands it on as the leg's levelUsd.
 */
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import { coinTraits, practiceCoins } from "../coinPrices";
import { draftSingle, type QuestionPattern } from "../questionPattern";
import { formatClock, formatDay } from "./calendar";

interface IntervalTraits {
  patternId: number;
  minutes: number;
}

/**
 * Each entry becomes one pattern through askUpOrDown. The ids must also stay clear of 14, which
 * the price levels below use.
 */
export const cryptoIntervals: Record<CryptoInterval, IntervalTraits> = {
  "5m": { patternId: 10, minutes: 5 },
  "15m": { patternId: 11, minutes: 15 },
  hourly: { patternId: 12, minutes: 60 },
  "4h": { patternId: 13, minutes: 240 },
};

/** Levels of a day's price event, as fractions of the price at its opening. */
const LEVELS = [0.975, 1, 1.025];

export const cryptoQuestions: QuestionPattern[] = [
  ...Object.values(cryptoIntervals).map(askUpOrDown),
  {
    id: 14,
    category: "crypto",
    topic: "crypto",
    count: practiceCoins.length,
    lifetimeMin: 2 * 1440,
    lateness: 1,
    draw({ random, slot, opensAt, closesAt, coinPriceUsd }) {
      // The count equals the number of coins, so each slot has its own coin and the fallback only
      // satisfies the type.
      const coin = practiceCoins[slot] ?? "BTC";
      const openUsd = coinPriceUsd(coin, opensAt);
      return {
        title: `${coinTraits[coin].name} price on ${formatDay(closesAt)}`,
        code: `${coin}-PRICE`,
        legs: LEVELS.map((factor) => {
          // Three significant digits make round levels: an opening at 64,321 dollars gives 62,700,
          // 64,300 and 65,900. Number also undoes the exponent that toPrecision writes for large
          // values.
          const levelUsd = Number((openUsd * factor).toPrecision(3));
          // The level ends the ticker too, where a decimal point is not allowed: 0.523 becomes
          // 0P523.
          return {
            title: `Will ${coinTraits[coin].name} be above $${levelUsd.toLocaleString("en-US")} on ${formatDay(closesAt)}?`,
            code: String(levelUsd).replace(".", "P"),
            chance: 0.5,
            volume24hUsd: random.between(20_000, 600_000),
            coin: { coin, levelUsd },
          };
        }),
      };
    },
  },
];

/** The slot is the coin's place in `practiceCoins`. */
function askUpOrDown({ patternId, minutes }: IntervalTraits): QuestionPattern {
  return {
    id: patternId,
    category: "crypto",
    topic: "crypto",
    count: practiceCoins.length,
    lifetimeMin: minutes,
    lateness: 1,
    onTheClock: true,
    draw({ random, slot, opensAt, closesAt, coinPriceUsd }) {
      const coin = practiceCoins[slot] ?? "BTC";
      const title = `${coinTraits[coin].name} Up or Down - ${formatDay(opensAt)}, ${formatClock(opensAt)}-${formatClock(closesAt)} UTC`;
      // The code counts minutes below an hour and hours from there on: BTC-15M, but BTC-4H for
      // 240. The level stays unrounded, unlike those of the price event, because the question is
      // about any move from the opening.
      return draftSingle(title, `${coin}-${minutes < 60 ? `${minutes}M` : `${minutes / 60}H`}`, {
        outcomes: ["Up", "Down"],
        chance: 0.5,
        volume24hUsd: random.between(40_000, 400_000),
        coin: { coin, levelUsd: coinPriceUsd(coin, opensAt) },
      });
    },
  };
}
