/*
 * Gathers account, engine, board and figures into the one status object for perps. The reasons not
 * to trade come first, because they decide `trading`, which decides the feed, which in turn sets
 * the price source of each market. The engine and the account are fetched through `world.part`,
 * and each market's figures are read anew. Nothing is traded here, though the halt check does feed
 * the daily stops.
 */
import { findIdleReason } from "#model/engine/idleReason";
import type { PerpsFeed, PerpsFill, PerpsMarketState, PerpsStatus } from "#model/engine/perps";
import { hashFraction } from "../../world/randomSource";
import { DAY_MS } from "../../world/time";
import type { World } from "../../world/world";
import { createPerpsAccount } from "./perpsAccount";
import { instrumentIdOf, pickPerpsMarkets, readCompetition, shareOfMakers } from "./perpsBoard";
import { createPerpsEngine } from "./perpsEngine";
import { averageMarkout, findPerpsHalt, listTradesToday, readMarkout, sumTrades } from "./perpsFigures";
import type { PerpsMarket } from "./perpsMarkets";
import { midPrice } from "./perpsPrices";
import type { PerpsTrade } from "./perpsTrade";

const LISTED_FILLS = 40;
/**
 * Positions of 60,000 dollars need an equity of 600; below that the account is shown as in
 * liquidation.
 */
const MAINTENANCE_SHARE = 0.01;
const FEED_SPAN_MS = 20_000;
const RECONNECTING_SHARE = 0.03;
const MESSAGES_PER_SECOND = 4;

export function describePerpsStatus(world: World): PerpsStatus {
  const { config } = world;
  const account = world.part(createPerpsAccount);
  const link = account.describeLink();
  // Checked even while perps are switched off; the result is then hidden from the status.
  const haltReason = findPerpsHalt(world);
  // The general reason wins. The empty selection is only looked at when there is none.
  const idleReason =
    findIdleReason("perps", config, null) ??
    (pickPerpsMarkets(world).length === 0 ? "the selected markets take no new positions" : null);
  const isLive = config.accountMode === "live";
  // All of these have to hold at once, so a lapsed key alone ends trading even though the
  // positions stay.
  const trading = config.perpsEnabled && isLive && link.linked && !haltReason && !idleReason;
  const feed = describeFeed(world, trading);
  const markets = world
    .part(createPerpsEngine)
    .markets()
    .map((market) => describeMarket(world, market, feed));
  const makerVolumeUsd = account.makerVolumeOfWeekUsd();
  // Read once, so that the account block and its liquidation test use the same two numbers.
  const [positionValueUsd, equityUsd] = [account.positionsUsd(), account.equityUsd()];
  return {
    trading,
    link,
    account: link.linked
      ? {
          equityUsd,
          availableMarginUsd: account.availableMarginUsd(),
          positionValueUsd,
          feeTier: 0,
          inLiquidation: equityUsd < positionValueUsd * MAINTENANCE_SHARE,
        }
      : null,
    markets,
    recentFills: account
      .trades()
      .slice(0, LISTED_FILLS)
      .map((trade) => describeFill(world, trade)),
    today: sumTrades(listTradesToday(world)),
    stats7d: link.linked ? { makerVolumeUsd, makerShare: shareOfMakers(makerVolumeUsd) } : null,
    localWeek: { makerVolumeUsd },
    rewards: link.linked ? [...account.rewards()] : [],
    feed,
    haltReason: config.perpsEnabled ? haltReason : null,
    idleReason,
    lastError: markets.find(({ state }) => state === "error")?.note ?? null,
  };
}

/**
 * Also runs for markets that only hold a position, which then show `selected` as false. State,
 * note and both quote lists come from the engine. Without a position, value and open profit are
 * null, not 0, while the quantity is 0.
 */
function describeMarket(world: World, market: PerpsMarket, feed: PerpsFeed): PerpsMarketState {
  const account = world.part(createPerpsAccount);
  const { symbol } = market;
  const { qty } = account.position(symbol);
  const mid = midPrice(world, market, world.now());
  // One list serves both the fill count and the sums, so they cover the same trades, takers' fills
  // included.
  const trades = listTradesToday(world, symbol);
  const today = sumTrades(trades);
  const markout = averageMarkout(world, symbol);
  return {
    instrumentId: instrumentIdOf(market),
    symbol,
    ...world.part(createPerpsEngine).quoting(market),
    selected: pickPerpsMarkets(world).includes(market),
    mid,
    priceSource: feed.connected ? "live" : "rest",
    competingScore: readCompetition(world, market),
    positionQty: qty,
    positionValueUsd: qty === 0 ? null : Math.abs(qty) * mid,
    unrealizedPnlUsd: qty === 0 ? null : account.unrealizedUsd(symbol),
    avgMarkoutBps: markout.avgBps,
    markoutN: markout.n,
    todayVolumeUsd: today.volumeUsd,
    todayFills: trades.length,
    todayPnlUsd: today.netPnlUsd,
  };
}

/**
 * `side` is the direction of the trade, not of the position after it: a sell that closes a long is
 * listed as "short".
 */
function describeFill(world: World, trade: PerpsTrade): PerpsFill {
  return {
    tradeId: trade.tradeId,
    ts: trade.at,
    symbol: trade.symbol,
    side: trade.isBuy ? "long" : "short",
    taker: trade.isTaker,
    price: trade.price,
    notional: trade.notionalUsd,
    fee: trade.feeUsd,
    pnl: trade.pnlUsd,
    markoutBps: readMarkout(world, trade),
  };
}

/** The live feed follows the quoted markets and is lost now and then. */
function describeFeed(world: World, trading: boolean): PerpsFeed {
  const { seed, config, now } = world;
  // Empty unless trading is on and the realtime setting is set, and then the feed counts as not
  // connected.
  const subscribed =
    trading && config.perpsRealtime ? pickPerpsMarkets(world).map(({ symbol }) => symbol) : [];
  // One draw covers a whole span of 20 seconds, so a lost feed stays lost until the span ends.
  const isLost = hashFraction(seed, Math.floor(now() / FEED_SPAN_MS), 9) < RECONNECTING_SHARE;
  const connected = subscribed.length > 0 && !isLost;
  // The message count is computed from the time of day, not accumulated: 10 seconds after
  // midnight, three markets give 10 * 4 * 3 = 120. It starts again at midnight and drops to 0 as
  // soon as nothing is subscribed.
  const todaySec = (now() % DAY_MS) / 1000;
  return {
    connected,
    subscribed,
    messages: Math.floor(todaySec * MESSAGES_PER_SECOND * subscribed.length),
    lastMessageAgoSec: connected ? hashFraction(seed, Math.floor(now() / 1000), 10) * 1.4 : null,
  };
}
