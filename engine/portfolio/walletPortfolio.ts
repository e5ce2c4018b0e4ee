/*
 * Assembles the portfolio of the real-money account from the ledger's totals, fills and holdings,
 * and from the settled sides. A settled side can be listed for two reasons, as a fresh result or
 * as a worthless loser that still lies in the wallet, and the second kind also lowers the result
 * of what is held. Without a connected wallet only a frame with blank figures is returned. The
 * helpers for dust and settlement sums are shared with the other portfolio code.
 */
import type { WalletPortfolio } from "#model/engine/terminalPortfolio";
import { amountOf, roundCents, sumUsd } from "../money/dollars";
import { DAY_MS } from "../world/time";
import type { World } from "../world/world";
import { describeHolding } from "./describeHolding";
import { isReconciled } from "./fillLedger";
import { describeSettledHolding, isNewResult } from "./settledHolding";
import { listSettled, type SettledSide } from "./settledSides";

/** A winner is paid out at once; a loser stays in the wallet until the exchange clears it away. */
const DUST_STAYS_MS = 2 * DAY_MS;

/** What the wallet holds, and the result of everything it ever traded. */
export function describeWallet(world: World): WalletPortfolio {
  const wallet = world.ledger.account("wallet");
  const settled = listSettled(world, "wallet");
  const dust = settled.filter((side) => isDust(world, side));
  const frame = {
    costBasisConvention: "average",
    fetchedAt: world.nowIso(),
    redeemableCount: 0,
    redeemableNote: null,
    unreconciledCount: 0,
    settledWorthlessCount: dust.length,
  } as const;
  // The frame is built before this check, so even an unconnected wallet reports its time of
  // fetching and its count of worthless positions.
  if (!world.wallet.isConnected()) {
    return {
      ...frame,
      ...unreadable,
      unreconciledNote: "No wallet is connected, so its positions are unknown.",
    };
  }

  // One filter with both conditions, so a loser that is fresh and still in the wallet is listed
  // once.
  const listed = settled.filter((side) => isDust(world, side) || isNewResult(world, side));
  const open = wallet.holdings().map((holding) => describeHolding(world, "wallet", holding));
  const { cashUsd, positionsUsd, openCostUsd, unrealizedUsd, realizedUsd, feesUsd } = wallet.totals();
  const isPriced = !world.config.terminalOfflineMode;
  // Dust is still held but worth nothing, so its whole cost counts as a loss: 5.00 unrealized and
  // dust that cost 3.00 give 2.00.
  const heldPnlUsd = isPriced ? roundCents(unrealizedUsd - sum(dust.map(costOfRest))) : null;
  const fills = wallet.fills();
  const earlier = wallet.earlierSides();
  // Markets that were traded but haven't settled: fills in 5 markets, 3 of them settled, leave 2.
  // This subtracts counts, so it relies on each settled market still having a fill in the list.
  const unknownMarkets = countMarkets(fills) - countMarkets(settled);
  // Fees of fills that aren't reconciled yet are held back from the reported fees. With 8.00
  // realized after fees, 1.00 of fees and 0.40 of that unread, gross is 9.00, net 8.40 and fees
  // 0.60, so net is still gross less fees.
  const unreadFeesUsd = sum(fills.filter((fill) => !isReconciled(world, fill)).map(({ feeUsd }) => feeUsd));
  return {
    ...frame,
    positions: [...open, ...listed.map((side) => describeSettledHolding(world, side))],
    walletReadable: true,
    cashUsd,
    totalValueUsd: isPriced ? positionsUsd : null,
    totalCostUsd: openCostUsd,
    totalUnrealizedPnlUsd: isPriced ? unrealizedUsd : null,
    realizedPnlUsd: roundCents(realizedUsd + feesUsd),
    realizedPnlNetUsd: roundCents(realizedUsd + unreadFeesUsd),
    realizedFeesUsd: roundCents(feesUsd - unreadFeesUsd),
    settledPnlUsd: roundCents(earlier.settledUsd + sumSettlements(settled)),
    wonMarkets: earlier.won + settled.filter(({ outcome }) => outcome === "won").length,
    lostMarkets: earlier.lost + settled.filter(({ outcome }) => outcome === "lost").length,
    recordNote: "counted from your fills, redeemed winners included",
    venueCashPnlUsd: heldPnlUsd,
    walletPnlUsd: heldPnlUsd,
    venueBasisCount: open.filter(({ basisSource }) => basisSource === "data-api").length,
    unreconciledNote: null,
    redeemableValueUsd: 0,
    ledgerMarkets: earlier.won + earlier.lost + earlier.closedOut + countMarkets(fills),
    unknownResolutionMarkets: unknownMarkets,
  };
}

/** Worthless positions that are still in the wallet. */
export function countDust(world: World): number {
  return listSettled(world, "wallet").filter((side) => isDust(world, side)).length;
}

export function isDust(world: World, { outcome, settledAt }: SettledSide): boolean {
  // Only losers become dust, and one that settled exactly two days ago is already gone.
  return outcome === "lost" && settledAt > world.now() - DUST_STAYS_MS;
}

/** The part of the result that came from settlement: payouts less what the contracts had cost. */
export function sumSettlements(settled: SettledSide[]): number {
  // Ten winning contracts bought at 40 cents pay 10.00 and cost 4.00, which gives 6.00. Losers pay
  // nothing and count with their cost alone.
  return sum(settled.map((side) => side.payoutUsd - costOfRest(side)));
}

/**
 * Null says that a figure is unknown, where zero would claim an empty wallet.
 */
const unreadable = {
  positions: [],
  walletReadable: false,
  cashUsd: null,
  totalValueUsd: null,
  totalCostUsd: null,
  totalUnrealizedPnlUsd: null,
  realizedPnlUsd: null,
  settledPnlUsd: null,
  venueCashPnlUsd: null,
  venueBasisCount: 0,
  redeemableValueUsd: null,
};

function costOfRest({ contracts, avgCostCents }: SettledSide): number {
  return amountOf(contracts, avgCostCents);
}

function countMarkets(records: { conditionId: string }[]): number {
  // Many fills, or both sides of one market, share an id and count once.
  return new Set(records.map(({ conditionId }) => conditionId)).size;
}

function sum(amounts: number[]): number {
  return sumUsd(amounts, (amount) => amount);
}
