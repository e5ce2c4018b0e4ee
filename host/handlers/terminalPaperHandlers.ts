/*
 * Connects practice orders and the practice account with the engine's paper methods. Bare
 * arguments such as an order, a limit or a local id are wrapped into named fields by `params`.
 * When the engine isn't running, `whenDown` answers in the shape of the real reply, with amounts
 * left null where a 0 could be taken for a balance.
 */
import { failResult } from "#model/results/resultEnvelope";
import { backendDownText } from "#model/texts/backendDownText";
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";

/** Trading by hand with practice money. */
export const terminalPaperHandlers = {
  paperPlace: engineCall({
    method: "terminalPaperPlace",
    params: (order) => ({ order }),
    whenDown: () => ({
      ok: false,
      localId: null,
      status: null,
      filledSize: null,
      avgPriceCents: null,
      message: backendDownText("this paper order"),
    }),
  }),
  paperPortfolio: engineCall({
    method: "terminalPaperPortfolio",
    // Cash and equity are null, so no return can be worked out either; `bankrollUsd` is a plain 0
    // and no real starting balance. The reason for the empty account stands in `unreconciledNote`.
    whenDown: (now) => ({
      positions: [],
      walletReadable: false,
      totalValueUsd: null,
      totalCostUsd: null,
      totalUnrealizedPnlUsd: null,
      realizedPnlUsd: null,
      settledPnlUsd: null,
      unreconciledCount: 0,
      unreconciledNote: backendDownText("your paper account"),
      redeemableCount: 0,
      redeemableValueUsd: null,
      redeemableNote: null,
      cashUsd: null,
      bankrollUsd: 0,
      equityUsd: null,
      returnPct: null,
      fetchedAt: now,
      costBasisConvention: "average",
    }),
  }),
  paperOrders: engineCall({
    method: "terminalPaperOrders",
    params: (limit) => ({ limit }),
    whenDown: (now) => ({ orders: [], fetchedAt: now }),
  }),
  paperCancel: engineCall({
    method: "terminalPaperCancel",
    params: (localId) => ({ localId }),
    whenDown: () => failResult(backendDownText("the cancel")),
  }),
  paperReset: engineCall({
    method: "terminalPaperReset",
    // The message matters here: `cleared: 0` alone could also be a reset that found nothing to
    // clear.
    whenDown: () => ({ cleared: 0, message: backendDownText("the reset") }),
  }),
} satisfies Partial<GroupHandlers<"terminal">>;
