/*
 * Serves the whole terminal: market views, wallet orders, portfolio records and the paper account.
 * Market requests mostly pass through withProviderStats, which notes them in the world's provider
 * counter before the handler runs. Wallet and paper trading share placeOrder and cancelOrder and
 * differ only in the account name handed over, so a wrong name here would send an order to the
 * other account. What lasts between requests, such as the last preview, the watchlist or standing
 * instructions, sits in parts of the world.
 */
import type { EngineParams, EngineResult } from "#model/engine/protocol";
import type { TerminalMethods } from "#model/engine/terminal";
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
import { resetAccount } from "../money/resetAccount";
import { flattenWallet, previewFlatten } from "../orders/flattenWallet";
import { createLastPreview } from "../orders/lastPreview";
import { listOrderLog, listPaperOrders } from "../orders/orderLog";
import { formatUsd } from "../orders/orderTexts";
import { placeOrder } from "../orders/placeOrder";
import { previewOrder } from "../orders/previewOrder";
import { previewSell } from "../orders/previewSell";
import { sellPosition } from "../orders/sellPosition";
import { createStandingInstructions } from "../orders/standingInstructions";
import { cancelOrder, listWorkingOrders } from "../orders/workingOrders";
import { listFills, reconcileFills } from "../portfolio/fillLedger";
import { describePaper } from "../portfolio/paperPortfolio";
import { describeSettled } from "../portfolio/settledRecord";
import { describeWallet } from "../portfolio/walletPortfolio";
import type { World } from "../world/world";
import { EngineRefusal } from "./engineRefusal";
import type { MethodHandler, MethodTable } from "./methodTable";

/** Rows of a list when the page doesn't say how many. */
const DEFAULT_ROWS = 200;

