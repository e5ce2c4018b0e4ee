/*
 * Turns an order the user confirmed into a placed order or a logged refusal. The request is
 * normalised first, then previewed again, and the fresh blockers and cost are held against what
 * was confirmed. With a refusal it goes to `exchange.refuse`, otherwise to `exchange.place`; both
 * return the same kind of record, so one reply is built from either.
 */
import type { OrderRequest, PlaceResult } from "#model/engine/terminalOrders";
import type { World } from "../world/world";
import { createLastPreview } from "./lastPreview";
import { describePlaced, formatUsd } from "./orderTexts";
import { previewOrder } from "./previewOrder";
import { readNumber, readOrder } from "./readOrder";
import { type ManualAccount, tradingAccount } from "./tradingAccount";

/** The cost may differ from the confirmed one by rounding. */
const CONFIRMED_WITHIN_USD = 0.02;

/** Sends an order that the user has confirmed; every refusal is given in the reply and kept in the log. */
export function placeOrder(
  world: World,
  order: Partial<OrderRequest> | undefined,
  account: ManualAccount,
): PlaceResult {
  const request = { ...readOrder(world, order), account };
  const refusal = findRefusal(world, order, account);
  const pricedAt = world.part(createLastPreview).pricedAt(order);
  const placed = refusal ? world.exchange.refuse(request, refusal) : world.exchange.place(request, pricedAt);
  const { id, status, filledSize, avgFillCents } = placed;
  return {
    ok: status === "filled" || status === "partial" || status === "resting",
    ...(account === "wallet" && { orderId: status === "rejected" ? null : id }),
    status,
    filledSize,
    avgPriceCents: avgFillCents,
    localId: id,
    message: describePlaced(placed),
  };
}

function findRefusal(
  world: World,
  order: Partial<OrderRequest> | undefined,
  account: ManualAccount,
): string | null {
  // A match is `paper: true` with the paper account or `paper: false` with the wallet. A missing
  // `paper` equals neither boolean, so it passes here and the current account decides.
  const isConfirmedForOther = order?.paper === (account === "wallet");
  if (isConfirmedForOther || tradingAccount(world) !== account) {
    return "The app switched between Paper and Live while this was open. Check it again.";
  }
  const { blockers, costUsd } = previewOrder(world, { ...order, paper: account === "paper" }, true);
  if (blockers.length > 0) return blockers.join(" ");
  const confirmedUsd = readNumber(order?.confirmUsd);
  // At a cost of $45.00 a confirmed 45.01 passes and 45.05 is refused. A missing `confirmUsd`
  // reads as 0, so it fails for anything above 2 cents.
  return Math.abs((costUsd ?? 0) - confirmedUsd) > CONFIRMED_WITHIN_USD
    ? `This order now costs ${formatUsd(costUsd ?? 0)}, not the ${formatUsd(confirmedUsd)} that you confirmed.`
    : null;
}
