/*
 * Runs whole simulated engines and compares what their calls and events report. The first test
 * lets the bot trade in live mode and, after each stretch of time, runs a table of named checks
 * that reach the same figure by different routes. The others check the bot's pace, that Paper
 * leaves the wallet alone, and that nothing is opened without the trading switch. Time moves by
 * advance, so minutes of trading need no waiting.
 */
import { expect, test } from "vitest";
import type { Maybe } from "#model/engine/maybe";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { MINUTE_MS } from "./time";

/** Every place that shows a figure has to show the same one; each line is checked again and again. */
const agreements: Record<string, (engine: TestWorld) => Promise<void>> = {
  "the account is its cash and its positions, and its result what was won and lost": async ({
    world,
    call,
  }) => {
    const account = await call("account", {});
    const { totalUsd, depositedUsd, realizedUsd, unrealizedUsd } = world.ledger.account("wallet").totals();
    expect(account.cashUsd + account.portfolioUsd).toBeCloseTo(account.totalUsd, 2);
    // Money paid in plus results, settled and open, must make up the whole account. With 1,500
    // paid in, 40 realised and -10 unrealised, the total is 1,530.
    expect(depositedUsd + realizedUsd + unrealizedUsd).toBeCloseTo(totalUsd, 2);
    expect(account.alltimePnlUsd).toBeCloseTo(totalUsd - depositedUsd, 2);
    expect(await call("dataUserPnl", { interval: "max" })).toMatchObject({
      economic_pnl: account.alltimePnlUsd,
      realized_pnl: realizedUsd,
    });
    // Compared exactly, not roughly: the chart's last point has to be the very total that the
    // account shows.
    expect((await call("pnlSeries", { sinceHours: 24 })).at(-1)?.totalUsd).toBe(account.totalUsd);
  },
  "the runs, from the first of the past to this one, add up to the result of all time": async ({ call }) => {
    const { runs } = await call("botRuns", {});
    // A run without a result yet counts as 0.
    const pnlUsd = runs.reduce((sum, run) => sum + (run.pnlUsd ?? 0), 0);
    expect((await call("account", {})).alltimePnlUsd).toBeCloseTo(pnlUsd, 2);
  },
  "the positions hold what the wallet holds, at the markets' prices": async ({ world, call }) => {
    const open = (await call("positions", { limit: 2000 })).filter(
      (position) => !position.resolved && position.status === "filled",
    );
    // Prices are in cents, so 50 contracts at 40 cents are worth 20 dollars. The sum over many
    // positions is compared to within 0.05 dollars.
    const valueUsd = open.reduce((sum, p) => sum + (p.filledContracts * (p.markPriceCents ?? 0)) / 100, 0);
    expect(valueUsd).toBeCloseTo((await call("account", {})).portfolioUsd, 1);
    const heldSize = world.ledger
      .account("wallet")
      .holdings()
      .reduce((sum, { size }) => sum + size, 0);
    // Sizes are compared far more tightly than values, since no price or rounding to cents enters
    // into them.
    expect(open.reduce((sum, { filledContracts }) => sum + filledContracts, 0)).toBeCloseTo(heldSize, 6);
  },
  "settled positions and crypto bets add up to what the wallet realised": async ({ world, call }) => {
    // Dry runs move no money in the wallet, so they are left out.
    const real = world.positions.records().filter(({ status }) => status !== "dry_run");
    const { rows: bets } = await call("c15History", { limit: 2000 });
    const realizedUsd = [
      ...real.map(({ resolved, pnlUsd, feeUsd }) => (resolved ? (pnlUsd ?? 0) : -feeUsd)),
      ...bets.map(({ pnlUsd }) => pnlUsd ?? 0),
    ].reduce((sum, usd) => sum + usd, 0);
    expect(realizedUsd).toBeCloseTo(world.ledger.account("wallet").totals().realizedUsd, 2);
  },
  "list, market, book, chart and tape show one price": async ({ world, call }) => {
    const { rows } = await call("terminalDiscover", { column: "closing", limit: 500, filters: {} });
    // Takes rows 0, 29, 58 and so on, at most 18 of 500, because each one costs several calls.
    for (const row of rows.filter((_, index) => index % 29 === 0)) {
      const { conditionId } = row;
      const book = await call("terminalBook", { conditionId, side: "yes" });
      const otherBook = await call("terminalBook", { conditionId, side: "no" });
      const history = await call("terminalHistory", { conditionId, side: "yes", interval: "1h" });
      expect(row).toMatchObject({ probability: book.midCents, bid: book.bestBid, ask: book.bestAsk });
      // The two books mirror each other: a bid for yes at 40 cents is an offer of no at 60, with
      // the same size, and the two prices add up to 100.
      expect(book.bids[0]?.size).toBe(otherBook.asks[0]?.size);
      expect((book.bestBid ?? 0) + (otherBook.bestAsk ?? 0)).toBeCloseTo(100, 6);
      // The chart must end at the present second with the price in the list.
      expect(history.points.at(-1)).toEqual({ t: Math.floor(world.now() / 1000), p: row.probability });
      const { trades } = await call("terminalTape", { conditionId, limit: 3 });
      for (const { ts, side, priceCents } of trades) {
        const market = world.markets.find(conditionId);
        // Each trade on the tape has to carry the ask of its side at the trade's own time. An
        // unknown market gives undefined and fails here too.
        expect(market && world.markets.quote(market, side, Date.parse(ts)).askCents).toBe(priceCents);
      }
    }
  },
};

