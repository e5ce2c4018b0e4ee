/*
 * Trades on one account at a time and compares what it reports with sums worked out by another
 * route. The first test sends seeded random orders through the exchange. The second writes fills
 * straight into a ledger with its own clock, enough of them that old days get added up. The last
 * one tries the limits of cash and contracts.
 */
import { expect, test } from "vitest";
import { startTestWorld } from "../testing/startTestWorld";
import { RandomSource } from "../world/randomSource";
import { DAY_MS, lastMidnight, MINUTE_MS } from "../world/time";
import { createLedger } from "./createLedger";
import { roundCents } from "./dollars";
import type { AccountFigures, AccountTotals } from "./ledger";

/** Whatever was put in, won, lost and not yet decided is all there is. */
function checkSum({
  totalUsd,
  cashUsd,
  positionsUsd,
  depositedUsd,
  realizedUsd,
  unrealizedUsd,
}: AccountTotals) {
  expect(cashUsd + positionsUsd).toBeCloseTo(totalUsd, 2);
  expect(depositedUsd + realizedUsd + unrealizedUsd).toBeCloseTo(totalUsd, 2);
}

test("an account adds up to the cent, whatever is bought, sold, settled, put in and forgotten", () => {
  const { world, advance } = startTestWorld({ pastDays: 0, rhythm: false });
  const random = new RandomSource(42);
  const account = world.ledger.account("paper");
  const remembered: { at: number; totalUsd: number }[] = [];

  for (let step = 0; step < 300; step += 1) {
    const market = random.pick(
      world.markets.pickEvent(random, world.now(), world.now(), world.now() + 9 * MINUTE_MS),
    );
    const held = random.chance(0.4) ? account.holdings()[0] : undefined;
    const { conditionId, side } = held ?? {
      conditionId: market.conditionId,
      side: random.pick(["yes", "no"]),
    };
    // Sold and bought again within one moment, too.
    const size = held ? (random.chance(0.5) ? held.size : Math.ceil(held.size / 3)) : random.whole(5, 30);
    const order = { account: "paper", origin: "manual", conditionId, side, size, orderType: "FAK" } as const;
    // The limits lie at the far ends, 0.1 to sell and 99.9 to buy, so that the price leaves room
    // for nearly any level.
    if (held) world.exchange.place({ ...order, action: "sell", priceCents: 0.1 });
    world.exchange.place({ ...order, action: "buy", priceCents: 99.9 });
    if (step === 100) account.deposit(250.25);

    checkSum(account.totals());
    if (random.chance(0.5)) advance(random.whole(1, 60) * 1000);
    // Starts after the deposit of step 100: a deposit carries no date, so earlier totals would
    // come back 250.25 higher. The clock moves on both sides because a fill at the very moment
    // counts towards it.
    if (step > 100 && step % 20 === 0) {
      advance(1);
      remembered.push({ at: world.now(), totalUsd: account.totals().totalUsd });
      advance(1);
    }
  }
  expect(account.closed().length).toBeGreaterThan(50);
  expect(account.totalsAt(remembered.map(({ at }) => at))).toEqual(
    remembered.map(({ totalUsd }) => totalUsd),
  );

  const before = account.totals();
  const holdings = account.holdings();
  // The result of closed positions becomes part of what was put in, so cash and total must not
  // move.
  account.forgetClosed();
  checkSum(account.totals());
  expect(account.totals()).toMatchObject({ cashUsd: before.cashUsd, totalUsd: before.totalUsd });
  expect(account.holdings()).toEqual(holdings);
  expect(account.closed()).toEqual([]);
});

test("days whose fills were dropped keep their figures, and the curve its height", () => {
  const { world } = startTestWorld({ pastDays: 0 });
  const firstMidnight = lastMidnight(world.now());
  let now = firstMidnight;
  const account = createLedger({ ...world, now: () => now, bankrollUsd: () => 1500 }).account("wallet");
  // None of these markets closes during the nine days, so the results come from the trades below
  // alone.
  const lasting = world.markets.listOpen().filter(({ closesAt }) => closesAt > now + 12 * DAY_MS);
  const trade = { orderId: null, origin: "main", side: "yes", size: 20, feeUsd: 0.05 } as const;
  const midnights: number[] = [];
  const known: AccountFigures[] = [];
  let volumeUsd = 0;
  for (let day = 1; day <= 9; day += 1) {
    const { conditionId } = lasting[day] ?? expect.fail();
    for (let index = 0; index < 400; index += 1) {
      now += MINUTE_MS;
      account.record({ ...trade, conditionId, action: "buy", priceCents: 50 });
      account.record({ ...trade, conditionId, action: "sell", priceCents: 50 + (index % 3) });
      // Buying 20 at 50¢ is $10; selling them at 50, 51 or 52¢ is $10.00, $10.20 or $10.40.
      volumeUsd += 20 + 0.2 * (index % 3);
    }
    now = firstMidnight + day * DAY_MS;
    midnights.push(now);
    const { totalUsd, realizedUsd, feesUsd } = account.totals();
    known.push({ totalUsd, realizedUsd, feesUsd, volumeUsd: roundCents(volumeUsd) });
  }
  // Nine days of 800 fills make 7200, so passing needs most of them dropped.
  expect(account.fills().length).toBeLessThan(2500);
  // The older midnights are read from kept day figures, the latest ones from the fills.
  expect(account.figuresAt(midnights)).toEqual(known);
  expect(account.totalsAt([firstMidnight - DAY_MS])).toEqual([1500]);
});

test("nobody spends or sells more than there is", () => {
  const { world } = startTestWorld({ pastDays: 0 });
  const account = world.ledger.account("agent:ada");
  const { conditionId } = world.markets.listOpen()[0] ?? expect.fail();
  const trade = { orderId: null, origin: "ai", conditionId, side: "yes", priceCents: 50, feeUsd: 0 } as const;
  // 2001 contracts at 50¢ cost $1000.50, just over the $1000 in the account.
  expect(() => account.record({ ...trade, action: "buy", size: 2001 })).toThrow(/cash/);
  expect(() => account.record({ ...trade, action: "sell", size: 1 })).toThrow(/contracts/);
  account.record({ ...trade, action: "buy", size: 2000 });
  expect(account.cashUsd()).toBe(0);
  // Refused trades left no fill, so the one purchase is all that is counted.
  expect(account.reset()).toBe(1);
  expect(account.totals()).toMatchObject({ cashUsd: 1000, totalUsd: 1000 });
});
