/*
 * Runs the position manager inside a whole simulated world and checks that its records, the
 * wallet's ledger and the orders on the exchange agree with each other. Tests open entries through
 * world.positions or place orders straight on the exchange, then move the clock by hand. Opening
 * only lists an entry: its order goes out 1.5 to 3 seconds later, so the clock has to advance
 * before a fill can be seen, and that gap is also where entries get withdrawn. Outcomes are read
 * from the emitted events, the records and the ledger.
 */
import { expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import type { Market } from "../markets/market";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { HOUR_MS, MINUTE_MS } from "../world/time";
import { isUnsettled } from "./positionRecord";

const live = { accountMode: "live", enableTrading: true, copyEnabled: true } as const;

/** A market in the middle that stays open for hours. */
function pickMarket({ world: { markets, now } }: TestWorld): Market {
  // The price range matters to the limits used below: with an ask between 30 and 70 cents, a buy
  // at 99 can take the offer, while buys at 2 or 25 stay on the book. Five hours to the close keep
  // the market from settling before a test moves the clock there itself.
  const isSuitable = (market: Market) => {
    const { askCents } = markets.quote(market, "yes");
    return market.closesAt - now() > 5 * HOUR_MS && askCents > 30 && askCents < 70;
  };
  // expect.fail never returns, so the result is a Market without undefined, and a world without a
  // suitable market fails here instead of further on.
  return markets.listOpen().find(isSuitable) ?? expect.fail("a market in the middle");
}

/** An entry that rests far below the market. */
function waitFor(market: Market) {
  return { source: "whale", market, side: "yes", contracts: 10, limitCents: 2, orderType: "GTC" } as const;
}

/**
 * A config passed in replaces `live` as a whole. A test that changes one setting of the live mode
 * has to spread `live` into it, and an empty object leaves the engine on its defaults.
 */
function start(config: Partial<AppConfig> = live): TestWorld & { market: Market } {
  // Tests read records() from its first entry and compare its full length, so the world must start
  // without positions from the past.
  const engine = startTestWorld({ config, pastDays: 0, rhythm: false });
  return { ...engine, market: pickMarket(engine) };
}

test("a copy is bought from the wallet, and selling a part by hand shrinks it", () => {
  const { world, market, advance, events } = start();
  world.positions.open({ source: "copy", market, side: "yes", contracts: 40, limitCents: 99 });
  // Six seconds are more than the longest delay before sending, 3 seconds, so the order has gone
  // out and its outcome is on the record.
  advance(6000);
  expect(events("position:new")).toMatchObject([{ status: "submitted", signalSource: "copy" }]);
  expect(events("position:update")).toMatchObject([{ status: "filled", filledContracts: 40 }]);

  const { conditionId } = market;
  const sale = { account: "wallet", origin: "manual", conditionId, side: "yes", action: "sell" } as const;
  // A selling limit of 1 cent accepts any bid. The manager follows updates of a position's own
  // order id only, and this sale has another, so the record has to shrink by way of the wallet: 40
  // - 10 leaves 30, and the next sale of 30 ends it.
  world.exchange.place({ ...sale, priceCents: 1, size: 10, orderType: "FAK" });
  expect(events("position:update").at(-1)).toMatchObject({ filledContracts: 30, resolved: false });
  world.exchange.place({ ...sale, priceCents: 1, size: 30, orderType: "FAK" });
  const sold = events("position:update").at(-1);
  expect(sold).toMatchObject({ resolved: true, outcomeCorrect: 0 });
  // One decimal means a tolerance of 0.05 USD between the record's result and the ledger's.
  expect(sold?.pnlUsd).toBeCloseTo(world.ledger.account("wallet").totals().realizedUsd, 1);
});

test("contracts bought by hand show up as the user's own, and end as the wallet's money does", async () => {
  const { world, market, advance, events, call } = start();
  const { conditionId } = market;
  const trade = { account: "wallet", origin: "manual", conditionId, side: "no", orderType: "FAK" } as const;
  world.positions.open({ source: "whale", market, side: "no", contracts: 11, limitCents: 99 });
  advance(6000);
  // The wallet now holds 11 + 25 = 36 NO contracts in one holding, but the list keeps two records,
  // because the 25 were not bought by the whale entry.
  world.exchange.place({ ...trade, action: "buy", priceCents: 99, size: 25 });
  expect(events("position:new").at(-1)).toMatchObject({
    signalSource: "external",
    filledContracts: 25,
    edgePts: null,
  });
  // This sale cuts across both records: 32 is more than either holds, and 36 - 32 = 4 contracts
  // remain for the settlement.
  world.exchange.place({ ...trade, action: "sell", priceCents: 1, size: 32 });
  // The sale was already carried over when it filled, so a sync on request finds nothing left to
  // correct.
  expect(await call("runOnce", { action: "syncPositions" })).toMatchObject({
    summary: expect.stringContaining("0 changed"),
  });
  // Settlement runs in an upkeep once a second, hence the extra second after the close.
  advance(market.closesAt - world.now() + 1000);
  const results = world.positions.records().map(({ resolved, pnlUsd }) => (resolved ? pnlUsd : null));
  expect(results).toHaveLength(2);
  // A record that is unresolved or has no result turns the sum into NaN, which fails the
  // comparison. Counting it as zero would hide it.
  const sumUsd = results.reduce<number>((sum, usd) => sum + (usd ?? Number.NaN), 0);
  expect(sumUsd).toBeCloseTo(world.ledger.account("wallet").totals().realizedUsd, 6);
});

test("contracts of an engine's order that no position waited for are found in the wallet", () => {
  const { world, market, advance } = start();
  advance(6000);
  const { conditionId } = market;
  const order = { account: "wallet", origin: "main", conditionId, side: "yes", action: "buy" } as const;
  // Placed straight on the exchange under an engine's origin, so no record carries this order id
  // and the update handler has nothing to change. The contracts are listed only once the wallet is
  // compared with the records, which the following minute leaves time for.
  world.exchange.place({ ...order, priceCents: 99, size: 10, orderType: "FAK" });
  advance(MINUTE_MS);
  expect(world.positions.listOpen()).toMatchObject([{ conditionId, filledContracts: 10 }]);
});

test("what is bought of one side in parts is one position, and the account tells of each fill at once", async () => {
  const { world, market, advance, events, call } = start();
  const { conditionId } = market;
  const buy = { account: "wallet", origin: "manual", conditionId, side: "yes", action: "buy" } as const;
  for (const size of [10, 30]) {
    world.exchange.place({ ...buy, priceCents: 99, size, orderType: "FAK" });
    // A tenth of a second is shorter than the one-second upkeep, so the account update has to come
    // from the fill itself.
    advance(100);
    const { cashUsd } = world.ledger.account("wallet").totals();
    expect(events("account:update").at(-1)).toMatchObject({ cashUsd, openCount: 1 });
  }
  expect(events("account:update")).toHaveLength(2);
  const [position, ...others] = await call("positions", {});
  expect(others).toEqual([]);
  const holding = world.ledger.account("wallet").holding(conditionId, "yes");
  expect(position).toMatchObject({ filledContracts: 40, costUsd: holding?.costUsd });
});

test.each(["wallet", "paper"] as const)(
  "a market that resolves pays the %s once, says so, and stays listed with its result",
  async (account) => {
    const { world, market, advance, events, call } = start(account === "wallet" ? live : {});
    const { conditionId } = market;
    const order = {
      account,
      origin: "manual",
      conditionId,
      action: "buy",
      priceCents: 99,
      size: 20,
    } as const;
    // Holding 20 of both sides makes the payout independent of the result: one side wins and pays
    // 20 × 1 USD, the other pays nothing. Cash is read after both purchases, so it must grow by
    // exactly 20.
    for (const side of ["yes", "no"] as const) world.exchange.place({ ...order, side, orderType: "FAK" });
    const { cashUsd } = world.ledger.account(account).totals();
    advance(market.closesAt - world.now() + 100);

    const isWallet = account === "wallet";
    const portfolio = isWallet
      ? await call("terminalPortfolio", {})
      : await call("terminalPaperPortfolio", {});
    expect(portfolio).toMatchObject({ cashUsd: cashUsd + 20, totalValueUsd: 0 });
    const winner = world.markets.outcome(market);
    const listed = portfolio.positions.map(
      ({ side, settled, resolvedOutcome, valueUsd, unrealizedPnlUsd }) => {
        expect({ settled, resolvedOutcome, valueUsd }).toEqual({
          settled: true,
          resolvedOutcome: winner,
          valueUsd: 0,
        });
        return [side, unrealizedPnlUsd];
      },
    );
    // The checks inside the map run once per listed position, so an empty list would pass them
    // all. The length rules that out.
    expect(listed).toHaveLength(2);

    await call("account", {});
    advance(5000);
    const told = events("position:update").filter(({ status }) => status === "settled");
    // Equality with the two listed results also catches a settlement that is announced twice. The
    // paper account's trades have no records here, so nothing may be announced for them.
    expect(told.map(({ direction, pnlUsd }) => [direction, pnlUsd]).sort()).toEqual(
      isWallet ? listed.sort() : [],
    );
  },
);

test("an order that nobody fills expires, and cancelling takes back every one that waits", async () => {
  const { world, market, advance, call } = start({ ...live, orderExpirationSec: 60 });
  const patient = waitFor(market);
  world.positions.open(patient);
  advance(10_000);
  expect(world.exchange.working("wallet")).toHaveLength(1);
  // Age counts from the opening, not from the sending: 10 + 60 = 70 seconds is past the limit of
  // 60. Nothing was filled, so the record becomes expired.
  advance(MINUTE_MS);
  expect(world.exchange.working("wallet")).toEqual([]);

  world.positions.open(patient);
  advance(10_000);
  // Opened right before the cancelling, this entry has no order yet, while the previous one rests
  // on the book. The count of 2 is one working order plus one unsent entry.
  world.positions.open(patient);
  expect(await call("cancelAllOpen", {})).toEqual({ canceled: 2 });
  // The delayed sending of the third entry still comes due in this time. It finds the record no
  // longer unsent and stops there.
  advance(10_000);
  const statuses = world.positions.records().map(({ status }) => status);
  expect(statuses).toEqual(["expired", "canceled", "canceled"]);
  expect(world.ledger.account("wallet").fills()).toEqual([]);
});

test.each<[what: string, changes: Partial<AppConfig>]>([
  ["the engine is switched off", { enableTrading: false }],
  ["the application goes to Paper", { accountMode: "paper" }],
])("when %s, its entries are taken back, and the user's own order stays", (_, changes) => {
  const { world, advance } = start();
  const offerOf = ({ conditionId }: Market) => world.exchange.book(conditionId, "yes")?.asks[0];
  const isSmall = (market: Market) =>
    market.closesAt - world.now() > HOUR_MS && (offerOf(market)?.notionalUsd ?? 0) < 500;
  const market = world.markets.listOpen().find(isSmall) ?? expect.fail("a market with a small offer");
  const { conditionId } = market;
  const { size = 0, priceCents = 0 } = offerOf(market) ?? {};
  const entry = waitFor(market);
  // Asking for 10 more than the best offer holds, at exactly its price, fills `size` contracts and
  // leaves 10 resting, which gives a partly filled entry.
  world.positions.open({ ...entry, contracts: size + 10, limitCents: priceCents });
  world.positions.open(entry);
  const order = { account: "wallet", origin: "manual", conditionId, side: "yes", action: "buy" } as const;
  world.exchange.place({ ...order, priceCents: 2, size: 10, orderType: "GTC" });
  advance(4000);
  expect(world.exchange.working("wallet")).toHaveLength(3);
  // Still unsent when the config changes, and its limit of 99 would buy at once if it were sent.
  // The unchanged fills after ten seconds show that it never was.
  world.positions.open({ ...entry, limitCents: 99 });

  world.applyConfig({ ...world.config, ...changes });
  expect(world.exchange.working("wallet")).toMatchObject([{ origin: "manual" }]);
  const bought = world.ledger.account("wallet").fills();
  advance(10_000);
  expect(world.ledger.account("wallet").fills()).toEqual(bought);
  expect(world.positions.records()).toMatchObject([
    { status: "partial", filledContracts: size },
    { status: "canceled" },
    { status: "canceled" },
  ]);
});

// The first row sits exactly on the bounds: a limit of 25 with a maximum of 25, and an edge of 8
// with a minimum of 8, are still allowed, and momentum is another engine's switch. A maximum of 24
// is one cent too low for the same entry.
test.each<[waiting: number, changes: Partial<AppConfig>]>([
  [1, { tradeMomentum: false, maxEntryPriceCents: 25, minEdgePtsWhale: 8 }],
  [0, { tradeWhales: false }],
  [0, { allowedCategories: [] }],
  [0, { maxEntryPriceCents: 24 }],
  [0, { tradingHoursEnabled: true, tradingDays: [] }],
])("%i entries go on waiting on the book with %j", (waiting, changes) => {
  const { world, market, advance } = start();
  world.positions.open({ ...waitFor(market), limitCents: 25, edgePts: 8, confidence: 60 });
  advance(4000);
  expect(world.exchange.working("wallet")).toHaveLength(1);
  world.applyConfig({ ...world.config, ...changes });
  advance(1000);
  expect(world.exchange.working("wallet")).toHaveLength(waiting);
});

test("what an entry may be is asked again when it is sent, in Live and in Paper", () => {
  for (const accountMode of ["live", "paper"] as const) {
    const { world, market, advance } = start({ accountMode, enableTrading: true });
    const entry = { source: "whale", market, side: "yes", contracts: 100, limitCents: 99 } as const;
    // The plan is asked for when the entry is executed. A text refuses it, and mostUsd caps its
    // cost: 100 contracts at 30 to 70 cents cost 30 to 70 USD, so 10 cuts the order down, and 1
    // leaves less than the smallest order.
    const plans = ["too dear by now", { ...entry, mostUsd: 10 }, { ...entry, mostUsd: 1 }];
    for (const plan of plans) world.positions.open({ ...entry, plan: () => plan });
    advance(4000);
    const [refused, cut, tooSmall] = world.positions.records();
    expect([refused?.filledContracts, tooSmall?.filledContracts]).toEqual([0, 0]);
    expect(cut?.costUsd).toBeGreaterThan(9);
    expect(cut?.costUsd).toBeLessThanOrEqual(10);
    // Refused entries must not stay open in either mode. A live one ends as canceled, while a
    // simulated one is marked resolved, since its status is what tells it from real money.
    expect(world.positions.listCurrent().filter(isUnsettled)).toEqual([cut]);
  }
});

test("an entry that is larger than the balance buys what the balance pays for, at its limit and with the fee", () => {
  const { world, market, advance } = start();
  const balanceUsd = world.exchange.freeCashUsd("wallet");
  // With 1000 USD this asks for 4000 contracts, or 3200 USD at the limit. At 80 cents the balance
  // pays for 1250 before the fee, so the target is cut but still lies above 1000.
  world.positions.open({ source: "copy", market, side: "yes", contracts: balanceUsd * 4, limitCents: 80 });
  advance(4000);
  const [position] = world.positions.records();
  expect(position?.targetContracts).toBeGreaterThan(balanceUsd);
  expect(position?.filledContracts).toBeGreaterThan(0);
});

test.each([
  ["live", "Sold"],
  ["paper", "Simulated selling"],
] as const)("a profit is taken by itself in %s, and the log says so once", async (accountMode, words) => {
  const config = { ...live, accountMode, takeProfitPct: 0.05, tradeWhales: false, tradeMomentum: false };
  const engine = startTestWorld({ config, pastDays: 0 });
  const { world, advanceUntil, logs } = engine;
  const market = pickMarket(engine);
  // Executing an entry does not consult the engine switches, so this one is bought although
  // tradeWhales is off.
  world.positions.open({ source: "whale", market, side: "yes", contracts: 20, limitCents: 99 });
  await advanceUntil(() => world.positions.records().every(({ resolved }) => resolved), 5000);
  expect(world.positions.records()[0]?.pnlUsd).toBeGreaterThan(0);
  // The count of 20 in the text requires one sale of the whole position, and the length of 1 rules
  // out a second message from a repeated exit.
  expect(logs.filter(({ msg }) => msg.startsWith(`${market.ticker}: ${words} 20 YES for $`))).toHaveLength(1);
});

test("flatten sells what is held, and a switch to Paper stops orders on their way", async () => {
  const { world, market, advance, call } = start();
  world.positions.open({ source: "whale", market, side: "yes", contracts: 20, limitCents: 99 });
  advance(6000);
  world.positions.open({ source: "whale", market, side: "no", contracts: 20, limitCents: 99 });
  // The switch comes before the NO entry is sent, so that entry is canceled. The YES contracts are
  // real and stay in the wallet, but flatten covers the current mode only and closes none of them
  // in Paper.
  world.applyConfig({ ...world.config, accountMode: "paper" });
  advance(6000);
  expect(world.positions.records().at(-1)).toMatchObject({ status: "canceled", filledContracts: 0 });
  expect(await call("flatten", {})).toEqual({ closed: 0 });

  world.applyConfig({ ...world.config, accountMode: "live" });
  expect(await call("flatten", {})).toEqual({ closed: 1 });
  expect(world.ledger.account("wallet").holdings()).toEqual([]);
});

test("what is too much for the best bid is sold bit by bit, and contracts that a resting order offers stay", async () => {
  const { world, market, advance } = start();
  const wallet = world.ledger.account("wallet");
  wallet.deposit(1e6);
  const { conditionId } = market;
  // close sells at the best bid's price, so one call can take only what is bid there. Three times
  // that size needs several calls, and the deposit keeps the balance from cutting the purchase.
  const contracts = 3 * (world.exchange.book(conditionId, "yes")?.bids[0]?.size ?? 0);
  world.positions.open({ source: "copy", market, side: "yes", contracts, limitCents: 99 });
  advance(6000);
  const offer = { account: "wallet", origin: "manual", conditionId, side: "yes", action: "sell" } as const;
  world.exchange.place({ ...offer, priceCents: 99, size: 10, orderType: "GTC" });
  const [position] = world.positions.records();
  const id = position?.id ?? 0;
  expect(world.positions.close(id)).toBe(false);
  expect(world.positions.records()[0]?.filledContracts).toBeLessThan(contracts);
  expect(world.positions.records()[0]?.filledContracts).toBe(wallet.holding(conditionId, "yes")?.size);
  // Repeated calls sell down to the 10 contracts that the resting offer has reserved. From then on
  // close finds no free size and returns without placing an order, which is why no order ends with
  // an error.
  for (let sale = 0; sale < 20; sale += 1) world.positions.close(id);
  expect(world.positions.records()).toMatchObject([{ filledContracts: 10, resolved: false }]);
  expect(world.exchange.orders("wallet").filter(({ error }) => error)).toEqual([]);
});

test("once contracts of a partly filled entry are sold, the rest of it is taken back", async () => {
  for (const sellsAll of [false, true]) {
    // An expiration of 0 turns expiry off, so only the sale can end the rest of the entry.
    const { world, market, advance } = start({ ...live, orderExpirationSec: 0 });
    const wallet = world.ledger.account("wallet");
    wallet.deposit(1e6);
    const { conditionId } = market;
    const [ask] = world.exchange.book(conditionId, "yes")?.asks ?? [];
    if (!ask) throw new Error("Somebody should sell");
    const entry = { source: "whale", market, side: "yes", orderType: "GTC" } as const;
    // Nine times the best offer, at most one cent above it, is meant to outrun what is on sale, so
    // that part fills and the rest waits on the book.
    world.positions.open({ ...entry, contracts: 9 * ask.size, limitCents: ask.priceCents + 1 });
    advance(6000);
    const held = wallet.holding(conditionId, "yes")?.size ?? 0;
    expect(world.exchange.working("wallet")).toMatchObject([{ filledSize: held }]);
    const sale = { account: "wallet", origin: "manual", conditionId, side: "yes", action: "sell" } as const;
    const size = sellsAll ? held : 10;
    world.exchange.place({ ...sale, priceCents: 1, size, orderType: "FAK" });
    // The clock has not moved since the sale, so the rest must be canceled as part of handling the
    // fill. Otherwise it could go on buying contracts for a position that is being sold.
    expect(world.exchange.working("wallet")).toEqual([]);
    expect(world.positions.records()).toMatchObject([
      sellsAll ? { resolved: true } : { filledContracts: held - 10, resolved: false },
    ]);
  }
});
