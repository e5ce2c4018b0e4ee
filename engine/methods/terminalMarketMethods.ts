/*
 * Answers the terminal's market requests: search, books, history, trades and related views.
 * Handlers wrapped in asking first note the request under a provider in the world's provider
 * counter, then run; terminalHealth reads that same counter. Handlers that need a market get it
 * through findMarket, which refuses an unknown id, so the market data functions receive a real
 * Market.
 */
import type { EngineMethod, EngineParams, EngineResult } from "../../model/engine/protocol";
import { findCrossVenue } from "../marketData/crossVenue";
import { describeMarket, OFFLINE_NOTE } from "../marketData/describeMarket";
import { discoverMarkets, searchMarkets } from "../marketData/discoverMarkets";
import { createSpreadRecorder } from "../marketData/microstructure";
import { describeHistory } from "../marketData/priceHistory";
import { createProviderCounter, type PracticeProvider } from "../marketData/providerStats";
import { describeRelated } from "../marketData/relatedMarkets";
import { assessResolution } from "../marketData/resolutionRisk";
import { describeTape } from "../marketData/tradeTape";
import { createWatchlist } from "../marketData/watchlist";
import type { Market } from "../markets/market";
import { drawBook } from "../markets/orderBook";
import type { World } from "../world/world";
import { EngineRefusal } from "./engineRefusal";
import type { MethodHandler, MethodTable } from "./methodTable";

/**
 * Extract keeps only names that the protocol knows. A name removed there drops out of this type,
 * and its entry in the table then fails type checking.
 */
type MarketMethod = Extract<
  EngineMethod,
  | "terminalDiscover"
  | "terminalSearch"
  | "terminalMarket"
  | "terminalBook"
  | "terminalHistory"
  | "terminalTape"
  | "terminalResolution"
  | "terminalMicro"
  | "terminalRelated"
  | "terminalCrossVenue"
  | "terminalHealth"
  | "terminalWatchlist"
>;

export const terminalMarketMethods: MethodTable<MarketMethod> = {
  terminalDiscover: asking("markets", discoverMarkets),
  terminalSearch: asking("markets", searchMarkets),
  terminalMarket: asking("markets", (world, { conditionId }) => {
    // An unknown id is no refusal here: the missing value itself is answered as market, and
    // describeMarket isn't run.
    const market = world.markets.find(conditionId);
    return { market: market && describeMarket(world, market) };
  }),
  terminalBook: asking("books", (world, { conditionId, side = "yes" }) => {
    // The book is drawn even in offline mode, because the reply keeps its remaining fields.
    const book = drawBook(findMarket(world, conditionId), side, world.now());
    if (!world.config.terminalOfflineMode) return book;
    const nothing = { bestBid: null, bestAsk: null, spreadCents: null, midCents: null };
    const noDepth = { bidDepthUsd: null, askDepthUsd: null, available: false };
    // Order matters: the later fields overwrite the drawn ones, so a book with a bid of 41 and an
    // ask of 43 leaves with empty lists, null prices and available false.
    return { ...book, bids: [], asks: [], ...nothing, ...noDepth, note: OFFLINE_NOTE };
  }),
  terminalHistory: asking("books", (world, { conditionId, side = "yes", interval = "1d" }) =>
    describeHistory(world, findMarket(world, conditionId), side, interval),
  ),
  terminalTape: asking("trades", (world, { conditionId, limit = 30 }) =>
    describeTape(world, findMarket(world, conditionId), limit),
  ),
  terminalResolution: asking("markets", (world, { conditionId }) =>
    assessResolution(world, findMarket(world, conditionId)),
  ),
  // Not wrapped in asking, so it adds nothing to the provider counts.
  terminalMicro: (world, { conditionId, side = "yes" }) =>
    world.part(createSpreadRecorder).report(findMarket(world, conditionId), side),
  terminalRelated: asking("markets", (world, { conditionId, limit }) =>
    describeRelated(world, findMarket(world, conditionId), limit ?? undefined),
  ),
  terminalCrossVenue: asking("kalshi", (world, { conditionId, interval = "1d" }) =>
    findCrossVenue(world, findMarket(world, conditionId), interval),
  ),
  terminalHealth: (world) => world.part(createProviderCounter).describe(),
  terminalWatchlist: (world, request) => world.part(createWatchlist).answer(request),
};

/** Counts the request for the page that lists the data providers. */
function asking<Method extends MarketMethod>(
  provider: PracticeProvider,
  handler: (world: World, params: EngineParams<Method>) => EngineResult<Method>,
): MethodHandler<Method> {
  return (world, params) => {
    // Noted before the handler runs, so a request that is then refused still counts. The
    // parameters go along as JSON text.
    world.part(createProviderCounter).note(provider, JSON.stringify(params));
    return handler(world, params);
  };
}

/**
 * Turns a missing market into a refusal that callers needn't check for; terminalMarket looks up
 * its market itself to avoid this.
 */
function findMarket(world: World, conditionId: string): Market {
  const market = world.markets.find(conditionId);
  if (!market) throw new EngineRefusal("not_found", "The practice exchange does not list this market.");
  return market;
}
