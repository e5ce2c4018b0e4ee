import type { AppConfig } from "#model/config/appConfig";
import type { CryptoSide } from "#model/engine/crypto";
import type { ContractSide } from "#model/engine/terminalMarkets";
import { chanceAtOrAbove, coinTraits, type PracticeCoin, practiceCoins } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";
import type { MarketDirectory } from "../../markets/marketDirectory";
import type { MarketQuote } from "../../markets/marketQuote";
import { drawBook } from "../../markets/orderBook";
import { takerFeeUsd } from "../../money/dollars";
import { hashFraction } from "../../world/randomSource";
import { MINUTE_MS } from "../../world/time";
import { INDICATOR_MINUTES, type MacdReading, readMacd, readRsi } from "./indicators";

const DAY_MINUTES = 1440;
/** The market list shows what the book showed a while ago. */
const LIST_LAG_MS = 12_000;
/** The two books are not read at the same moment, so together they can look cheaper than they are. */
const SECOND_BOOK_LAG_MS = 800;
/** The spot price that the model follows moves this much before the book does. */
const MODEL_LEAD_MS = 1_000;
/** In typical moves of a minute: how far off the model's opening price can be. The book knows it better. */
const OPEN_ERROR = 1.5;
const MODEL_DOUBT = 0.0005;

/** The contract side that pays when the coin goes this way. */
export const contractSides: Record<CryptoSide, ContractSide> = { up: "yes", down: "no" };

export function oppositeOf(side: CryptoSide): CryptoSide {
  return side === "up" ? "down" : "up";
}

/**
 * All that the crypto engine knows about a coin's window at one moment. Each figure is worked out when somebody
 * asks for it, as a replay over thousands of windows needs few of them. Prices are fractions of $1.
 */
export class WindowReading {
  readonly #markets: MarketDirectory;
  readonly #config: AppConfig;
  readonly #quotes: Partial<Record<CryptoSide, MarketQuote>> = {};
  #prices: number[] | null = null;
  #macdReading: MacdReading | null = null;

  constructor(
    markets: MarketDirectory,
    config: AppConfig,
    readonly coin: PracticeCoin,
    readonly market: Market,
    readonly at: number,
  ) {
    this.#markets = markets;
    this.#config = config;
  }

  quote(side: CryptoSide): MarketQuote {
    this.#quotes[side] ??= this.quoteAt(side, this.at);
    return this.#quotes[side];
  }
  quoteAt(side: CryptoSide, at: number): MarketQuote {
    return this.#markets.quote(this.market, contractSides[side], Math.max(at, this.market.opensAt));
  }

  get minsLeft(): number {
    return (this.market.closesAt - this.at) / MINUTE_MS;
  }
  get hourUtc(): number {
    return new Date(this.at).getUTCHours();
  }

