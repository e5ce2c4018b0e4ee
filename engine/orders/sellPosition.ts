import type { Complete } from "#model/engine/maybe";
import type { SellPreview, SellRequest, SellResult } from "#model/engine/terminalOrders";
import { amountOf, roundCents } from "../money/dollars";
import type { ExchangeOrder } from "../money/exchangeOrder";
import type { World } from "../world/world";
import { formatUsd } from "./orderTexts";
import { previewSell } from "./previewSell";
import { readNumber, readOrder } from "./readOrder";

/** Amounts are rounded to the cent on both sides. */
const ROUNDING_USD = 0.02;

/** Sells contracts of the current account, unless the price has left what the user confirmed. */
export function sellPosition(world: World, order: Partial<SellRequest> | undefined): SellResult {
  const preview = previewSell(
    world,
    { ...order, size: readNumber(order?.size) },
    readNumber(order?.limitCents),
  );
  const { size, estimatedAvgCents, maxSlippageCents, blockers, warnings } = preview;
  if (blockers.length > 0 || size === null || estimatedAvgCents === null) return sendSell(world, preview);
  const worthUsd = amountOf(size, estimatedAvgCents);
  const lowestUsd = readNumber(order?.confirmUsd) - amountOf(size, maxSlippageCents) - ROUNDING_USD;
  if (worthUsd >= lowestUsd) return sendSell(world, preview);
  const fallen = `The price fell while you were confirming: this sell now brings ${formatUsd(worthUsd)}.`;
  // A stop may have sold some of them meanwhile, which the preview warns of.
  return sendSell(world, { ...preview, blockers: warnings.length > 0 ? warnings : [fallen] });
}

/** Sends what was priced as one order that fills now or is killed; with a blocker it is only logged as refused. */
export function sendSell(
  world: World,
  preview: Complete<SellPreview>,
  standingId: string | null = null,
): SellResult {
  const { conditionId, side, paper, limitCents, proceedsUsd, blockers } = preview;
  const request = {
    ...readOrder(world, { conditionId, side, action: "sell", orderType: "FAK", paper }),
    size: preview.size ?? 0,
    priceCents: limitCents ?? 0,
    standingId,
  };
  const order =
    blockers.length > 0 ? world.exchange.refuse(request, blockers.join(" ")) : world.exchange.place(request);
  const { id, status, size, filledSize, avgFillCents, amountUsd } = order;
  const isRefused = status === "rejected";
  return {
    ok: filledSize > 0,
    orderId: isRefused ? null : id,
    status,
    localId: id,
    sentSize: size,
    limitCents,
    filledSize,
    avgPriceCents: avgFillCents,
    proceedsUsd: avgFillCents === null ? null : amountUsd,
    killedSize: isRefused ? null : roundCents(size - filledSize),
    estimatedProceedsUsd: proceedsUsd,
    preview,
    message: describeSale(order),
  };
}

/** The page adds size, price and proceeds by itself. */
function describeSale({ account, size, filledSize, error }: ExchangeOrder): string {
  if (error) return `${error} Nothing was sold.`;
  if (filledSize === 0) return "Nobody buys within your limit right now. Nothing was sold.";
  const money = account === "paper" ? "paper" : "practice";
  return filledSize < size ? `Sold a part of it for ${money} money.` : `Sold for ${money} money.`;
}