test("figures agree wherever they are shown, while the bot trades", async () => {
  const engine = startTestWorld({
    config: {
      enableTrading: true,
      accountMode: "live",
      unlimitedDailyNewPositions: true,
      stopLossOnDay: 0,
    },
  });
  for (let round = 0; round < 4; round += 1) {
    // The extra 0, 1,111, 2,222 and 3,333 milliseconds keep the checks from falling on the same
    // point of the engine's timers in each round.
    engine.advance(7 * MINUTE_MS + round * 1111);
    for (const [name, check] of Object.entries(agreements)) {
      // Names the broken agreement and its round, and keeps the failed assertion as the cause.
      await check(engine).catch((error) => {
        throw new Error(`${name} (round ${round})`, { cause: error });
      });
    }
  }
});

test("without daily limits the bot keeps a quick rhythm", () => {
  const engine = startTestWorld({
    config: { enableTrading: true, accountMode: "live", stopLossOnDay: 0, unlimitedDailyNewPositions: true },
  });
  engine.advance(12 * MINUTE_MS);
  // Signals arrive singly or in batches; sorting by id restores one sequence.
  const signals = [
    ...engine.events("signal:new"),
    ...engine.events("signal:batch").flatMap((batch) => batch.signals),
  ].sort((a, b) => a.id - b.id);
  const opened = engine.events("position:new");
  const updates = engine.events("position:update");
  // A missing date gives NaN, which fails each of the comparisons below.
  const secondsBetween = (from: string, to: Maybe<string>) =>
    (Date.parse(to ?? "") - Date.parse(from)) / 1000;

  for (const [index, signal] of signals.entries()) {
    const next = signals[index + 1];
    // Just neighbours with consecutive ids are compared, so a gap in the ids is not taken for a
    // slow rhythm.
    if (next?.id === signal.id + 1) {
      expect(secondsBetween(signal.createdAt, next.createdAt)).toBeGreaterThanOrEqual(10);
      expect(secondsBetween(signal.createdAt, next.createdAt)).toBeLessThanOrEqual(20);
    }
  }
  const traded = signals.filter((signal) => signal.traded);
  // More than 15 and fewer than 50 of 100 signals have to lead to a trade.
  expect(traded.length / signals.length).toBeGreaterThan(0.15);
  expect(traded.length / signals.length).toBeLessThan(0.5);

  for (const signal of traded) {
    // The first event of a position must already show it as submitted, within a second of its
    // signal.
    const position = opened.find(({ signalId }) => signalId === signal.id);
    expect(position?.status).toBe("submitted");
    expect(secondsBetween(signal.createdAt, position?.createdAt ?? null)).toBeLessThanOrEqual(1);
  }
  // Limited to positions opened by this run's signals, so older ones that settle meanwhile do not
  // count.
  const settled = updates.filter(
    ({ resolved, signalId }) => resolved && traded.some(({ id }) => id === signalId),
  );
  expect(settled.length).toBeGreaterThan(5);
  for (const position of settled) {
    expect(secondsBetween(position.createdAt, position.resolvedAt)).toBeLessThan(125);
    expect(secondsBetween(position.createdAt, position.resolvedAt)).toBeGreaterThan(30);
  }
  const [firstAccount] = engine.events("account:update");
  // A size of 1 proves both that updates were sent and that they all belong to one run.
  expect(new Set(engine.events("account:update").map(({ sessionRunId }) => sessionRunId)).size).toBe(1);
  expect(firstAccount?.sessionBaselineUsd).toBeGreaterThan(0);
});

test("in Paper the engines only practise, and the wallet stays as it is", async () => {
  // Without an invented past, any fill in the wallet would have to come from this run.
  const engine = startTestWorld({ config: { enableTrading: true }, pastDays: 0 });
  engine.advance(30 * MINUTE_MS);
  const positions = await engine.call("positions", { limit: 500 });
  expect(positions.length).toBeGreaterThan(20);
  expect(new Set(positions.map(({ status }) => status))).toEqual(new Set(["dry_run"]));
  // Practice positions do win, yet the account below still shows no wins and no result.
  expect(positions.some(({ outcomeCorrect }) => outcomeCorrect === 1)).toBe(true);
  expect(engine.world.ledger.account("wallet").fills()).toEqual([]);
  expect(await engine.call("account", {})).toMatchObject({ sessionPnlUsd: 0, wins: 0, openCount: 0 });
});

test("without its switch the main engine only watches", () => {
  const engine = startTestWorld({ pastDays: 0 });
  engine.advance(5 * MINUTE_MS);
  // Signals must keep coming, or the absence of positions would prove nothing.
  expect(engine.events("signal:batch").length).toBeGreaterThan(3);
  expect(engine.events("position:new")).toEqual([]);
});
