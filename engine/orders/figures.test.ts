/*
 * Lets a seeded random user trade on paper and live, and checks the books after each step.
 * actAtRandom() previews one sale or purchase, confirms it and compares the result with the
 * preview; the test then rebuilds the cash from fills and payouts. At the end, the figures of
 * separate replies must agree with each other.
 */
import { expect, test } from "vitest";
import { clamp } from "#model/values/clamp";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { RandomSource } from "../world/randomSource";
import { MINUTE_MS } from "../world/time";

/**
 * Rounds to the cent, so that floating-point residue doesn't upset the exact toBe comparisons.
 */
function sum(amounts: number[]): number {
  return Math.round(amounts.reduce((total, amount) => total + amount, 0) * 100) / 100;
}

async function actAtRandom({ world, call }: TestWorld, random: RandomSource, paper: boolean): Promise<void> {
  const portfolio = await call(paper ? "terminalPaperPortfolio" : "terminalPortfolio", {});
  const held = portfolio.positions.filter(({ settled }) => !settled);
  if (held.length > 0 && random.chance(0.35)) {
    const { conditionId, side, size } = random.pick(held);
    const order = { conditionId, side, maxSlippageCents: random.whole(0, 10) };
    const preview = await call("terminalSellPreview", {
      order: random.chance(0.5) ? order : { ...order, size: random.whole(1, Math.ceil(size)) },
    });
    // The sale repeats the size and proceeds that the preview gave, as a user who confirms would;
    // null figures become 0.
    const confirmed = { size: preview.fillableSize ?? 0, confirmUsd: preview.proceedsUsd ?? 0 };
    const result = await call("terminalSellPosition", { order: { ...order, ...confirmed } });
    // Holds both ways: a sale goes through exactly when its preview named no blocker.
    expect(result.ok).toBe(preview.blockers.length === 0);
    return;
  }
  const now = world.now();
  const soon = world.markets.pickEvent(random, now, now + MINUTE_MS, now + 60 * MINUTE_MS);
  const { conditionId } = random.pick(soon);
  const side = random.pick(["yes", "no"] as const);
  const touch = (await call("terminalBook", { conditionId, side })).bestAsk ?? 50;
  // The price runs from 4¢ below the best ask to 3¢ above it, so that some orders can fill at once
  // and others don't reach the ask.
  const order = {
    conditionId,
    side,
    action: "buy" as const,
    priceCents: clamp(touch + random.whole(-4, 3), 0.1, 99.9),
    size: random.whole(5, 60),
    orderType: random.pick(["FAK", "GTC", "FOK"] as const),
    paper,
  };
  const preview = await call("terminalPreview", { order: { ...order, confirmUsd: 0 } });
  const confirmed = { ...order, confirmUsd: preview.costUsd ?? 0 };
  const result = await call(paper ? "terminalPaperPlace" : "terminalPlace", { order: confirmed });
  // One way only, unlike the sale: nothing is claimed here about an order without blockers.
  if (preview.blockers.length > 0) expect(result).toMatchObject({ ok: false, status: "rejected" });
  expect(result.avgPriceCents ?? 0).toBeLessThanOrEqual(preview.priceCents ?? 0);
}

test.each([
  ["paper", 1],
  ["paper", 2],
  ["live", 3],
  ["live", 4],
] as const)(
  "whatever the user trades in %s, all figures add up to the cent (%i)",
  async (accountMode, seed) => {
    const config = { accountMode, enableTrading: false };
    const practice = startTestWorld({ pastDays: 0, rhythm: false, seed, config });
    const { world, advance, call } = practice;
    const account = world.ledger.account(accountMode === "paper" ? "paper" : "wallet");
    const random = new RandomSource(seed);

    for (let step = 0; step < 120; step += 1) {
      await actAtRandom(practice, random, accountMode === "paper");
      advance(random.between(1000, 4 * MINUTE_MS));

      const { cashUsd, depositedUsd } = account.totals();
      const fills = account.fills();
      // Signed effect on the cash: $4 with a $0.05 fee is -4.05 for a purchase and +3.95 for a
      // sale.
      const traded = fills.map(
        (fill) => (fill.action === "buy" ? -fill.amountUsd : fill.amountUsd) - fill.feeUsd,
      );
      // A won contract pays one dollar; positions lost or sold out bring nothing further.
      const paidOut = account.closed().map(({ outcome, size }) => (outcome === "won" ? size : 0));
      expect(sum([depositedUsd, ...traded, ...paidOut])).toBe(cashUsd);
      expect(cashUsd).toBeGreaterThanOrEqual(0);
      for (const order of world.exchange.orders(account.name)) {
        // An order may fill in several parts, and those must add up to its filledSize.
        const filled = fills.filter(({ orderId }) => orderId === order.id).map(({ size }) => size);
        expect(sum(filled)).toBe(order.filledSize);
      }
    }
    expect(account.fills().length).toBeGreaterThan(40);

    if (accountMode === "paper") {
      const paper = await call("terminalPaperPortfolio", {});
      const { equityUsd, bankrollUsd, cashUsd, totalValueUsd, realizedPnlUsd, totalUnrealizedPnlUsd } = paper;
      // Equity is reached by two routes: cash plus value, and bankroll plus results.
      expect(equityUsd).toBe(sum([cashUsd ?? 0, totalValueUsd ?? 0]));
      expect(equityUsd).toBe(sum([bankrollUsd, realizedPnlUsd ?? 0, totalUnrealizedPnlUsd ?? 0]));
      expect(totalValueUsd).toBe(sum(paper.positions.map(({ valueUsd }) => valueUsd ?? 0)));
      return;
    }
    // Working orders could still fill during the wait and leave a position open.
    for (const { id } of world.exchange.working("wallet")) await call("terminalCancel", { orderId: id });
    advance(61 * MINUTE_MS);
    const { totals, rows } = await call("terminalSettled", {});
    const wallet = await call("terminalPortfolio", {});
    expect(totals.pnlUsd).toBe(wallet.realizedPnlNetUsd);
    // With nothing open any more, the result is simply the cash less what was put in.
    expect(totals.pnlUsd).toBe(sum([wallet.cashUsd ?? 0, -account.totals().depositedUsd]));
    expect(totals.feesUsd).toBe(wallet.realizedFeesUsd);
    expect(new Set(rows.map(({ conditionId, side }) => conditionId + side)).size).toBe(rows.length);
  },
);
