/*
 * Connects the wallet's positions, settled results, fills and order log, and the reconcile, with
 * the engine. Without a running engine each entry answers with empty lists and zero counts, while
 * sums of money are null. That keeps "not known" apart from a wallet that truly holds or earned
 * nothing.
 */
import { backendDownText } from "#model/texts/backendDownText";
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";

/** What the wallet holds and has done. */
export const terminalPortfolioHandlers = {
  portfolio: engineCall({
    method: "terminalPortfolio",
    // `walletReadable: false` marks the empty list as unread, and `unreconciledNote` says why. A
    // total of 0 would instead claim an empty wallet.
    whenDown: (now) => ({
      positions: [],
      walletReadable: false,
      totalValueUsd: null,
      totalCostUsd: null,
      totalUnrealizedPnlUsd: null,
      realizedPnlUsd: null,
      settledPnlUsd: null,
      venueCashPnlUsd: null,
      unreconciledCount: 0,
      unreconciledNote: backendDownText("your positions"),
      venueBasisCount: 0,
      settledWorthlessCount: 0,
      redeemableCount: 0,
      redeemableValueUsd: null,
      redeemableNote: null,
      cashUsd: null,
      fetchedAt: now,
      costBasisConvention: "average",
    }),
  }),
  settled: engineCall({
    method: "terminalSettled",
    // The counts are 0 to match the empty `rows`, but profit and fees are null: nothing was added
    // up.
    whenDown: (now) => ({
      rows: [],
      totals: {
        won: 0,
        lost: 0,
        bothSides: 0,
        closedOut: 0,
        unknown: 0,
        markets: 0,
        settledMarkets: 0,
        rows: 0,
        pnlUsd: null,
        pnlMissingRows: 0,
        feesUsd: null,
        feesKnown: true,
        unknownRows: 0,
      },
      walletReadable: false,
      fetchedAt: now,
      note: backendDownText("your settled record"),
    }),
  }),
  fills: engineCall({
    method: "terminalFills",
    params: (limit) => ({ limit }),
    whenDown: (now) => ({ fills: [], fetchedAt: now, note: backendDownText("your fill ledger") }),
  }),
  orderLog: engineCall({
    method: "terminalOrderLog",
    params: (limit) => ({ limit }),
    whenDown: (now) => ({ orders: [], fetchedAt: now }),
  }),
  reconcile: engineCall({
    method: "terminalReconcile",
    // `complete: false` keeps the zeros from reading as a finished run that found nothing to
    // correct.
    whenDown: () => ({
      inserted: 0,
      matched: 0,
      corrected: 0,
      unmapped: 0,
      scanned: 0,
      complete: false,
      note: backendDownText("the reconcile"),
    }),
  }),
} satisfies Partial<GroupHandlers<"terminal">>;
