/*
 * Reports how many market windows and signals have been gathered, and lists the windows one by
 * one. The number of settled windows isn't stored here: it follows from the time since the past
 * began, the length of a window and the number of coins. The summary and the full list make their
 * rows with the same function, so both describe a window alike.
 */
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import type { CollectedWindow, CollectionStats } from "#model/engine/collectionStats";
import { practiceCoins } from "../markets/coinPrices";
import type { Market } from "../markets/market";
import { cryptoIntervals } from "../markets/questions/crypto";
import { MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import { createSignalFeed } from "./signalFeed";

const RECENT_ROWS = 12;
/**
 * One settled window of 15 minutes counts as 15 × 15 = 225 ticks.
 */
const TICKS_PER_MINUTE = 15;

/** What the recorders have gathered since the practice world's past began. */
export function describeCollection(world: World): CollectionStats {
  const interval = world.config.crypto15mInterval;
  const windowMs = cryptoIntervals[interval].minutes * MINUTE_MS;
  const resolved = countSettledWindows(world, interval);
  const signals = world.part(createSignalFeed);
  // lastAt takes the first entry, so it relies on the newest signal coming first.
  const recentSignals = signals.list(RECENT_ROWS);
  // Start of the running window: with 15-minute windows, 10:07 gives 10:00. One millisecond
  // earlier lies in the window before, so each coin contributes its running window and its last
  // closed one.
  const lastClose = Math.floor(world.now() / windowMs) * windowMs;

  // windows adds one running window per coin to the settled ones, while ticks counts only the
  // settled. byInterval stays empty until something has settled.
  return {
    c15: {
      recordingInterval: interval,
      byInterval: resolved > 0 ? { [interval]: { resolved } } : {},
      windows: resolved + practiceCoins.length,
      ticks: Math.round(resolved * (windowMs / MINUTE_MS) * TICKS_PER_MINUTE),
      lastAt: world.nowIso(),
      recent: practiceCoins
        .flatMap((coin) =>
          [world.now(), lastClose - 1].map((at) => ({
            coin,
            market: world.markets.cryptoWindow(coin, interval, at),
          })),
        )
        .map(({ coin, market }) => describeWindow(world, coin, market))
        .slice(0, RECENT_ROWS),
    },
    main: {
      whales: signals.count("whale").total,
      alerts: signals.count("momentum").total,
      lastAt: recentSignals[0]?.createdAt ?? null,
      recent: recentSignals.map((signal) => ({
        ticker: signal.ticker,
        category: signal.category ?? "",
        taker_side: signal.direction,
        price: signal.priceCents / 100,
        dollar_value: signal.dollarValue,
        resolved: signal.resolved,
        outcome_correct: signal.outcomeCorrect,
      })),
    },
  };
}

/** Of all coins, since the practice world's past began. */
export function countSettledWindows(world: World, interval: CryptoInterval): number {
  const windowMs = cryptoIntervals[interval].minutes * MINUTE_MS;
  // Only full windows count: 40 minutes with 15-minute windows make 2, times the number of coins.
  // The maximum keeps the count at 0 if the clock stands before the start of the past.
  return Math.max(0, Math.floor((world.now() - world.past.from) / windowMs)) * practiceCoins.length;
}

/** Every window since the practice world's past began, the newest first. */
export function* listCollectedWindows(world: World): Generator<CollectedWindow> {
  // The body first runs when the first row is asked for, and each row is computed on demand, so a
  // reader that stops early spares the rest.
  const interval = world.config.crypto15mInterval;
  const windowMs = cryptoIntervals[interval].minutes * MINUTE_MS;
  for (let at = world.now(); at >= world.past.from; at -= windowMs) {
    for (const coin of practiceCoins)
      yield describeWindow(world, coin, world.markets.cryptoWindow(coin, interval, at));
  }
}

function describeWindow(world: World, coin: string, market: Market): CollectedWindow {
  // A closed window is quoted half a minute before its close, so that the favorite shows who was
  // ahead then and not the final result.
  const seenAt = Math.min(world.now(), market.closesAt - MINUTE_MS / 2);
  // At 38 cents for up, down is the favorite at 0.62; exactly 50 counts as up.
  const upCents = world.markets.quote(market, "yes", seenAt).midCents;
  const outcome = world.markets.outcome(market);
  return {
    ticker: market.ticker,
    asset: coin,
    close_time: new Date(market.closesAt).toISOString(),
    favorite: upCents >= 50 ? "up" : "down",
    favorite_price: Math.max(upCents, 100 - upCents) / 100,
    resolved: outcome !== null,
    up_won: outcome === null ? null : outcome === "yes",
  };
}
