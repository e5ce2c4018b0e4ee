import type { PerpsCategory } from "#model/engine/perps";
import { coinTraits, type PracticeCoin, practiceCoins } from "../../markets/coinPrices";

export interface PerpsMarket {
  /** As the user types it, such as "BTC-USD" */
  symbol: string;
  category: PerpsCategory;
  /** The index follows the coin's price; without one it wanders around `baseUsd`. */
  coin: PracticeCoin | null;
  baseUsd: number;
  /** Typical move of a day, as a fraction. */
  dailyMove: number;
  dailyVolumeUsd: number;
  spreadBps: number;
  /** Everyone else's reward-weighted depth near the mid. */
  competingScore: number;
  maxLeverage: number;
  closeOnly: boolean;
}

type Row = [
  symbol: string,
  baseUsd: number,
  dailyMove: number,
  dailyVolumeUsd: number,
  spreadBps: number,
  competingScore: number,
  maxLeverage: number,
];

const coinLiquidity: Record<
  PracticeCoin,
  [dailyVolumeUsd: number, spreadBps: number, competingScore: number]
> = {
  BTC: [9_400_000, 0.4, 940_000],
  ETH: [6_100_000, 0.6, 610_000],
  SOL: [2_300_000, 1.1, 205_000],
  XRP: [880_000, 1.8, 74_000],
  DOGE: [610_000, 2.2, 41_000],
  HYPE: [540_000, 2.6, 22_000],
  BNB: [320_000, 2.4, 31_000],
  ZEC: [190_000, 4.1, 9_500],
};

const others: Record<Exclude<PerpsCategory, "crypto">, Row[]> = {
  index: [
    ["US500-USD", 6_900, 0.008, 3_900_000, 0.5, 420_000, 50],
    ["US100-USD", 25_200, 0.011, 3_100_000, 0.6, 350_000, 50],
    ["EU50-USD", 5_750, 0.009, 410_000, 1.4, 52_000, 30],
    ["JP225-USD", 50_600, 0.012, 380_000, 1.6, 47_000, 30],
    ["SMALL2K-USD", 2_480, 0.013, 240_000, 2.1, 26_000, 20],
  ],
  commodity: [
    ["GOLD-USD", 4_150, 0.01, 2_700_000, 0.7, 290_000, 25],
    ["SILVER-USD", 54, 0.018, 930_000, 1.5, 88_000, 20],
    ["OIL-USD", 61, 0.02, 1_200_000, 1.3, 120_000, 20],
    ["COPPER-USD", 5.1, 0.014, 160_000, 2.8, 17_000, 10],
    ["NATGAS-USD", 4.3, 0.035, 140_000, 3.9, 12_000, 10],
  ],
  equity: [
    ["HALCYON-USD", 312, 0.02, 720_000, 1.9, 63_000, 10],
    ["ORRIN-USD", 184, 0.028, 650_000, 2.0, 58_000, 10],
    ["BRIGHTWATER-USD", 76, 0.036, 210_000, 3.4, 14_000, 5],
    ["LUMEN-USD", 41, 0.031, 95_000, 4.8, 6_200, 5],
    ["TESSEL-USD", 128, 0.033, 170_000, 3.7, 11_000, 5],
  ],
};

/** About to leave the exchange. */
const closingSymbols = ["LUMEN-USD"];

export const perpsMarkets: PerpsMarket[] = [
  ...practiceCoins.map((coin): PerpsMarket => {
    const [dailyVolumeUsd, spreadBps, competingScore] = coinLiquidity[coin];
    const { baseUsd, dailyMove } = coinTraits[coin];
    const traits = { baseUsd, dailyMove, dailyVolumeUsd, spreadBps, competingScore };
    return { symbol: `${coin}-USD`, category: "crypto", coin, ...traits, maxLeverage: 40, closeOnly: false };
  }),
  ...(Object.keys(others) as (keyof typeof others)[]).flatMap((category) =>
    others[category].map(
      ([symbol, baseUsd, dailyMove, dailyVolumeUsd, spreadBps, competingScore, maxLeverage]): PerpsMarket => {
        const traits = { baseUsd, dailyMove, dailyVolumeUsd, spreadBps, competingScore, maxLeverage };
        return { symbol, category, coin: null, ...traits, closeOnly: closingSymbols.includes(symbol) };
      },
    ),
  ),
];

/** In any letter case, as the user may have typed it. */
export function findPerpsMarket(symbol: string): PerpsMarket | undefined {
  return perpsMarkets.find((market) => market.symbol === symbol.toUpperCase());
}