export const terminalMethods: MethodTable<keyof TerminalMethods> = {
  terminalDiscover: withProviderStats("markets", discoverMarkets),
  terminalSearch: withProviderStats("markets", searchMarkets),
  terminalMarket: withProviderStats("markets", (world, { conditionId }) => {
    // Looked up directly rather than through findMarket, so an unknown id is answered with the
    // missing value instead of a refusal.
    const market = world.markets.find(conditionId);
    return { market: market && describeMarket(world, market) };
  }),
  terminalBook: withProviderStats("books", (world, { conditionId, side = "yes" }) => {
    // An unknown market is refused even in offline mode, since the lookup comes before the check
    // of the setting.
    const book = drawBook(findMarket(world, conditionId), side, world.now());
    if (!world.config.terminalOfflineMode) return book;
    // Prices and depth are null rather than 0, so "not known" can't be mistaken for a real figure.
    const nothing = { bestBid: null, bestAsk: null, spreadCents: null, midCents: null };
    const noDepth = { bidDepthUsd: null, askDepthUsd: null, available: false };
    // The drawn book is spread first so that the blanks win. A book with three bids and a spread
    // of 2 cents is answered with no bids, a null spread and the offline note; fields not named
    // here keep their drawn values.
    return { ...book, bids: [], asks: [], ...nothing, ...noDepth, note: OFFLINE_NOTE };
  }),
  terminalHistory: withProviderStats("books", (world, { conditionId, side = "yes", interval = "1d" }) =>
    describeHistory(world, findMarket(world, conditionId), side, interval),
  ),
  terminalTape: withProviderStats("trades", (world, { conditionId, limit = 30 }) =>
    describeTape(world, findMarket(world, conditionId), limit),
  ),
  terminalResolution: withProviderStats("markets", (world, { conditionId }) =>
    assessResolution(world, findMarket(world, conditionId)),
  ),
  // The recorder keeps its own data in the world, and this request isn't noted in the provider
  // counts. An unknown market is still refused.
  terminalMicro: (world, { conditionId, side = "yes" }) =>
    world.part(createSpreadRecorder).report(findMarket(world, conditionId), side),
  terminalRelated: withProviderStats("markets", (world, { conditionId, limit }) =>
    describeRelated(world, findMarket(world, conditionId), limit),
  ),
  terminalCrossVenue: withProviderStats("kalshi", (world, { conditionId, interval = "1d" }) =>
    findCrossVenue(world, findMarket(world, conditionId), interval),
  ),
  // Reads the counter that withProviderStats fills; asking for it doesn't add to it.
  terminalHealth: (world) => world.part(createProviderCounter).describe(),
  // The whole request goes to the watchlist, which decides itself what is asked of it.
  terminalWatchlist: (world, request) => world.part(createWatchlist).answer(request),

  // Unlike placing, a preview leaves a trace: the order is noted as the last preview before it is
  // worked out, so it stays noted even if previewOrder throws.
  terminalPreview(world, { order }) {
    world.part(createLastPreview).note(order);
    return previewOrder(world, order);
  },
  // The account name is fixed here and not taken from the page, so a request can't choose another
  // account.
  terminalPlace: (world, { order }) => placeOrder(world, order, "wallet"),
  terminalCancel: (world, { orderId }) => cancelOrder(world, orderId, "wallet"),
  terminalOrders: (world, { conditionId }) => listWorkingOrders(world, conditionId),
  terminalStanding: (world, request) => world.part(createStandingInstructions).answer(request),
  // One request both shows and does: a truthy preview only describes the result, and anything
  // else, a missing flag included, sells. The positions matter only for the real run; the preview
  // doesn't receive them.
  terminalFlattenWallet: (world, { preview, positions }) =>
    preview ? previewFlatten(world) : flattenWallet(world, positions),
  terminalSellPreview: (world, { order }) => previewSell(world, order),
  terminalSellPosition: (world, { order }) => sellPosition(world, order),

  terminalPortfolio: describeWallet,
  terminalSettled: describeSettled,
  // The default of 200 rows holds for an undefined limit; other values go on unchanged, with no
  // upper bound set here.
  terminalFills: (world, { limit = DEFAULT_ROWS }) => listFills(world, limit),
  terminalOrderLog: (world, { limit = DEFAULT_ROWS }) => listOrderLog(world, limit),
  terminalReconcile: reconcileFills,

  terminalPaperPlace: (world, { order }) => placeOrder(world, order, "paper"),
  terminalPaperPortfolio: describePaper,
  terminalPaperOrders: (world, { limit = DEFAULT_ROWS }) => listPaperOrders(world, limit),
  // Paper orders are named by localId, wallet orders by orderId; both go to the same cancelOrder.
  terminalPaperCancel: (world, { localId }) => cancelOrder(world, localId, "paper"),
  // The balance is read after the reset, or the message would quote the old sum instead of the one
  // the account starts again with.
  terminalPaperReset(world) {
    const cleared = resetAccount(world, "paper");
    const cashUsd = world.ledger.account("paper").cashUsd();
    return { cleared, message: `Your paper account starts again with ${formatUsd(cashUsd)}.` };
  },
};

/** Counts the request for the page that lists the data providers. */
function withProviderStats<Method extends keyof TerminalMethods>(
  provider: PracticeProvider,
  handler: (world: World, params: EngineParams<Method>) => EngineResult<Method>,
): MethodHandler<Method> {
  // The wrapper is built once, when the table is created; the counter is fetched on each call
  // because it belongs to the world that is passed in.
  return (world, params) => {
    // Noting comes first, so requests that end in a refusal, such as one for an unknown market,
    // are counted too.
    world.part(createProviderCounter).note(provider, JSON.stringify(params));
    return handler(world, params);
  };
}

/**
 * Gives the handlers a Market that is never missing: an unknown id ends the request with the code
 * not_found.
 */
function findMarket(world: World, conditionId: string): Market {
  const market = world.markets.find(conditionId);
  if (!market) throw new EngineRefusal("not_found", "The practice exchange does not list this market.");
  return market;
}
