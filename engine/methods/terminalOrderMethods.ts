/*
 * Handles previewing, placing, cancelling and selling for the wallet, and the order requests of
 * the paper account. Both accounts use the same order functions, told apart by the name "wallet"
 * or "paper" fixed in each handler.
 */
import { flattenWallet, previewFlatten } from "../orders/flattenWallet";
import { listPaperOrders } from "../orders/orderLog";
import { formatUsd } from "../orders/orderTexts";
import { placeOrder } from "../orders/placeOrder";
import { previewOrder } from "../orders/previewOrder";
import { previewSell } from "../orders/previewSell";
import { sellPosition } from "../orders/sellPosition";
import { createStandingInstructions } from "../orders/standingInstructions";
import { cancelOrder, listWorkingOrders } from "../orders/workingOrders";
import type { MethodTable } from "./methodTable";

export const terminalOrderMethods: MethodTable<
  | "terminalPreview"
  | "terminalPlace"
  | "terminalCancel"
  | "terminalOrders"
  | "terminalStanding"
  | "terminalFlattenWallet"
  | "terminalSellPreview"
  | "terminalSellPosition"
  | "terminalPaperPlace"
  | "terminalPaperOrders"
  | "terminalPaperCancel"
  | "terminalPaperReset"
> = {
  terminalPreview: (world, { order }) => previewOrder(world, order),
  terminalPlace: (world, { order }) => placeOrder(world, order, "wallet"),
  terminalCancel: (world, { orderId }) => cancelOrder(world, orderId, "wallet"),
  terminalOrders: (world, { conditionId }) => listWorkingOrders(world, conditionId),
  terminalStanding: (world, request) => world.part(createStandingInstructions).answer(request),
  // Only a truthy preview keeps this from closing positions; a missing flag means the real run.
  terminalFlattenWallet: (world, { preview }) => (preview ? previewFlatten(world) : flattenWallet(world)),
  terminalSellPreview: (world, { order }) => previewSell(world, order),
  terminalSellPosition: (world, { order }) => sellPosition(world, order),

  terminalPaperPlace: (world, { order }) => placeOrder(world, order, "paper"),
  // Default parameter values step in for undefined but not for null, so null is turned into
  // undefined first.
  terminalPaperOrders: (world, { limit }) => listPaperOrders(world, limit ?? undefined),
  terminalPaperCancel: (world, { localId }) => cancelOrder(world, localId, "paper"),
  terminalPaperReset(world) {
    const paper = world.ledger.account("paper");
    // Orders on the exchange are cleared before the account is reset, and the two results are
    // added: 2 and 5 give 7. The cash in the message is read afterwards, so it is the fresh
    // balance.
    const cleared = world.exchange.clear("paper") + paper.reset();
    return { cleared, message: `Your paper account starts again with ${formatUsd(paper.cashUsd())}.` };
  },
};
