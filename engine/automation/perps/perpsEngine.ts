import type { AppConfig } from "#model/config/appConfig";
import type { Complete } from "#model/engine/maybe";
import type { PerpsActionResult, PerpsQuote } from "#model/engine/perps";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { createPerpsAccount } from "./perpsAccount";
import { pickPerpsMarkets } from "./perpsBoard";
import { findPerpsHalt } from "./perpsFigures";
import { findPerpsMarket, type PerpsMarket } from "./perpsMarkets";
import { midPrice, moveBps } from "./perpsPrices";
import { planQuotes, sizeQuoteUsd } from "./quotePlan";
import { type QuoteState, readQuoteState } from "./quoteState";

interface MarketQuoting extends QuoteState {
  /** On the book */
  resting: Complete<PerpsQuote>[];
  /** What the settings would rest */
  desired: Complete<PerpsQuote>[];
}

/** Rests quotes around the mid of each picked market, and gets some of them filled. */
interface PerpsEngine {
  /** The picked markets, then those that only hold a position. */
  markets(): PerpsMarket[];
  quoting(market: PerpsMarket): MarketQuoting;
  cancelAll(): PerpsActionResult;
  /** Closes every position at the market. */
  flatten(): PerpsActionResult;
}

const BPS = 10_000;
const CHECK_EVERY_MS = 5000;
/** A quote at the usual distance is filled about every minute and a half. */
const FILL_CHANCE = 0.055;
const DEFAULT_DISTANCE_BPS = 3;
/** Adverse selection: takers are right a little more often than makers. */
const TAKERS_RIGHT = 0.6;
const SHARE_FILLED = [0.3, 1] as const;
const FLATTEN_SLIP_BPS = 5;

const noRoom: QuoteState = {
  state: "idle",
  note: "The inventory limit or the margin leaves no room for quotes.",
};

export function createPerpsEngine(world: World): PerpsEngine {
  const account = world.part(createPerpsAccount);
  const random = world.random.fork("perps");
  /** Until the next tick after the user cancelled everything. */
  let isClearedUntil = 0;

  /** The settings, with no more inventory in this market than the account's margin carries. */
  function limitInventory({ symbol }: PerpsMarket, positionUsd: number): AppConfig {
    const { config } = world;
    const mostUsd = Math.abs(positionUsd) + account.availableMarginUsd() * account.leverageOf(symbol);
    return { ...config, perpsMaxInventoryUsd: Math.min(config.perpsMaxInventoryUsd, mostUsd) };
  }

  function fillSome(): void {
    if (!world.config.perpsEnabled || world.config.accountMode !== "live") return;
    const extraBps = Math.max(0, world.config.perpsQuoteBps - DEFAULT_DISTANCE_BPS);
    for (const market of pickPerpsMarkets(world)) {
      if (!random.chance(FILL_CHANCE * Math.exp(-extraBps / 4))) continue;
      const isRising = moveBps(world, market, world.now(), world.now() + MINUTE_MS) > 0;
      const isBuy = random.chance(TAKERS_RIGHT) !== isRising;
      const quote = engine.quoting(market).resting.find(({ buy }) => buy === isBuy);
      if (!quote) continue;
      const positionUsd = account.position(market.symbol).qty * quote.price;
      const sizeUsd = sizeQuoteUsd(limitInventory(market, positionUsd), isBuy, positionUsd);
      const notionalUsd = Math.round(sizeUsd * random.between(...SHARE_FILLED) * 100) / 100;
      account.trade(market, { isBuy, isTaker: false, price: quote.price, notionalUsd });
    }
  }

  const engine: PerpsEngine = {
    markets() {
      const held = account.openSymbols().map(findPerpsMarket);
      return [...new Set([...pickPerpsMarkets(world), ...held.filter((market) => market !== undefined)])];
    },

    quoting(market) {
      const mid = midPrice(world, market, world.now());
      const positionUsd = account.position(market.symbol).qty * mid;
      const config = limitInventory(market, positionUsd);
      const { spreadBps } = market;
      const desired = planQuotes(config, { mid, spreadBps }, positionUsd);
      const found = readQuoteState(world, market);
      const status = found.state === "quoting" && desired.length === 0 ? noRoom : found;
      const isOnBook = status.state === "quoting" && world.now() >= isClearedUntil;
      // A resting quote is left alone until the mid has moved out of its band.
      const band = Math.log1p(config.perpsRequoteBps / BPS);
      const restingMid = band > 0 ? Math.exp(Math.round(Math.log(mid) / band) * band) : mid;
      return {
        ...status,
        resting: isOnBook ? planQuotes(config, { mid: restingMid, spreadBps }, positionUsd) : [],
        desired,
      };
    },

    cancelAll() {
      const count = pickPerpsMarkets(world).reduce(
        (sum, market) => sum + engine.quoting(market).resting.length,
        0,
      );
      isClearedUntil = world.now() + Math.max(1, world.config.perpsPollSec) * 1000;
      return { ok: true, message: count === 0 ? "No quotes were resting." : `Canceled ${count} quotes.` };
    },

    flatten() {
      if (world.config.accountMode !== "live") {
        return { ok: false, message: "The app is in Paper, so nothing is sent to the exchange." };
      }
      const held = engine.markets().filter(({ symbol }) => account.position(symbol).qty !== 0);
      for (const market of held) {
        const { qty } = account.position(market.symbol);
        const isBuy = qty < 0;
        const slip = ((isBuy ? 1 : -1) * FLATTEN_SLIP_BPS) / BPS;
        const price = midPrice(world, market, world.now()) * (1 + slip);
        account.trade(market, { isBuy, isTaker: true, price, notionalUsd: Math.abs(qty) * price });
      }
      if (held.length === 0) return { ok: true, message: "No positions were open." };
      return { ok: true, message: `Closed ${held.length} ${held.length === 1 ? "position" : "positions"}.` };
    },
  };

  // A stop trips also at a moment at which nobody asks.
  world.upkeep(1000, () => findPerpsHalt(world));
  world.every(CHECK_EVERY_MS, fillSome);
  return engine;
}
