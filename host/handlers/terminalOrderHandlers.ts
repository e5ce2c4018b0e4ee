/*
 * Connects manual orders, cancels, standing instructions and sells with the engine. `params` puts
 * a bare argument under the name the engine expects, and `whenDown` supplies a complete answer
 * when the engine isn't running. Three entries also have `refuse`, which asks `isOtherMode` and
 * gives either a finished refusal or null for no objection. Refusals have the same shape as real
 * replies, so a page reads both in one way.
 */
import type { PlaceResult, SellResult } from "#model/engine/terminalOrders";
import { failResult } from "#model/results/resultEnvelope";
import { backendDownText } from "#model/texts/backendDownText";
import { engineCall } from "./engineCall";
import { flattenHandlers } from "./flattenHandlers";
import type { GroupHandlers } from "./handlerTable";
import { isOtherMode, OTHER_MODE_TEXT } from "./otherMode";

/** Trading by hand with the wallet. */
export const terminalOrderHandlers = {
  preview: engineCall({
    method: "terminalPreview",
    params: (order) => ({ order }),
    // Nothing of the request is echoed here: side, action and the zero sizes only fill the shape.
    // The entry in `blockers` is what tells the user that this order can't go ahead.
    whenDown: () => ({
      conditionId: "",
      side: "yes",
      action: "buy",
      priceCents: null,
      requestedPriceCents: 0,
      size: null,
      requestedSize: 0,
      costUsd: null,
      fillableSize: null,
      estimatedAvgCents: null,
      slippageCents: null,
      feeUsd: null,
      maxPayoutUsd: null,
      maxLossUsd: null,
      tickSize: null,
      minOrderSize: null,
      bestBidCents: null,
      bestAskCents: null,
      crossesNow: null,
      availableUsd: null,
      warnings: [],
      blockers: [backendDownText("this order")],
    }),
  }),
  place: engineCall({
    method: "terminalPlace",
    params: (order) => ({ order }),
    // Says the same as a mode refusal except for the message, as both are built by `refuseOrder`.
    whenDown: () => refuseOrder(backendDownText("this order")),
    // A window that hung sends late what was confirmed in Live, and the engine may be slow to leave it.
    refuse: (host) => (isOtherMode(host, false) ? refuseOrder(OTHER_MODE_TEXT) : null),
  }),
  cancel: engineCall({
    method: "terminalCancel",
    params: (orderId) => ({ orderId }),
    whenDown: () => failResult(backendDownText("the cancel")),
  }),
  orders: engineCall({
    method: "terminalOrders",
    // An empty list alone would read as no orders resting; the note says that they couldn't be
    // fetched.
    whenDown: (now) => ({ orders: [], fetchedAt: now, note: backendDownText("your resting orders") }),
  }),
  standing: engineCall({
    method: "terminalStanding",
    // The request is already an object with named fields, so it goes on unwrapped.
    params: (request) => request,
    whenDown: () => ({ instructions: [], error: backendDownText("your standing instructions") }),
    // The mode is the one the caller names in `isPaper`, whereas `place` tests for `false`
    // throughout, as paper orders have `paperPlace`.
    refuse: (host, _request, isPaper) =>
      isOtherMode(host, isPaper) ? { instructions: [], error: OTHER_MODE_TEXT } : null,
  }),
  ...flattenHandlers,
  sellPreview: engineCall({
    method: "terminalSellPreview",
    params: (order) => ({ order }),
    // As in `preview`, the fields are fillers and `blockers` carries the reason. The 5 in
    // `maxSlippageCents` is the only figure that is neither null nor taken from a request; it
    // doesn't mean that a limit was worked out.
    whenDown: () => ({
      conditionId: "",
      side: "yes",
      sideLabel: null,
      title: null,
      paper: false,
      positionSize: null,
      requestedSize: null,
      size: null,
      fillableSize: null,
      bestBidCents: null,
      limitCents: null,
      estimatedAvgCents: null,
      worstFillCents: null,
      maxSlippageCents: 5,
      proceedsUsd: null,
      feeUsd: null,
      netProceedsUsd: null,
      avgCostCents: null,
      basisSource: null,
      costBasisUsd: null,
      estimatedPnlUsd: null,
      markCents: null,
      settled: false,
      resolvedOutcome: null,
      minOrderSize: null,
      tickSize: null,
      warnings: [],
      blockers: [backendDownText("this position")],
      note: "Nothing was priced.",
    }),
  }),
  sellPosition: engineCall({
    method: "terminalSellPosition",
    params: (order) => ({ order }),
    whenDown: () => refuseSell(backendDownText("this sell")),
    // Real and paper positions are both sold through here, so the check needs the caller's
    // `isPaper`.
    refuse: (host, _order, isPaper) => (isOtherMode(host, isPaper) ? refuseSell(OTHER_MODE_TEXT) : null),
  }),
} satisfies Partial<GroupHandlers<"terminal">>;

/**
 * An order that was not placed. There is no id to follow or cancel, and the fill is null instead
 * of 0, so that it can't pass for an order that was sent and found no match.
 */
function refuseOrder(message: string): PlaceResult {
  return {
    ok: false,
    orderId: null,
    status: null,
    filledSize: null,
    avgPriceCents: null,
    localId: null,
    message,
  };
}

/**
 * The same for a sell: `sentSize` is null because nothing was sent, and `preview` is null because
 * nothing was priced. A new field of `SellResult` needs its empty value here.
 */
function refuseSell(message: string): SellResult {
  return {
    ok: false,
    orderId: null,
    status: null,
    localId: null,
    sentSize: null,
    limitCents: null,
    filledSize: null,
    avgPriceCents: null,
    proceedsUsd: null,
    killedSize: null,
    estimatedProceedsUsd: null,
    preview: null,
    message,
  };
}
