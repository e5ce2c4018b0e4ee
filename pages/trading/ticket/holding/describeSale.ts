/*
 * Turns a sell result into one line of text, adding price, proceeds and killed rest only where
 * they are known.
 */
import type { SellResult } from "#model/engine/terminalOrders";
import { formatCents1, formatContracts, formatUsdGrouped, isMissing } from "#ui/kit/formatters";

/** Sold for paper money. Filled 80 at 61.0¢ for $48.80; 20 killed (still yours). */
export function describeSale(result: SellResult): string {
  const { ok, message, filledSize, avgPriceCents, proceedsUsd, killedSize } = result;
  if (!ok || isMissing(filledSize)) return message;
  const price = isMissing(avgPriceCents) ? "" : ` at ${formatCents1(avgPriceCents)}`;
  const proceeds = isMissing(proceedsUsd) ? "" : ` for ${formatUsdGrouped(proceedsUsd)}`;
  const rest = killedSize ? `; ${formatContracts(killedSize)} killed (still yours)` : "";
  // The message goes in as it is, so it has to bring its own full stop before "Filled".
  return `${message} Filled ${formatContracts(filledSize)}${price}${proceeds}${rest}.`;
}
