/*
 * Builds the snapshot of the paper account from the ledger's totals, its open holdings and its
 * settled sides. The settled sides are gathered once and used twice: only the fresh results are
 * appended to the positions, while the whole list enters the settlement result. The remaining
 * figures come straight from the totals, or are blank when no prices are to be had.
 */
import type { PaperPortfolio } from "#model/engine/terminalPortfolio";
import { percentOf, roundCents } from "../money/dollars";
import type { World } from "../world/world";
import { describeHolding } from "./describeHolding";
import { describeSettledHolding, isNewResult } from "./settledHolding";
import { listSettled } from "./settledSides";
import { sumSettlements } from "./walletPortfolio";

export function describePaper(world: World): PaperPortfolio {
  const paper = world.ledger.account("paper");
  const { cashUsd, positionsUsd, totalUsd, openCostUsd, unrealizedUsd, realizedUsd, depositedUsd } =
    paper.totals();
  // Offline, whatever depends on a market price is sent as null instead of a misleading zero.
  // Cash, open cost and realized results need no price and stay.
  const isPriced = !world.config.terminalOfflineMode;
  const settled = listSettled(world, "paper");
  return {
    positions: [
      ...paper.holdings().map((holding) => describeHolding(world, "paper", holding)),
      ...settled
        .filter((side) => isNewResult(world, side))
        .map((side) => describeSettledHolding(world, side)),
    ],
    walletReadable: true,
    cashUsd,
    bankrollUsd: depositedUsd,
    equityUsd: isPriced ? totalUsd : null,
    returnPct: isPriced ? percentOf(totalUsd - depositedUsd, depositedUsd) : null,
    totalValueUsd: isPriced ? positionsUsd : null,
    totalCostUsd: openCostUsd,
    totalUnrealizedPnlUsd: isPriced ? unrealizedUsd : null,
    // The paper account shows its fees nowhere else: after them, the figures add up to the equity.
    realizedPnlUsd: realizedUsd,
    settledPnlUsd: roundCents(paper.earlierSides().settledUsd + sumSettlements(settled)),
    unreconciledCount: 0,
    unreconciledNote: null,
    redeemableCount: 0,
    redeemableValueUsd: 0,
    redeemableNote: null,
    fetchedAt: world.nowIso(),
    costBasisConvention: "average",
  };
}
