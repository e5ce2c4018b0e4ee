/*
 * Builds a report of the crypto windows at one moment, with an entry per practice coin, from the
 * world's clock, markets and settings. A coin's window is read once, and that reading feeds the
 * book figures, the indicators and the entry signal, so they agree with each other. Late listings,
 * unread books and spot fallbacks are not stored: they are drawn by hashing the world's seed with
 * the coin and the time, so asking again at the same moment gives the same answer. Figures that
 * are switched off or can't be read become null, which keeps the shape of an entry the same.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { Crypto15mSnapshot, CryptoConstants, CryptoSeries } from "#model/engine/crypto";
import { type PracticeCoin, pickCoins, practiceCoins } from "../../markets/coinPrices";
import { hashFraction, hashText } from "../../world/randomSource";
import type { World } from "../../world/world";
import { decideEntry, isInsideHours } from "./entryDecision";
import { WindowReading } from "./windowReading";

/** What keeps a series from being traded for a while, as happens with any exchange. */
type SeriesProblem = "not listed yet" | "book not read" | null;

/**
 * Time is cut into slices of this length and a draw holds for a whole slice: a book unread at
 * 40,000 ms stays unread until 59,999 ms.
 */
const OUTAGE_SPAN_MS = 20_000;
const UNREAD_SHARE = 0.02;
const REST_SPOT_SHARE = 0.06;
/** The exchange lists a new window up to this much after it has opened. */
const LONGEST_LISTING_MS = 18_000;

/**
 * Coins that the settings leave out are reported too, only marked as not enabled.
 */
export function describeCrypto(world: World): Crypto15mSnapshot {
  const { config } = world;
  return {
    fetchedAt: world.nowIso(),
    spotOk: true,
    spotSource: config.crypto15mRtdsWs ? "rtds" : "rest",
    hoursOk: isInsideHours(config, new Date(world.now()).getUTCHours()),
    constants: describeConstants(config),
    assets: practiceCoins.map((coin) => describeSeries(world, coin)),
  };
}

/** The coin's running window, of the crypto engine's own interval unless another is named. */
export function readWindow(
  world: World,
  coin: PracticeCoin,
  interval = world.config.crypto15mInterval,
): WindowReading {
  // The moment is fixed here. Later checks go by the reading's own time instead of asking the
  // clock again, so they can't land in different slices.
  const { markets, config } = world;
  return new WindowReading(markets, config, coin, markets.cryptoWindow(coin, interval), world.now());
}

/**
 * Deciding an entry doesn't ask this, so a caller that wants to know whether a bet is possible has
 * to combine both, as the signal of a series does.
 */
export function findSeriesProblem({ seed }: World, { coin, market, at }: WindowReading): SeriesProblem {
  const coinSeed = hashText(seed, coin);
  // The draw depends on the opening time, so the delay stays the same for the whole window. A draw
  // of 0.5 hides the window for its first 9,000 ms.
  if (at - market.opensAt < hashFraction(coinSeed, market.opensAt) * LONGEST_LISTING_MS)
    return "not listed yet";
  // The 1 keeps this draw apart from the one for the spot source, which uses 2. With the same
  // number, every slice with an unread book would also be one with a fallback spot.
  return hashFraction(coinSeed, Math.floor(at / OUTAGE_SPAN_MS), 1) < UNREAD_SHARE ? "book not read" : null;
}

function describeSeries(world: World, coin: PracticeCoin): CryptoSeries {
  const { config, seed } = world;
  const reading = readWindow(world, coin);
  const trouble = findSeriesProblem(world, reading);
  const isRestSpot =
    hashFraction(hashText(seed, coin), Math.floor(reading.at / OUTAGE_SPAN_MS), 2) < REST_SPOT_SHARE;
  const enabled = pickCoins(config.crypto15mAssets).includes(coin);
  return {
    series: `${coin.toLowerCase()}-up-or-down-${config.crypto15mInterval}`,
    asset: coin,
    enabled,
    error: trouble === "book not read" ? "The order book did not answer. Trying again." : null,
    hasMarket: trouble === null,
    inWindow: reading.minsLeft <= config.crypto15mTimeDelayMin,
    signal: enabled && trouble === null && decideEntry(reading, config).reason === null,
    minsLeft: round(reading.minsLeft, 2),
    ...(trouble === null ? describeBook(reading, config) : noBook),
    spotLive: config.crypto15mSpotWs && !isRestSpot,
    spotUsd: round(reading.spotUsd, 6),
    open15mUsd: round(reading.openUsd, 6),
    deltaUsd: round(reading.spotUsd - reading.openUsd, 6),
    deltaPct: round(reading.deltaPct, 6),
    deltaSignedPct: round(reading.deltaSignedPct, 6),
    ...(config.crypto15mIndicatorDetect ? describeIndicators(reading) : noIndicators),
  };
}

