import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { RandomSource } from "../world/randomSource";
import { coinPriceUsd, type PracticeCoin, practiceCoins } from "./coinPrices";
import { readConditionId } from "./conditionId";
import { closeOfRound, drawMarkets, type EventSeries, listSeries, roundAt } from "./eventSeries";
import type { Market } from "./market";
import { type MarketQuote, quoteMarket } from "./marketQuote";
import type { QuestionPattern } from "./questionPattern";
import { climateQuestions } from "./questions/climate";
import { cryptoIntervals, cryptoQuestions } from "./questions/crypto";
import { economicsQuestions } from "./questions/economics";
import { entertainmentQuestions } from "./questions/entertainment";
import { politicsQuestions } from "./questions/politics";
import { sportsQuestions } from "./questions/sports";
import { worldQuestions } from "./questions/worldAffairs";

/** Reads the markets of the practice world at any moment; without `at` the moment is now. */
export interface MarketDirectory {
  /** Every market that can be traded. */
  listOpen(at?: number): Market[];
  /** The markets of one open event, drawn from those that close in this span; none when there is none. */
  pickEvent(random: RandomSource, at: number, from: number, to: number): Market[];
  /** Also finds markets that have closed; takes a condition id, as pages send it, or an open market's ticker. */
  find(conditionIdOrTicker: string | null | undefined): Market | null;
  /** All markets of the event, this one included. */
  listEvent(market: Market): Market[];
  isOpen(market: Market): boolean;
  /** Once closed, bid, ask and mid all stand at what the side pays: 0 or 100. */
  quote(market: Market, side: ContractSide, at?: number): MarketQuote;
  /** The winning side, or null while the market is open. */
  outcome(market: Market, at?: number): ContractSide | null;

  coinPriceUsd(coin: PracticeCoin, at: number): number;
  /** The up-or-down market whose window holds this moment; YES is up. It opens at the window's start. */
  cryptoWindow(coin: PracticeCoin, interval: CryptoInterval, at?: number): Market;
}

/** Drawn events are kept, but not for ever. */
const KEPT_EVENTS = 1000;

const allQuestions: readonly QuestionPattern[] = [
  ...sportsQuestions,
  ...cryptoQuestions,
  ...politicsQuestions,
  ...economicsQuestions,
  ...climateQuestions,
  ...entertainmentQuestions,
  ...worldQuestions,
];

export function createMarketDirectory(seed: number, now: () => number): MarketDirectory {
  const allSeries = listSeries(allQuestions);
  const seriesByPlace = new Map(allSeries.map((series) => [series.pattern.id * 64 + series.slot, series]));
  const drawn = new Map<EventSeries, Map<number, Market[]>>();
  let drawnCount = 0;

  function marketsOf(series: EventSeries, round: number): Market[] {
    let rounds = drawn.get(series);
    const known = rounds?.get(round);
    if (known) return known;
    if (drawnCount >= KEPT_EVENTS) {
      drawn.clear();
      drawnCount = 0;
      rounds = undefined;
    }
    const markets = drawMarkets(seed, series, round);
    if (!rounds) {
      rounds = new Map();
      drawn.set(series, rounds);
    }
    rounds.set(round, markets);
    drawnCount += 1;
    return markets;
  }

  function findSeries(patternId: number, slot: number): EventSeries | undefined {
    return seriesByPlace.get(patternId * 64 + slot);
  }

  function eventOf(conditionId: string): Market[] {
    const origin = readConditionId(seed, conditionId);
    const series = origin && findSeries(origin.patternId, origin.slot);
    return series ? marketsOf(series, origin.round) : [];
  }

  const directory: MarketDirectory = {
    listOpen(at = now()) {
      return allSeries.flatMap((series) => marketsOf(series, roundAt(series, at)));
    },
    pickEvent(random, at, from, to) {
      const suitable = allSeries.filter((series) => {
        const closesAt = closeOfRound(series, roundAt(series, at));
        return closesAt >= from && closesAt <= to;
      });
      if (suitable.length === 0) return [];
      const series = random.pick(suitable);
      return marketsOf(series, roundAt(series, at));
    },
    find(conditionIdOrTicker) {
      if (typeof conditionIdOrTicker !== "string") return null;
      const isConditionId = conditionIdOrTicker.startsWith("0x");
      const candidates = isConditionId ? eventOf(conditionIdOrTicker) : directory.listOpen();
      return (
        candidates.find((market) =>
          isConditionId ? market.conditionId === conditionIdOrTicker : market.ticker === conditionIdOrTicker,
        ) ?? null
      );
    },
    listEvent: (market) => eventOf(market.conditionId),
    isOpen: (market) => now() >= market.opensAt && now() < market.closesAt,
    quote: (market, side, at = now()) => quoteMarket(market, side, at),
    outcome(market, at = now()) {
      if (at < market.closesAt) return null;
      return market.chanceAt(market.closesAt) > 0.5 ? "yes" : "no";
    },
    coinPriceUsd: (coin, at) => coinPriceUsd(seed, coin, at),
    cryptoWindow(coin, interval, at = now()) {
      const series = findSeries(cryptoIntervals[interval].patternId, practiceCoins.indexOf(coin));
      const market = series && marketsOf(series, roundAt(series, at))[0];
      if (!market) throw new Error(`There is no ${interval} window for ${coin}`);
      return market;
    },
  };
  return directory;
}
