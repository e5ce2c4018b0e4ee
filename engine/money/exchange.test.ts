/*
 * Drives the exchange of a simulated world and checks orders, cash and holdings together. Each
 * test gets a fresh world, a mid-priced market and its ask at that moment. Tests vary one base
 * order, and where time matters they move the world's clock before reading the orders again.
 */
import { beforeEach, describe, expect, test } from "vitest";
import type { Market } from "../markets/market";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { DAY_MS, MINUTE_MS } from "../world/time";
import { takerFeeUsd } from "./dollars";
import { draftOrder, type ExchangeRequest } from "./exchangeOrder";

let engine: TestWorld;
let market: Market;
let askCents: number;

beforeEach(() => {
  engine = startTestWorld({ pastDays: 0, rhythm: false });
  const { markets } = engine.world;
  // A mid between 30 and 70 cents leaves room on both sides: limits of 1 and 99 cents lie far from
  // the price, so they either surely rest or surely cross.
  const isCalm = (found: Market) => {
    const { midCents } = markets.quote(found, "yes");
    return midCents > 30 && midCents < 70 && found.closesAt - found.opensAt > DAY_MS;
  };
  market = markets.listOpen().find(isCalm) ?? expect.fail("a market in the middle");
  askCents = markets.quote(market, "yes").askCents;
});

/**
 * Reads the market and ask when called, so it has to run after the setup. At this limit a buy
 * reaches only the best level.
 */
function order(changes: Partial<ExchangeRequest> = {}): ExchangeRequest {
  return {
    account: "paper",
    origin: "manual",
    conditionId: market.conditionId,
    side: "yes",
    action: "buy",
    priceCents: askCents,
    size: 100,
    orderType: "FAK",
    ...changes,
  };
}

test("a marketable order pays what the book asks, its fee, and nothing more", () => {
  const { exchange, ledger } = engine.world;
  const [best, second] = exchange.book(market.conditionId, "yes")?.asks ?? [];
  if (!best || !second) throw new Error("The book should have two levels");
  ledger.account("paper").deposit(100_000);
  // Ten more than the best level holds forces the order into the second one; the limit of 99 lets
  // it go there.
  const size = best.size + 10;
  const placed = exchange.place(order({ size, priceCents: 99 }));

  // Weighted by size: 50 contracts at 40 cents and 10 at 41 average 2410 / 60, about 40.17 cents.
  const avgCents = (best.size * best.priceCents + 10 * second.priceCents) / size;
  expect(placed).toMatchObject({ status: "filled", filledSize: size });
  expect(placed.avgFillCents).toBeCloseTo(avgCents, 9);
  // The 101,000 is the opening 1000 plus the deposit.
  expect(ledger.account("paper").cashUsd()).toBeCloseTo(
    101_000 - (size * avgCents) / 100 - takerFeeUsd(size, avgCents),
    2,
  );
  // Now limited to the ask, the same size stops after the best level. FAK keeps that part and
  // drops the rest, while FOK takes nothing unless it can fill whole.
  const beyond = exchange.place(order({ size: best.size + 10 }));
  expect(beyond).toMatchObject({ status: "partial", filledSize: best.size, isWorking: false });
  expect(exchange.place(order({ size: best.size + 10, orderType: "FOK" }))).toMatchObject({ filledSize: 0 });
});

test("a resting order claims its cash, fills once the price has passed it, and pays no fee", () => {
  const { exchange, markets, now } = engine.world;
  // Quotes can be read for a later moment, so this looks up to ten minutes ahead, second by
  // second, for a market whose ask drops below a limit four cents under today's.
  const fall = markets.listOpen().flatMap((found) => {
    const limitCents = markets.quote(found, "yes").askCents - 4;
    for (let at = now(); limitCents > 20 && at < Math.min(found.closesAt, now() + 600_000); at += 1000) {
      if (markets.quote(found, "yes", at).askCents < limitCents) return [{ found, limitCents, at }];
    }
    return [];
  })[0];
  if (!fall) throw new Error("Some market should fall by four cents within minutes");
  const { limitCents, at } = fall;
  const { conditionId } = fall.found;
  const resting = exchange.place(order({ conditionId, priceCents: limitCents, orderType: "GTC" }));
  expect(resting).toMatchObject({ status: "resting", isWorking: true });
  // A hundred contracts at a limit of 46 cents claim 46 dollars, so the limit in cents is also the
  // claim in dollars.
  expect(exchange.freeCashUsd("paper")).toBe(1000 - limitCents);
  expect(exchange.place(order({ size: 1000, priceCents: 99 })).error).toContain("free");

  // Stops one second before the fall to show that the order still rests, then goes past it.
  engine.advance(at - now() - 1000);
  expect(exchange.working("paper")).toHaveLength(1);
  engine.advance(3000);
  expect(exchange.orders("paper").find(({ id }) => id === resting.id)).toMatchObject({
    status: "filled",
    avgFillCents: limitCents,
    feeUsd: 0,
  });
});

