/*
 * Condenses a scan's skip counts into one sentence with its largest reasons, or null when there
 * are none.
 */
import type { TradingStatus } from "#model/engine/tradingStatus";
import { formatNumber } from "#ui/kit/formatters";
import { formatCount } from "#ui/kit/shortFormatters";

const SHOWN_REASONS = 3;

/** Why the last scan passed candidates over; null when it had no reason to. */
export function describeLastScan(status: TradingStatus): string | null {
  const { mainFilterCounts, mainCandidates, mainPlaced } = status;
  // Largest count first, and ties keep their order: a 1, b 3, c 3, d 5 gives "d (×5)", "b (×3)",
  // "c (×3)".
  const reasons = Object.entries(mainFilterCounts)
    .sort(([, count], [, other]) => other - count)
    .slice(0, SHOWN_REASONS)
    .map(([reason, count]) => `${reason} (×${count})`);
  if (reasons.length === 0) return null;
  return `Last scan: ${formatCount(mainCandidates, "candidate")}, ${formatNumber(mainPlaced)} placed. Top skip reasons: ${reasons.join(" · ")}`;
}
