/*
 * Checks the wallet's profit figures against an independent calculation. The fills are replayed
 * into lots at average cost, the settled rows say which lots paid out, and the sums must match
 * what the portfolio reports. It runs before and after reconciling, since that changes which fees
 * and cost bases are known.
 */
import { expect, test } from "vitest";
import type { Complete } from "#model/engine/maybe";
import type { LedgerFill } from "#model/engine/terminalPortfolio";
import { roundCents } from "../money/dollars";
import { startTestWorld } from "../testing/startTestWorld";

interface Lot {
  size: number;
  costUsd: number;
  soldPnlUsd: number;
}

const keyOf = ({ conditionId, side }: Pick<Complete<LedgerFill>, "conditionId" | "side">) =>
  `${conditionId} ${side}`;
const sum = (amounts: (number | null)[]) =>
  roundCents(amounts.reduce<number>((total, amount) => total + (amount ?? 0), 0));

/** Average cost, as anybody could work it out from the list. */
function replay(fills: Complete<LedgerFill>[]): Map<string, Lot> {
  const lots = new Map<string, Lot>();
  // The list has the newest fill first, but average cost depends on the order of trades, so the
  // replay starts from the oldest.
  for (const fill of fills.toReversed()) {
    const lot = lots.get(keyOf(fill)) ?? { size: 0, costUsd: 0, soldPnlUsd: 0 };
    lots.set(keyOf(fill), lot);
    const isBuy = fill.action === "buy";
    // A sale takes out its share of the cost as a negative amount: selling 5 of 10 contracts that
    // cost 4.00 gives -2.00. The average of the rest doesn't change.
    const costUsd = isBuy ? fill.costUsd : -roundCents((lot.costUsd * fill.size) / lot.size);
    lot.costUsd = roundCents(lot.costUsd + costUsd);
    lot.size += isBuy ? fill.size : -fill.size;
    // The cost is negative here, so adding it to the proceeds leaves the profit: 3.00 received and
    // -2.00 give 1.00.
    if (!isBuy) lot.soldPnlUsd += fill.costUsd + costUsd;
  }
  return lots;
}

test("the wallet's figures are those of its fills, to the cent", async () => {
  const { call } = startTestWorld({ seed: 3 });
  for (const isReconciled of [false, true]) {
    if (isReconciled) await call("terminalReconcile", {});
    const { fills } = await call("terminalFills", { limit: 10_000 });
    const wallet = await call("terminalPortfolio", {});
    const { rows } = await call("terminalSettled", {});
    const lots = replay(fills);
    const settled = rows.map((row) => {
      const { costUsd = 0, size = 0 } = lots.get(keyOf(row)) ?? {};
      // A winning contract pays one dollar, so 10 that cost 4.00 bring 6.00, and as losers they
      // bring -4.00.
      return (row.outcome === "won" ? size : 0) - costUsd;
    });
    const grossUsd = sum([...[...lots.values()].map(({ soldPnlUsd }) => soldPnlUsd), ...settled]);
    const feesUsd = sum(fills.map(({ feeUsd }) => feeUsd));
    expect(wallet).toMatchObject({
      realizedPnlUsd: grossUsd,
      realizedFeesUsd: feesUsd,
      realizedPnlNetUsd: roundCents(grossUsd - feesUsd),
      settledPnlUsd: sum(settled),
    });

    const open = wallet.positions.filter((position) => !position.settled);
    const known = open.filter(({ basisSource }) => basisSource === "ledger");
    // Before reconciling, exactly one open position has a basis from outside the ledger. It is
    // left out of the checks below, which compare with the fills.
    expect(open.length - known.length).toBe(isReconciled ? 0 : 1);
    for (const position of known) {
      const { size, costUsd } = lots.get(keyOf(position)) as Lot;
      expect(position.size).toBe(size);
      expect(position.avgCostCents).toBeCloseTo((costUsd / size) * 100, 6);
      expect(position.unrealizedPnlUsd).toBe(roundCents((position.valueUsd ?? 0) - costUsd));
    }
  }
});