  get upProb(): number {
    return this.quote("up").midCents / 100;
  }
  get favorite(): CryptoSide {
    return this.upProb >= 0.5 ? "up" : "down";
  }
  /** Of the favorite, as the market list shows it. */
  get favoritePrice(): number {
    return this.quoteAt(this.favorite, this.at - LIST_LAG_MS).midCents / 100;
  }
  /** What the favorite costs on the live book. */
  get entryCost(): number {
    return this.quote(this.favorite).askCents / 100;
  }
  get upAsk(): number {
    return this.quote("up").askCents / 100;
  }
  get downAsk(): number {
    return this.quoteAt("down", this.at - SECOND_BOOK_LAG_MS).askCents / 100;
  }
  get arbEdgeCents(): number {
    return Math.round((1 - this.upAsk - this.downAsk) * 1000) / 10;
  }
  /** -1 (selling) to 1 (buying), on the Up book. */
  get bookImbalance(): number {
    const { bids, asks } = drawBook(this.market, "yes", this.at);
    const levels = Math.max(1, this.#config.crypto15mImbalanceLevels);
    const sum = (side: typeof bids) => side.slice(0, levels).reduce((total, { size }) => total + size, 0);
    return (sum(bids) - sum(asks)) / Math.max(1, sum(bids) + sum(asks));
  }

  /** The model's probability of up. */
  get modelProb(): number {
    const { seed, closesAt } = this.market;
    const spotUsd = this.#markets.coinPriceUsd(this.coin, Math.min(this.at + MODEL_LEAD_MS, closesAt));
    const openUsd = this.openUsd * (1 + OPEN_ERROR * this.sigma1m * (2 * hashFraction(seed, 1) - 1));
    const chance = chanceAtOrAbove(this.coin, spotUsd, openUsd, Math.max(1, closesAt - this.at));
    return Math.min(1 - MODEL_DOUBT, Math.max(MODEL_DOUBT, chance));
  }
  get modelSide(): CryptoSide {
    return this.modelProb >= 0.5 ? "up" : "down";
  }
  /** Of the model's side */
  get edgeNetCents(): number {
    return this.edgeOf(this.modelSide);
  }
  /** How far the model's chance lies above ask and taker fee, in cents */
  edgeOf(side: CryptoSide): number {
    const { askCents } = this.quote(side);
    const feeCents = takerFeeUsd(100, askCents) * (1 - this.#config.takerRebatePct / 100);
    return this.chanceOf(side) * 100 - askCents - feeCents;
  }
  chanceOf(side: CryptoSide): number {
    return side === "up" ? this.modelProb : 1 - this.modelProb;
  }

  get spotUsd(): number {
    return this.#markets.coinPriceUsd(this.coin, this.at);
  }
  get openUsd(): number {
    return this.#markets.coinPriceUsd(this.coin, this.market.opensAt);
  }
  get deltaSignedPct(): number {
    return this.spotUsd / this.openUsd - 1;
  }
  get deltaPct(): number {
    return Math.abs(this.deltaSignedPct);
  }
  /** Typical move of a minute, as a fraction. */
  get sigma1m(): number {
    return coinTraits[this.coin].dailyMove / Math.sqrt(DAY_MINUTES);
  }

  /** Share of the other coins that lean the same way. */
  get peersAgree(): number {
    const others = this.#upChancesOfPeers();
    return others.filter((chance) => chance >= 0.5 === (this.favorite === "up")).length / others.length;
  }
  /** -1 (every coin surely down) to 1. */
  get marketBias(): number {
    const chances = [this.upProb, ...this.#upChancesOfPeers()];
    return chances.reduce((sum, chance) => sum + 2 * chance - 1, 0) / chances.length;
  }

  get macd(): number {
    return this.#readMacd().macd;
  }
  get macdSignal(): number {
    return this.#readMacd().signal;
  }
  get macdHist(): number {
    return this.#readMacd().histogram;
  }
  get macdCross(): 1 | 0 | -1 {
    return this.#readMacd().cross;
  }
  get rsi(): number {
    return readRsi(this.#minutePrices());
  }

  #readMacd(): MacdReading {
    this.#macdReading ??= readMacd(this.#minutePrices());
    return this.#macdReading;
  }

  #minutePrices(): number[] {
    this.#prices ??= Array.from({ length: INDICATOR_MINUTES }, (_, index) =>
      this.#markets.coinPriceUsd(this.coin, this.at - (INDICATOR_MINUTES - 1 - index) * MINUTE_MS),
    );
    return this.#prices;
  }

  #upChancesOfPeers(): number[] {
    const { opensAt, closesAt } = this.market;
    const priceAt = (coin: PracticeCoin, at: number) => this.#markets.coinPriceUsd(coin, at);
    return practiceCoins
      .filter((coin) => coin !== this.coin)
      .map((coin) =>
        chanceAtOrAbove(coin, priceAt(coin, this.at), priceAt(coin, opensAt), closesAt - this.at),
      );
  }
}
