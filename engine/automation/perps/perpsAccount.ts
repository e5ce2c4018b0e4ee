/*
 * Keeps the books of the practice exchange in one saved section: key end, positions, trades, maker
 * volume by day, rewards and lifetime profit. `trade` is the one way in for a fill; it works out
 * position, fee and profit, then writes them all in a single save. Equity, margin and open profit
 * are not stored but computed on request from those books and the current mid price. The link is
 * no more than an end time, and neither trading nor the money figures depend on it.
 */
import type { PerpsActionResult, PerpsLink, PerpsReward } from "#model/engine/perps";
import { roundCents, sumUsd } from "../../money/dollars";
import { dropOldest } from "../../world/dropOldest";
import { rememberLast } from "../../world/rememberLast";
import type { Shape } from "../../world/shape";
import { DAY_MS, lastMidnight, MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { findPerpsMarket, type PerpsMarket } from "./perpsMarkets";
import { midPrice } from "./perpsPrices";
import { flat, type PerpsPosition, type PerpsTrade, tradePosition } from "./perpsTrade";

/** The Perps exchange keeps money of its own, apart from the wallet. */
interface PerpsAccount {
  describeLink(): PerpsLink;
  link(): PerpsActionResult;
  unlink(): PerpsActionResult;
  /** Milliseconds until the trading key ends; 0 without one. */
  keyLeftMs(): number;

  trade(
    market: PerpsMarket,
    order: Pick<PerpsTrade, "isBuy" | "isTaker" | "price" | "notionalUsd">,
    at?: number,
  ): void;
  /** Newest first; all of today, and the newest before */
  trades(): readonly PerpsTrade[];
  /** What makers' orders traded on this day (UTC) and the six before */
  makerVolumeOfWeekUsd(): number;
  position(symbol: string): PerpsPosition;
  /** Symbols of the markets with a position */
  openSymbols(): string[];
  unrealizedUsd(symbol?: string): number;
  /** Value of all positions, long and short alike */
  positionsUsd(): number;
  equityUsd(): number;
  /** That of the settings, as far as the market allows it */
  leverageOf(symbol: string): number;
  /** Equity that no position ties up at its leverage */
  availableMarginUsd(): number;
  /** Realised after fees, dropped trades included */
  lifetimePnlUsd(): number;
  rewards(): readonly PerpsReward[];
  addRewards(rewards: PerpsReward[]): void;
}

const KEY_LIFE_MS = 7 * DAY_MS;
/**
 * Has to stay longer than `RENEW_EVERY_MS`, or a key could end between two renewal checks.
 */
const RENEW_BEFORE_MS = DAY_MS;
const RENEW_EVERY_MS = 10 * MINUTE_MS;
const START_USD = 1200;
const KEPT_TRADES = 1000;
const BPS = 10_000;
const MAKER_FEE_BPS = 1.25;
const TAKER_FEE_BPS = 4;

const tradeShape: Shape = {
  symbol: "string",
  at: "time",
  price: "number",
  notionalUsd: "number",
  feeUsd: "number",
  pnlUsd: "number",
};

export function createPerpsAccount(world: World): PerpsAccount {
  const section = world.saved.section(
    "perps",
    {
      /** Of the trading key; 0 without a link. */
      keyEndsAt: 0,
      lifetimePnlUsd: 0,
      lastTrade: 0,
      /** Oldest first */
      trades: [] as readonly PerpsTrade[],
      /** Of trades that are no longer listed, by the midnight (UTC) at which their day began */
      earlierMakerUsd: {} as Record<string, number>,
      positions: {} as Partial<Record<string, PerpsPosition>>,
      rewards: [] as PerpsReward[],
    },
    {
      trades: [tradeShape],
      earlierMakerUsd: { "*": "number" },
      positions: { "*": { qty: "number", entryPrice: "number" } },
    },
  );

  // `toReversed` returns a new array, so the saved list keeps its oldest-first order, on which
  // appending and dropping rely.
  const newestFirst = rememberLast((trades: readonly PerpsTrade[]) => trades.toReversed());
  // These helpers reach `account`, which is assigned further down, so they may be called only once
  // that has happened. A symbol without a market counts as 0 dollars.
  const heldUsd = (symbol: string) => Math.abs(account.position(symbol).qty) * markPrice(world, symbol);
  const hasWallet = () => world.wallet.isConnected();
  // A key that has already ended has 0 ms left and fails the first test, so it is not revived
  // here; it takes a new `link()`.
  const needsRenewal = () => account.keyLeftMs() > 0 && account.keyLeftMs() < RENEW_BEFORE_MS;

  world.upkeep(RENEW_EVERY_MS, () => {
    if (world.config.perpsEnabled && needsRenewal() && hasWallet()) {
      section.save({ keyEndsAt: world.now() + KEY_LIFE_MS });
    }
  });

  // Positions, lifetime profit and the key survive a deletion. `lastTrade` survives too, so new
  // trade ids carry on and never repeat a deleted one. The list is read before the save, since its
  // length is the count to report.
  world.onDelete(() => {
    const { trades } = section.value;
    section.save({ trades: [], earlierMakerUsd: {}, rewards: [] });
    return { perps_fills: trades.length };
  });

  const account: PerpsAccount = {
    describeLink() {
      // Tells three cases apart by `keyEndsAt`: 0 is no link, a time ahead is linked, a time in
      // the past is expired.
      const { keyEndsAt } = section.value;
      const linked = account.keyLeftMs() > 0;
      return {
        linked,
        expired: keyEndsAt > 0 && !linked,
        walletPresent: hasWallet(),
        owner: linked ? world.wallet.status().address || null : null,
        expiresAt: linked ? keyEndsAt : null,
        renewError: needsRenewal() && !hasWallet() ? "no wallet is connected" : null,
      };
    },
    link() {
      if (!hasWallet()) return { ok: false, message: "Connect your wallet on the Wallet page first." };
      // Counts from now, so linking again gives a full 7 days and does not add to what was left.
      section.save({ keyEndsAt: world.now() + KEY_LIFE_MS });
      return { ok: true, message: "Perps practice account linked." };
    },
    unlink() {
      // Zero instead of the current time, so that the link reads as absent and not as expired.
      section.save({ keyEndsAt: 0 });
      return { ok: true, message: "Perps practice account unlinked. Open positions stay." };
    },
    keyLeftMs: () => Math.max(0, section.value.keyEndsAt - world.now()),

    // Trades are appended without sorting. A caller that passes `at` has to go in order of time,
    // or the lists lose their order.
    trade(market, order, at = world.now()) {
      const { symbol } = market;
      const { positions, trades, lastTrade, lifetimePnlUsd } = section.value;
      const { isBuy, isTaker, price, notionalUsd } = order;
      // Signed quantity in units of the market: selling 500 dollars at a price of 100 gives -5.
      const qty = ((isBuy ? 1 : -1) * notionalUsd) / price;
      const { position, pnlUsd } = tradePosition(account.position(symbol), qty, price);
      // For 2,000 dollars a maker pays 2,000 * 1.25 / 10,000 = 0.25 and a taker 0.80.
      const feeUsd = roundCents((notionalUsd * (isTaker ? TAKER_FEE_BPS : MAKER_FEE_BPS)) / BPS);
      const trade = { tradeId: `perps-${lastTrade + 1}`, at, symbol, ...order, feeUsd, pnlUsd };
      // What falls off the list goes into the day sums below, so the week's maker volume does not
      // shrink when old trades are dropped.
      const { kept, dropped } = dropOldest([...trades, trade], {
        ownerOf: () => "account",
        length: KEPT_TRADES,
        // Today's figures are summed from the listed trades, so today's have to stay however many
        // there are.
        isNeeded: (old) => old.at >= lastMidnight(world.now()),
      });
      // One save for everything, so that no reader sees a position without its trade. The fee
      // comes off the lifetime profit here, while the trade's own `pnlUsd` stays before fees.
      section.save({
        lastTrade: lastTrade + 1,
        trades: kept,
        earlierMakerUsd: addMakerVolume(section.value.earlierMakerUsd, dropped),
        positions: { ...positions, [symbol]: position },
        lifetimePnlUsd: roundCents(lifetimePnlUsd + pnlUsd - feeUsd),
      });
    },
    trades: () => newestFirst(section.value.trades),
    makerVolumeOfWeekUsd() {
      // Today and six whole days before make seven midnights, so the window grows through the day
      // and loses its oldest day at midnight.
      const from = lastMidnight(world.now()) - 6 * DAY_MS;
      const { trades, earlierMakerUsd } = section.value;
      // A day can be partly dropped and partly listed; both parts land on the same midnight key
      // and add up. The result is not saved, or listed trades would count twice next time.
      const days = Object.entries(addMakerVolume(earlierMakerUsd, trades));
      return sumUsd(days, ([midnight, usd]) => (Number(midnight) >= from ? usd : 0));
    },
    position: (symbol) => section.value.positions[symbol] ?? flat,
    openSymbols: () =>
      Object.keys(section.value.positions).filter((symbol) => account.position(symbol).qty !== 0),

    // The sign of `qty` makes shorts gain when the price falls: -2 units entered at 100 and now at
    // 90 give -2 * -10 = 20. Without a symbol it sums all open positions.
    unrealizedUsd(symbol) {
      const symbols = symbol === undefined ? account.openSymbols() : [symbol];
      return sumUsd(symbols, (each) => {
        const { qty, entryPrice } = account.position(each);
        return qty === 0 ? 0 : qty * (markPrice(world, each) - entryPrice);
      });
    },
    positionsUsd: () => sumUsd(account.openSymbols(), heldUsd),
    // The lifetime profit is already net of fees, so they are not taken off again.
    equityUsd: () => roundCents(START_USD + section.value.lifetimePnlUsd + account.unrealizedUsd()),
    leverageOf(symbol) {
      // An unknown market allows a leverage of 1. The setting is raised to 1 first and then
      // capped: 20 on a market that allows 10 gives 10, and 0 gives 1, so the division by it below
      // is sound.
      const { maxLeverage = 1 } = findPerpsMarket(symbol) ?? {};
      return Math.min(Math.max(1, world.config.perpsLeverage), maxLeverage);
    },
    availableMarginUsd() {
      // A position of 1,000 dollars at leverage 10 ties up 100, which leaves 1,100 of an equity of
      // 1,200. Losses can push the difference below zero; callers then get 0.
      const marginUsd = sumUsd(
        account.openSymbols(),
        (symbol) => heldUsd(symbol) / account.leverageOf(symbol),
      );
      return Math.max(0, account.equityUsd() - marginUsd);
    },
    lifetimePnlUsd: () => section.value.lifetimePnlUsd,
    rewards: () => section.value.rewards,
    addRewards: (rewards) => section.save({ rewards: [...section.value.rewards, ...rewards] }),
  };
  return account;
}

function addMakerVolume(
  usdByDay: Record<string, number>,
  trades: readonly PerpsTrade[],
): Record<string, number> {
  // Hands back the caller's own record, not a copy, so the result must not be changed in place.
  if (trades.length === 0) return usdByDay;
  const sums = { ...usdByDay };
  for (const { at, isTaker, notionalUsd } of trades) {
    const day = lastMidnight(at);
    // Takers' volume earns no maker share and is left out. The numeric midnight becomes a string
    // key, which is why the week's sum turns it back with `Number`.
    if (!isTaker) sums[day] = roundCents((sums[day] ?? 0) + notionalUsd);
  }
  return sums;
}

function markPrice(world: World, symbol: string): number {
  const market = findPerpsMarket(symbol);
  return market ? midPrice(world, market, world.now()) : 0;
}
