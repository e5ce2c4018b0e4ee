import type { BotPosition } from "#model/engine/ledger";
import type { DesktopNotice } from "#model/texts/desktopNotice";
import { formatUsdAbs } from "#model/values/formatUsdAbs";

/** What the user hears of a position when its status changes: that it filled, or how it ended. */
export function positionNotice(held: BotPosition | undefined, now: BotPosition): DesktopNotice | null {
  if (!held || now.status === held.status) return null;
  const name = now.title || now.ticker;
  if (now.status === "filled") {
    const priceCents = now.avgFillPriceCents ?? "?";
    return { title: `Filled: ${name}`, body: `${now.filledContracts} @ ${priceCents}¢` };
  }
  if (now.resolved && !held.resolved && typeof now.pnlUsd === "number") {
    const result = now.pnlUsd >= 0 ? "Won" : "Lost";
    return { title: `${result} ${formatUsdAbs(now.pnlUsd)} — ${name}`, body: now.status ?? "" };
  }
  return null;
}
