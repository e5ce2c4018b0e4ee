/*
 * Builds the figures that the terminal shows for a market, both as a full detail and as a listing
 * row. The detail comes first, and the listing adds price changes and total volume to it. A figure
 * that cannot be given is null and has an entry in `unknowns` that says why. Offline mode blanks
 * the figures here, and the listing recognises that by the missing probability. Source stamps are
 * made up from the usual age of each figure.
 */
import type { Complete } from "#model/engine/maybe";
import type {
  DataSource,
  MarketDetail,
  MarketListing,
  SourceStamp,
  UnknownField,
} from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import { drawBook } from "../markets/orderBook";
import { hashFraction } from "../world/randomSource";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";

export const OFFLINE_NOTE =
  "Offline mode is on, so no data provider is asked. Switch it off in Settings → Data & privacy.";

type Figure = keyof Complete<MarketDetail>["sources"];

/** The share of markets that lack a figure, as some real ones do. */
const UNREPORTED_SHARE = 0.03;

/** Who reports each figure, and how old it usually is. */
const figureSources: Record<Figure, [source: DataSource, ageSec: number]> = {
  probability: ["clob-ws", 0.4],
  bid: ["clob-ws", 0.4],
  ask: ["clob-ws", 0.4],
  spread: ["clob", 2],
  volume24h: ["gamma", 35],
  liquidity: ["gamma", 35],
  closeTime: ["gamma", 120],
};

export function describeMarket(world: World, market: Market): Complete<MarketDetail> {
  const now = world.now();
  const outcome = world.markets.outcome(market);
  // These fields come from the market itself and its outcome, so they are filled in offline too.
  // `hoursToClose` has three decimals, 90 minutes being 1.5, and turns negative after the close.
  const description = {
    conditionId: market.conditionId,
    title: market.title,
    category: market.topic,
    status: outcome === null ? ("open" as const) : ("closed" as const),
    resolvedOutcome: outcome,
    closeTime: new Date(market.closesAt).toISOString(),
    hoursToClose: Math.round(((market.closesAt - now) / HOUR_MS) * 1000) / 1000,
    outcomes: market.outcomes,
    eventSlug: market.eventSlug,
  };
  if (world.config.terminalOfflineMode) {
    const figures = {
      probability: null,
      bid: null,
      ask: null,
      spread: null,
      volume24hUsd: null,
      liquidityUsd: null,
    };
    // The reasons are derived from the keys of the blank figures, so a figure added there gets its
    // reason as well.
    const unknowns = Object.keys(figures).map((field) => ({ field, reason: OFFLINE_NOTE }));
    return { ...description, ...figures, sources: {}, unknowns };
  }

  const quote = world.markets.quote(market, "yes");
  const liquidityUsd = liquidityOf(market, now);
  const unknowns: Complete<UnknownField>[] =
    liquidityUsd === null
      ? [{ field: "liquidityUsd", reason: "The practice provider does not report it for this market." }]
      : [];
  return {
    ...description,
    probability: quote.midCents,
    bid: quote.bidCents,
    ask: quote.askCents,
    spread: quote.spreadCents,
    volume24hUsd: market.volume24hUsd,
    liquidityUsd,
    sources: stampFigures(now, market.seed, liquidityUsd !== null),
    unknowns,
  };
}

/** What rests on both sides of the book; null for the few markets that lack the figure. */
export function liquidityOf(market: Market, at: number): number | null {
  // The draw uses the seed and not the time, so a market that lacks the figure lacks it at every
  // moment.
  if (hashFraction(market.seed, 11) < UNREPORTED_SHARE) return null;
  const { bidDepthUsd, askDepthUsd } = drawBook(market, "yes", at);
  return (bidDepthUsd ?? 0) + (askDepthUsd ?? 0);
}

/** Cents that YES has moved in these hours; null for a market that is younger. */
export function changeOver(world: World, market: Market, hours: number): number | null {
  const then = world.now() - hours * HOUR_MS;
  // A market opened 5 hours ago has a 1-hour change but no 24-hour one. Exactly at its opening it
  // still counts.
  if (then < market.opensAt) return null;
  const midAt = (at: number) => world.markets.quote(market, "yes", at).midCents;
  return Math.round((midAt(world.now()) - midAt(then)) * 10) / 10;
}

export function totalVolumeUsd(world: World, market: Market): number {
  // The total is the daily volume times 0.8 for each day of age, but at least one daily volume. At
  // 10,000 a day, a market 5 days old gives 40,000 and one opened this morning gives 10,000.
  const ageDays = (world.now() - market.opensAt) / HOUR_MS / 24;
  return Math.round(market.volume24hUsd * Math.max(1, ageDays * 0.8));
}

export function describeListing(world: World, market: Market): MarketListing {
  const detail = describeMarket(world, market);
  // Only offline mode leaves the probability null, and then no quotes may be read for the price
  // changes either.
  const isPriced = detail.probability !== null;
  return {
    ...detail,
    priceChange1h: isPriced ? changeOver(world, market, 1) : null,
    priceChange24h: isPriced ? changeOver(world, market, 24) : null,
    volumeTotalUsd: detail.volume24hUsd === null ? null : totalVolumeUsd(world, market),
  };
}

function stampFigures(
  now: number,
  seed: number,
  isLiquidityKnown: boolean,
): Complete<MarketDetail>["sources"] {
  const sources: Complete<MarketDetail>["sources"] = {};
  for (const [figure, [source, usualAgeSec]] of Object.entries(figureSources) as [
    Figure,
    [DataSource, number],
  ][]) {
    // A figure that is null must not carry a stamp saying when it was observed.
    if (figure === "liquidity" && !isLiquidityKnown) continue;
    // The draw changes every 4 seconds, so ages hold still between quick refreshes. A draw of 0.2
    // gives a factor of 0.7, which turns a usual 35 seconds into 24.5.
    const ageSec = Math.round(usualAgeSec * (0.5 + hashFraction(seed, Math.floor(now / 4000))) * 10) / 10;
    sources[figure] = stamp(source, now, ageSec);
  }
  return sources;
}

export function stamp(source: DataSource, now: number, ageSec: number): Complete<SourceStamp> {
  return { source, ageSec, observedAt: new Date(now - ageSec * 1000).toISOString() };
}