/**
 * Stands in for the book while the series has a problem. Its keys also set the return type of
 * describeBook, so a field added here must be filled in there.
 */
const noBook = {
  favorite: null,
  upProb: null,
  downProb: null,
  favoritePrice: null,
  entryCost: null,
  wsAsk: null,
  priceSource: null,
  upAsk: null,
  downAsk: null,
  arbSignal: false,
  arbEdgeCents: null,
  modelProb: null,
  edgeNetCents: null,
  bookImbalance: null,
  peersAgree: null,
};

/**
 * The down side is taken from the rounded up side: 0.625 gives 0.63 and 0.37, where rounding each
 * alone would give 0.63 and 0.38.
 */
function describeBook(
  reading: WindowReading,
  config: AppConfig,
): { [Key in keyof typeof noBook]: CryptoSeries[Key] } {
  // The cost is in dollars per contract and the edge in cents, hence the factor of 100 for one and
  // not for the other.
  const { entryCost, arbEdgeCents } = reading;
  // Two sides that both end in half a cent would be shown as 101 % together.
  const upProb = round(reading.upProb, 2);
  // A null model figure says nothing about the entry gates: they test the reading itself, whatever
  // these two settings are.
  const hasModel = config.crypto15mIndicatorDetect && config.crypto15mSpotWs;
  return {
    favorite: reading.favorite,
    upProb,
    downProb: round(1 - upProb, 2),
    favoritePrice: reading.favoritePrice,
    entryCost,
    wsAsk: config.crypto15mWsBook ? Math.round(entryCost * 100) : null,
    priceSource: config.crypto15mWsBook ? "ws" : "list",
    upAsk: reading.upAsk,
    downAsk: reading.downAsk,
    arbSignal: config.crypto15mArbDetect && arbEdgeCents >= config.crypto15mArbMinEdgeCents,
    arbEdgeCents: config.crypto15mArbDetect ? arbEdgeCents : null,
    modelProb: hasModel ? round(reading.modelProb, 4) : null,
    edgeNetCents: hasModel ? round(reading.edgeNetCents, 2) : null,
    bookImbalance: config.crypto15mImbalanceDetect ? round(reading.bookImbalance, 3) : null,
    peersAgree: round(reading.peersAgree, 2),
  };
}

const noIndicators = { macd: null, macdSignal: null, macdHist: null, macdCross: null, rsi: null };

function describeIndicators(reading: WindowReading) {
  const { macd, macdSignal, macdHist, macdCross, rsi } = reading;
  return {
    macd: round(macd, 6),
    macdSignal: round(macdSignal, 6),
    macdHist: round(macdHist, 6),
    macdCross,
    rsi: round(rsi, 1),
  };
}

function describeConstants(config: AppConfig): CryptoConstants {
  return {
    timeDelayMin: config.crypto15mTimeDelayMin,
    entryThreshold: config.crypto15mEntryThreshold,
    entryMax: config.crypto15mEntryMax,
    exitThreshold: config.crypto15mExitThreshold,
    minDeltaPct: config.crypto15mMinDeltaPct,
    entryDiff: config.crypto15mEntryDiff,
    directionMode: config.crypto15mDirectionMode,
    entryStyle: config.crypto15mEntryStyle,
    hoursStartUtc: config.crypto15mHoursStartUtc,
    hoursEndUtc: config.crypto15mHoursEndUtc,
  };
}

/**
 * Halves go up, also below zero: with two digits 0.625 becomes 0.63, but -0.625 becomes -0.62.
 */
function round(value: number, digits: number): number {
  const scale = 10 ** digits;
  return Math.round(value * scale) / scale;
}
