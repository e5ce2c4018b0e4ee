import type { AppConfig } from "#model/config/appConfig";
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import type { CryptoSide } from "#model/engine/crypto";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { PracticeCoin } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";
import type { MarketDirectory } from "../../markets/marketDirectory";
import { takerFeeUsd } from "../../money/dollars";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { readPastWindow, windowLengthMs } from "../crypto/pastWindow";
import { contractSides, WindowReading } from "../crypto/windowReading";
import { findStart } from "./recordedPast";
import type { ReplayedTrade } from "./summarizeTrades";

interface WindowReplay {
  config: AppConfig;
  interval: CryptoInterval;
  coins: readonly PracticeCoin[];
  sinceDays: number;
  contracts: number;
  /** The strategy looks only this long before the close. */
  lastMinutes: number;
  /** What the strategy buys at this moment; the first moment with an answer ends the window. */
  decide(reading: WindowReading): CryptoSide[];
}

const TICKS_PER_WINDOW = 8;
/** Other requests are answered after each batch of this many windows. */
const WINDOWS_PER_BATCH = 100;

/** When the windows opened that have closed since the practice world's past began. */
export function listOpenings(world: World, interval: CryptoInterval, sinceDays: number): number[] {
  const lengthMs = windowLengthMs(interval);
  const first = Math.ceil(findStart(world, sinceDays) / lengthMs);
  const count = Math.max(0, Math.floor(world.now() / lengthMs) - first);
  return Array.from({ length: count }, (_, index) => (first + index) * lengthMs);
}

/** Plays a strategy over all of them. */
export async function replayWindows(world: World, replay: WindowReplay) {
  const { interval } = replay;
  const trades: ReplayedTrade[] = [];
  let windowsScanned = 0;

  for (const opensAt of listOpenings(world, interval, replay.sinceDays)) {
    for (const coin of replay.coins) {
      windowsScanned += 1;
      if (windowsScanned % WINDOWS_PER_BATCH === 0) await new Promise(setImmediate);
      const market = readPastWindow(world.markets, coin, interval, opensAt);
      trades.push(...replayWindow(world.markets, replay, coin, market));
    }
  }
  return { windowsScanned, trades };
}

/** The trades of one window: those of the first moment at which the strategy buys anything. */
function replayWindow(
  markets: MarketDirectory,
  { config, interval, contracts, lastMinutes, decide }: WindowReplay,
  coin: PracticeCoin,
  market: Market,
): ReplayedTrade[] {
  const spanMs = Math.min(windowLengthMs(interval), lastMinutes * MINUTE_MS);
  for (let tick = 0; tick < TICKS_PER_WINDOW; tick += 1) {
    const at = market.closesAt - spanMs * (1 - tick / TICKS_PER_WINDOW);
    const reading = new WindowReading(markets, config, coin, market, at);
    const sides = decide(reading);
    if (sides.length === 0) continue;
    return sides.map((side) => {
      const priceCents = reading.quote(side).askCents;
      return holdToEnd(markets, market, { asset: coin, side: contractSides[side], contracts, priceCents });
    });
  }
  return [];
}

interface Bet extends Pick<ReplayedTrade, "asset" | "contracts" | "priceCents"> {
  side: ContractSide;
}

/** What a bet at the ask came to, once its market had closed. */
export function holdToEnd(markets: MarketDirectory, market: Market, { side, ...bet }: Bet): ReplayedTrade {
  return {
    ...bet,
    closedAt: market.closesAt,
    feeUsd: takerFeeUsd(bet.contracts, bet.priceCents),
    isWon: markets.outcome(market) === side,
  };
}
