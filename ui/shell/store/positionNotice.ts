/*
 * Turns two versions of a position into the text of a desktop notification, or null when there is
 * nothing to tell.
 */
import type { BotPosition } from "#model/engine/ledger";
import type { DesktopNotice } from "#model/texts/desktopNotice";
import { formatUsdAbs } from "#model/values/formatUsdAbs";
import { formatCentsExact, isMissing } from "#ui/kit/formatters";

/** The desktop notification for a change of status: the position filled, won or lost. */
export function positionNotice(
  previous: BotPosition | undefined,
  current: BotPosition,
): DesktopNotice | null {
  // A position seen for the first time has no earlier status, so old fills raise no notice.
  if (!previous || current.status === previous.status) return null;
  // An empty title also gives way to the ticker.
  const name = current.title || current.ticker;
  if (current.status === "filled") {
    const { filledContracts, avgFillPriceCents } = current;
    const price = isMissing(avgFillPriceCents) ? "?¢" : formatCentsExact(avgFillPriceCents);
    return { title: `Filled: ${name}`, body: `${filledContracts ?? "?"} @ ${price}` };
  }
  if (current.resolved && !previous.resolved && typeof current.pnlUsd === "number") {
    // Zero counts as won. The word carries the sign, so -2.5 reads "Lost $2.50".
    const result = current.pnlUsd >= 0 ? "Won" : "Lost";
    return { title: `${result} ${formatUsdAbs(current.pnlUsd)} — ${name}`, body: current.status ?? "" };
  }
  return null;
}