test("what a resting sale leaves free can be sold whole, down to the last tenth", () => {
  const { exchange } = engine.world;
  exchange.place(order({ size: 12.3 }));
  exchange.place(order({ action: "sell", size: 8, priceCents: 99, orderType: "GTC" }));
  // Compared exactly, since a float remainder above 4.3 would let through a size that isn't held.
  expect(exchange.freeSize("paper", market.conditionId, "yes")).toBe(4.3);
  const rest = order({ action: "sell", size: 4.3, priceCents: 1 });
  expect(exchange.place(rest)).toMatchObject({ status: "filled", filledSize: 4.3 });
});

test("a resting order that another's fill takes back buys no more, also when both fill at the same moment", () => {
  const { exchange, ledger } = engine.world;
  ledger.account("paper").deposit(1e7);
  // Far larger than the best level, so both orders fill in part and keep resting. The limit one
  // cent above the ask counts as passed at the next matching.
  const large = order({ size: 1e6, priceCents: askCents + 1, orderType: "GTC" });
  const [first, second] = [exchange.place(large), exchange.place(large)];
  // Added after both were placed, so it first runs during matching: the fill of the first cancels
  // the second while the loop is still under way.
  ledger.onFill((_, { orderId }) => orderId === first.id && exchange.cancel(second.id));
  exchange.matchResting();
  // Newest first, so the second order comes before the first.
  const [taken, filled] = exchange.orders("paper");
  expect(filled?.filledSize).toBeGreaterThan(first.filledSize);
  // Equal to its state after placing except for the cancellation, which proves that no further
  // contracts were bought.
  expect(taken).toEqual({ ...second, status: "canceled", isWorking: false });
});

test("a resting order ends with its market", () => {
  const { exchange, markets, now } = engine.world;
  const soon = markets.listOpen().find(({ closesAt }) => closesAt - now() < MINUTE_MS) ?? expect.fail();
  const { conditionId } = soon;
  exchange.place(order({ conditionId, priceCents: 1, size: 10, orderType: "GTC" }));
  // One second past the close, so that matching runs once more and finds the market shut.
  engine.advance(soon.closesAt - now() + 1000);
  expect(exchange.orders("paper")).toMatchObject([
    { status: "canceled", error: expect.stringMatching(/closed/) },
  ]);
  expect(exchange.place(order({ conditionId })).error).toMatch(/closed/);
});

test("a busy engine pushes out neither the user's orders nor one that still rests", () => {
  const { exchange, now } = engine.world;
  // One is the user's but finished, the other a script's but still resting, so each has a
  // different reason to be kept.
  const [{ id: placedId }, { id: restingId }] = [
    exchange.place(order({ size: 10 })),
    exchange.place(order({ size: 10, priceCents: 1, orderType: "GTC", origin: "script" })),
  ];
  // A draft isn't working, so these records count as finished and may be dropped.
  const busy = draftOrder(order({ origin: "script" }), now());
  const ids = exchange.record(Array.from({ length: 3000 }, () => busy)).map(({ id }) => id);
  const kept = exchange.orders("paper").map(({ id }) => id);
  expect(kept).toEqual(expect.arrayContaining([placedId, restingId, ids.at(-1)]));
  expect(kept.length).toBeLessThan(1000);
});

describe("what can't be sent is refused with a reason", () => {
  // NaN has its own row because every comparison with it is false, so a plain "less than the
  // minimum" check would let it pass.
  test.each<[string, Partial<ExchangeRequest>, RegExp]>([
    ["an unknown market", { conditionId: "0x12" }, /does not list/],
    ["a price outside the book", { priceCents: 100 }, /price/],
    ["a tiny order", { size: 2 }, /smallest/],
    ["a size that is no number", { size: Number.NaN }, /smallest/],
    ["more than the cash", { size: 1_000_000 }, /free/],
    ["contracts that are not held", { action: "sell", size: 10 }, /can sell 0/],
    ["the wallet while the app is in Paper", { account: "wallet" }, /Paper/],
  ])("%s", (_, changes, reason) => {
    const placed = engine.world.exchange.place(order(changes));
    expect(placed).toMatchObject({ status: "rejected", filledSize: 0, error: expect.stringMatching(reason) });
    // The estimate has to give the same reason beforehand as placing does.
    expect(engine.world.exchange.estimate(order(changes)).blockers.join()).toMatch(reason);
    // A refusal moves no money: the account still has its opening 1000.
    expect(engine.world.ledger.account("paper").totals().totalUsd).toBe(1000);
  });
});
