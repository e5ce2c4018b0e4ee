/*
 * Trades by hand in a simulated world, through the same calls that the terminal's pages use, and
 * checks the answers against the ledger and the order book. Most tests start a world without a
 * past, draft an order from the current quote, preview it, send it and then read the account back.
 * Time stands under the test's control: advance and advanceUntil move the clock, and quotes follow
 * it. The order of calls matters, because a preview fixes for a short while the price at which an
 * order may fill, and a resting order ties up cash or contracts until it fills or is canceled.
 */
import { expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import type { OrderAction, OrderRequest } from "#model/engine/terminalOrders";
import type { Market } from "../markets/market";
import { takerFeeUsd } from "../money/dollars";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { MINUTE_MS } from "../world/time";

/**
 * No past days means that the accounts start without trades, so exact cash sums and list lengths
 * can be expected. The config passed in is spread last and can override the trading switch as
 * well.
 */
function startTrading(config: Partial<AppConfig> = {}): TestWorld {
  return startTestWorld({ pastDays: 0, rhythm: false, config: { enableTrading: false, ...config } });
}

/** An order for the coin market of the hour, priced at its ask. */
function draftOrder({ world }: TestWorld, changes: Partial<OrderRequest> = {}): OrderRequest {
  // The price is the YES ask of this market even when the changes name another market or side, so
  // such tests pass their own price.
  const market = world.markets.cryptoWindow("BTC", "hourly");
  const { askCents: priceCents } = world.markets.quote(market, "yes");
  const paper = world.config.accountMode === "paper";
  const order = { side: "yes", action: "buy", priceCents, size: 20, orderType: "FAK", paper } as const;
  const draft = { conditionId: market.conditionId, ...order, ...changes };
  // The confirmed cost follows the changed price and size: 20 contracts at 55¢ make 1100 / 100 =
  // $11. A confirmUsd among the changes still wins, because the draft is spread last.
  return { confirmUsd: Math.round(draft.priceCents * draft.size) / 100, ...draft };
}

/**
 * The order's own paper flag picks the call, not the account mode. That is how a real order can be
 * sent while the app is in Paper.
 */
function place({ call }: TestWorld, order: OrderRequest) {
  return call(order.paper ? "terminalPaperPlace" : "terminalPlace", { order });
}

// Each row holds a name, the config, the changes to a valid order and a part of the expected
// reason. A row breaks one rule at a time, so that the reason found belongs to that rule.
test.each<[string, Partial<AppConfig>, Partial<OrderRequest>, string]>([
  ["a price above 99 cents", {}, { priceCents: 150 }, "between 1¢ and 99¢"],
  ["a price that is missing", {}, { priceCents: Number.NaN }, "between 1¢ and 99¢"],
  ["too few contracts", {}, { size: 4 }, "smallest order"],
  ["more than the cash", {}, { size: 5000 }, "is free"],
  ["contracts that are not held", {}, { action: "sell" }, "You can sell 0"],
  ["an unknown market", {}, { conditionId: "0x1" }, "does not list"],
  ["any order in offline mode", { terminalOfflineMode: true }, {}, "Offline mode is on"],
  ["a real order in Paper", { accountMode: "paper" }, { paper: false }, "in Paper"],
])("refuses %s in the preview, and again when it is sent", async (_, config, changes, reason) => {
  const trading = startTrading(config);
  const order = draftOrder(trading, changes);
  const { blockers } = await trading.call("terminalPreview", { order });
  expect(blockers.join()).toContain(reason);

  // Sending does not rely on the preview having been heeded: the same order is checked again and
  // answered as rejected.
  expect(await place(trading, order)).toMatchObject({ ok: false, status: "rejected", filledSize: 0 });
  const { orders } = await trading.call(order.paper ? "terminalPaperOrders" : "terminalOrderLog", {
    limit: 9,
  });
  // The array must match in length too, so this also proves that the refusal was logged once and
  // that the preview left no entry.
  expect(orders).toMatchObject([{ status: "rejected", filledSize: 0 }]);
});

test.each(["yes", "no"] as const)(
  "in a market that is as good as decided, %s is bought and sold at what its book shows",
  async (side) => {
    const trading = startTrading();
    const { markets, ledger } = trading.world;
    // With YES offered at 99.9¢, NO is nearly worthless, so the two runs cover both ends of the
    // price range.
    const isDecided = (market: Market) => markets.quote(market, "yes").askCents === 99.9;
    const market = markets.listOpen().find(isDecided) ?? expect.fail("a market near its end");
    const { askCents, bidCents } = markets.quote(market, side);
    const order = draftOrder(trading, { conditionId: market.conditionId, side, size: 100 });
    // For 100 contracts the cost in dollars equals the price in cents: at 99.9¢ they cost $99.90.
    // The price can therefore serve as confirmUsd.
    const trade = (action: OrderAction, priceCents: number) =>
      place(trading, { ...order, action, priceCents, confirmUsd: priceCents });
    // Here 99.9¢ is accepted although the refusals above speak of 99¢ as the upper end. Prices
    // that the book itself shows have to stay tradable.
    expect(await trade("buy", askCents)).toMatchObject({ status: "filled", avgPriceCents: askCents });
    expect(await trade("sell", bidCents)).toMatchObject({ status: "filled", avgPriceCents: bidCents });
    const feesUsd = takerFeeUsd(100, askCents) + takerFeeUsd(100, bidCents);
    // The cash pays the ask and gets back the bid, less a taker fee on both trades. As the size is
    // 100, cents can again be read as dollars.
    expect(ledger.account("paper").cashUsd()).toBeCloseTo(1000 - askCents + bidCents - feesUsd, 6);
  },
);

test("an order still fills at the price of its last preview for seconds, unless it can rest", async () => {
  const trading = startTrading();
  const { world, call, advance, advanceUntil } = trading;
  const market = world.markets.cryptoWindow("BTC", "hourly");
  const askIn = (ms: number) => world.markets.quote(market, "yes", world.now() + ms).askCents;
  // Waits for a moment after which the ask stays higher for six seconds in a row. Otherwise the
  // order might fill later at the current market price, and the test would prove nothing about the
  // preview.
  await advanceUntil(() => [1, 2, 3, 4, 5, 6].every((sec) => askIn(sec * 1000) > askIn(0)), 1000);
  const order = draftOrder(trading);
  const preview = () => call("terminalPreview", { order });
  expect(await preview()).toMatchObject({ crossesNow: true });
  // Another order is priced in between, as a page does that shows several tickets. The first
  // preview has to be remembered beside it.
  await call("terminalPreview", { order: { ...order, size: 1 } });
  advance(2000);
  // After two seconds the ask has risen above the limit. An order that can rest gets no benefit
  // from the earlier preview and goes on the book, while the FAK order below still fills at the
  // old price.
  expect(await place(trading, { ...order, orderType: "GTC" })).toMatchObject({ status: "resting" });
  expect(await place(trading, order)).toMatchObject({ status: "filled", avgPriceCents: order.priceCents });
  // Pricing the order anew replaces the earlier moment, since the latest matching preview counts.
  // The user has now seen that the price is gone, and the same order finds no seller.
  expect(await preview()).toMatchObject({ crossesNow: false });
  expect(await place(trading, order)).toMatchObject({ status: "unfilled" });
});

test("in a market's last seconds nothing is reviewed any more, but what was confirmed still arrives", async () => {
  const trading = startTrading();
  const { world, call, advance } = trading;
  const market = world.markets.cryptoWindow("BTC", "hourly");
  // Leaves four seconds until the market closes.
  advance(market.closesAt - world.now() - 4000);
  const late = draftOrder(trading, { priceCents: 99, size: 5 });
  expect((await call("terminalPreview", { order: late })).blockers.join()).toContain("closes within seconds");
  // The order is blocked in the preview but goes through when sent, so this blocker must not be
  // among those checked again on sending.
  expect(await place(trading, late)).toMatchObject({ ok: true });
});

test("an order is only sent at the cost and in the account that were confirmed", async () => {
  const trading = startTrading({ accountMode: "live" });
  // The order costs more than the one dollar confirmed, so it is refused rather than sent at the
  // higher cost.
  const dearer = await place(trading, { ...draftOrder(trading), confirmUsd: 1 });
  expect(dearer).toMatchObject({ ok: false, message: expect.stringContaining("$1.00 that you confirmed") });
  const order = draftOrder(trading);
  // Each call takes orders of its own account only: first a paper order goes to the real call,
  // then a real one to the paper call. The unchanged order fills at last, which shows that nothing
  // else was wrong with it.
  expect(await trading.call("terminalPlace", { order: { ...order, paper: true } })).toMatchObject({
    ok: false,
  });
  expect(await trading.call("terminalPaperPlace", { order })).toMatchObject({ ok: false });
  expect(await place(trading, order)).toMatchObject({ ok: true, status: "filled", filledSize: 20 });
});

test("a resting order claims its cash and fills only once the market has traded through its price", async () => {
  const trading = startTrading();
  const { world, advanceUntil, call } = trading;
  const market = world.markets.cryptoWindow("BTC", "hourly");
  const { bidCents } = world.markets.quote(market, "yes");
  // Two cents below the best bid, so the order cannot meet a seller at once and has to rest.
  const order = draftOrder(trading, { orderType: "GTC", priceCents: bidCents - 2 });
  expect(await call("terminalPreview", { order })).toMatchObject({ crossesNow: false, fillableSize: 0 });
  const { localId } = await place(trading, order);
  const cashUsd = 1000 - order.confirmUsd;
  // The claimed amount is missing from what is available, although no contract has been bought
  // yet.
  expect(await call("terminalPreview", { order })).toMatchObject({ availableUsd: cashUsd });

  const read = async () => (await call("terminalPaperOrders", { limit: 1 })).orders[0];
  // Checked at each step: as long as the order rests, the ask has not gone below its price. An ask
  // equal to the price is not enough for a fill, as others may be ahead at that price.
  await advanceUntil(async () => {
    const isResting = (await read())?.status === "resting";
    const { askCents } = world.markets.quote(market, "yes");
    if (isResting) expect(askCents).toBeGreaterThanOrEqual(order.priceCents);
    return !isResting;
  });
  expect(world.markets.quote(market, "yes").askCents).toBeLessThan(order.priceCents);
  expect(await read()).toMatchObject({
    status: "filled",
    avgFillPriceCents: order.priceCents,
    restingSize: 0,
  });
  // The cash is the same as when it was merely claimed: the order filled at its own price and no
  // fee was added.
  expect(world.ledger.account("paper").cashUsd()).toBe(cashUsd);
  expect(await call("terminalPaperCancel", { localId: localId ?? "" })).toMatchObject({ ok: false });
});

test("a sell never fills below its slippage cap, and what finds no buyer stays in the account", async () => {
  const trading = startTrading({ terminalPaperBankrollUsd: 1_000_000 });
  const { call } = trading;
  // The large bankroll and the 99¢ limit take up far more contracts than the bids near the best
  // one can absorb, which the sell preview then has to show.
  const bought = await place(trading, draftOrder(trading, { priceCents: 99, size: 100_000 }));
  const { conditionId, side } = draftOrder(trading);
  const preview = await call("terminalSellPreview", { order: { conditionId, side, maxSlippageCents: 2 } });
  const { fillableSize, limitCents, bestBidCents, proceedsUsd } = preview;
  expect(limitCents).toBe((bestBidCents ?? 0) - 2);
  expect(fillableSize).toBeLessThan(bought.filledSize ?? 0);

  const size = bought.filledSize ?? 0;
  const order = { conditionId, side, size, maxSlippageCents: 2, confirmUsd: proceedsUsd ?? 0 };
  const sold = await call("terminalSellPosition", { order });
  // What the capped bids take is sold at once, and the remainder is reported as killed. Filled and
  // killed add up to the size that was asked for.
  expect(sold).toMatchObject({ ok: true, filledSize: fillableSize, killedSize: size - (fillableSize ?? 0) });
  // A missing limit turns into 100 and fails the check instead of letting it pass unnoticed.
  expect(sold.avgPriceCents).toBeGreaterThanOrEqual(limitCents ?? 100);
  const { positions } = await call("terminalPaperPortfolio", {});
  expect(positions).toMatchObject([{ size: sold.killedSize }]);

  // Confirmed while the best bid was higher.
  const limit = (bestBidCents ?? 0) + 1;
  // The limit that was confirmed holds even above the current best bid, so nothing is sold. It is
  // not lowered to what the market pays now.
  const late = { ...order, size: 100, confirmUsd: 0, limitCents: limit };
  expect(await call("terminalSellPosition", { order: late })).toMatchObject({
    filledSize: 0,
    limitCents: limit,
  });

  // Three times the former proceeds, confirmed for just 100 contracts, stands for a price that has
  // dropped sharply since.
  const confirmUsd = (proceedsUsd ?? 0) * 3;
  const fallen = await call("terminalSellPosition", { order: { ...order, size: 100, confirmUsd } });
  expect(fallen).toMatchObject({ ok: false, message: expect.stringContaining("price fell") });
  const fewer = await call("terminalSellPosition", {
    order: { ...order, size: 100_000, confirmUsd: 100_000 },
  });
  // Asking for more than is held is refused as a whole, with the number that is left, and not cut
  // down to that number.
  const left = `Only ${sold.killedSize} of them are yours`;
  expect(fewer).toMatchObject({ ok: false, message: expect.stringContaining(left) });
});

test.each(["buy", "sell"] as const)(
  "a %s is repriced although the resting order claims all there is",
  async (action) => {
    const trading = startTrading({ accountMode: "live" });
    const { world, call } = trading;
    const wallet = world.ledger.account("wallet");
    await place(trading, draftOrder(trading, { priceCents: 99 }));
    const restingCents = action === "buy" ? 2 : 98;
    // At 2¢ each, $900 of cash would buy 45,000 contracts, so the resting buy ties up practically
    // all of it. The resting sell offers the 20 contracts bought above.
    const size = action === "buy" ? Math.floor(wallet.cashUsd() / 0.02) : 20;
    const resting = draftOrder(trading, { action, size, priceCents: restingCents, orderType: "GTC" });
    const { orderId } = await place(trading, resting);
    const replacement = { ...resting, orderType: "FAK", priceCents: action === "buy" ? 2 : 1 } as const;
    const order = { ...replacement, confirmUsd: (replacement.priceCents * size) / 100 };

    // The preview treats an order of the same size as a replacement and does not count the resting
    // order's claim against it. One contract fewer makes it a different order, which is blocked.
    expect((await call("terminalPreview", { order })).blockers).toEqual([]);
    const other = { ...order, size: size - 1 };
    expect((await call("terminalPreview", { order: other })).blockers).toHaveLength(1);
    // Sending makes no such exception: the claim still stands, so the resting order has to be
    // canceled before its replacement is sent.
    expect(await place(trading, order)).toMatchObject({ status: "rejected" });
    await call("terminalCancel", { orderId: orderId ?? "" });
    expect((await place(trading, order)).status).not.toBe("rejected");
  },
);

test("a cancel tells how much it took off the book", async () => {
  const trading = startTrading({ accountMode: "live" });
  const { world, call } = trading;
  // The deposit covers 100,000 contracts at up to a dollar each, so cash does not limit the order
  // and the book does.
  world.ledger.account("wallet").deposit(100_000);
  const order = draftOrder(trading, { size: 100_000, orderType: "GTC" });
  const { orderId, status, filledSize } = await place(trading, order);
  expect(status).toBe("partial");
  const canceledSize = order.size - (filledSize ?? 0);
  expect(await call("terminalCancel", { orderId: orderId ?? "" })).toMatchObject({ ok: true, canceledSize });
});

test("flattening sells every position of the wallet but those that a resting order offers", async () => {
  const trading = startTrading({ accountMode: "live" });
  const { world, call } = trading;
  await place(trading, draftOrder(trading));
  const { conditionId } = world.markets.cryptoWindow("ETH", "hourly");
  const offered = draftOrder(trading, { conditionId, priceCents: 99, size: 10 });
  await place(trading, offered);
  // This sell rests at 99¢ and claims all ten contracts, which blocks their position when the
  // wallet is flattened.
  await place(trading, { ...offered, action: "sell", orderType: "GTC" });

  const preview = await call("terminalFlattenWallet", { preview: true });
  // Both positions were bought by hand, so none counts as tracked by the engine.
  expect(preview).toMatchObject({ ok: true, count: 1, skipped: 1, engineTracked: 0 });
  // A skipped position does not spoil ok, which compares only what was attempted with what was
  // sold whole.
  expect(await call("terminalFlattenWallet", {})).toMatchObject({
    ok: true,
    sold: 1,
    proceedsUsd: preview.proceedsUsd,
    results: [
      { ok: true, message: expect.stringMatching(/^Sold at [\d.]+¢ for \$[\d.]+ of practice money\.$/) },
      { ok: false, message: expect.stringContaining("resting order") },
    ],
  });
  expect(world.ledger.account("wallet").holdings()).toMatchObject([{ conditionId }]);
  // The sale has to close the tracked position too, or it would stay open without contracts behind
  // it.
  expect(world.positions.listOpen()).toMatchObject([{ conditionId }]);

  const [order] = (await call("terminalOrders", { conditionId })).orders;
  expect(await call("terminalCancel", { orderId: order?.orderId ?? "" })).toMatchObject({ ok: true });
  expect(await call("terminalFlattenWallet", {})).toMatchObject({ sold: 1, skipped: 0 });
});

test("flattening sells no more than the user saw", async () => {
  const trading = startTrading({ accountMode: "live" });
  const { world, call } = trading;
  const order = draftOrder(trading, { size: 10 });
  await place(trading, order);
  const preview = await call("terminalFlattenWallet", { preview: true });
  // Buys ten more of the same contracts and a new market after the preview. Of the 20 now held
  // only the ten that were listed may go, and the new market must stay untouched.
  await place(trading, order);
  const { conditionId } = world.markets.cryptoWindow("ETH", "hourly");
  await place(trading, draftOrder(trading, { conditionId, priceCents: 99, size: 10 }));

  const positions = "positions" in preview ? preview.positions : [];
  expect(await call("terminalFlattenWallet", { positions })).toMatchObject({ ok: true, sold: 1 });
  expect(world.ledger.account("wallet").holdings()).toMatchObject([{ size: 10 }, { conditionId, size: 10 }]);
});

test("flattening counts what was sold in part as such, and names what is left", async () => {
  const trading = startTrading({ accountMode: "live" });
  const { world, call } = trading;
  const order = draftOrder(trading, { size: 100_000 });
  world.ledger.account("wallet").deposit(100_000);
  const held = { conditionId: order.conditionId, side: "yes", action: "buy", size: 100_000 } as const;
  // Written straight into the ledger, since no book would sell that many contracts at once.
  world.ledger
    .account("wallet")
    .record({ ...held, orderId: null, origin: "manual", priceCents: 50, feeUsd: 0 });

  const { ok, message, ...flattened } = await call("terminalFlattenWallet", {});
  const [sale] = "results" in flattened ? flattened.results : [];
  const left = 100_000 - (sale?.soldSize ?? 0);
  expect(world.ledger.account("wallet").holdings()).toMatchObject([{ size: left }]);
  // The sale counts as ok by itself, but the whole does not, because contracts are left over.
  expect(ok).toBe(false);
  expect(message).toContain("Sold 0 of 1 position(s) and a part of 1 more");
  expect(sale).toMatchObject({ ok: true, message: expect.stringContaining(`${left} still yours`) });
});

test("a new starting balance keeps what was won or lost", async () => {
  const trading = startTrading();
  await place(trading, draftOrder(trading));
  const before = await trading.call("terminalPaperPortfolio", {});
  trading.world.applyConfig({ ...trading.world.config, terminalPaperBankrollUsd: 5000 });
  const after = await trading.call("terminalPaperPortfolio", {});
  expect(after.bankrollUsd).toBe(5000);
  // Raising the start from $1,000 to $5,000 adds exactly the difference of $4,000, so gains and
  // losses carry over. Only the reset below wipes them out.
  expect(after.equityUsd).toBeCloseTo((before.equityUsd ?? 0) + 4000, 2);
  await trading.call("terminalPaperReset", {});
  const fresh = { cashUsd: 5000, equityUsd: 5000, returnPct: 0, positions: [] };
  expect(await trading.call("terminalPaperPortfolio", {})).toMatchObject(fresh);
});

test("a newcomer finds a month of trading in both accounts", async () => {
  const { call, advance } = startTestWorld();
  const paper = await call("terminalPaperPortfolio", {});
  const paperOrders = await call("terminalPaperOrders", { limit: 200 });
  expect(paper.positions.length).toBeGreaterThan(1);
  const statuses = paperOrders.orders.map(({ status }) => status);
  expect(statuses).toEqual(expect.arrayContaining(["filled", "settled", "resting", "canceled"]));

  const { totals } = await call("terminalSettled", {});
  // The smallest of the four totals is above zero, so each kind of ending occurs at least once.
  expect(Math.min(totals.won, totals.lost, totals.closedOut, totals.bothSides)).toBeGreaterThan(0);
  const working = await call("terminalOrders", {});
  expect(new Set(working.orders.map(({ origin }) => origin))).toEqual(new Set(["unknown", "external"]));

  const isFromExchange = async () => (await call("terminalPortfolio", {})).venueBasisCount;
  // One position of the wallet was bought outside the application. Reconciling inserts its missing
  // record, and doing so again a minute later finds nothing new.
  expect(await isFromExchange()).toBe(1);
  expect(await call("terminalReconcile", {})).toMatchObject({ inserted: 1, complete: true });
  expect(await isFromExchange()).toBe(0);
  advance(MINUTE_MS);
  expect(await call("terminalReconcile", {})).toMatchObject({ inserted: 0 });
});
