import type { RegionStatus } from "../../engine/credentials";

type MaybeRegion = RegionStatus | null | undefined;

export const regionBlockedText =
  "Polymarket doesn't allow trading from the region this connection is in, so live orders would all be refused.";
export const regionCloseOnlyText =
  "From the region this connection is in, Polymarket only lets you close existing positions: new buys would be refused.";

/** The most relevant of several checks: a known status before an unknown one, then the latest. */
export function pickRegionCheck(...checks: MaybeRegion[]): RegionStatus | null {
  return checks.reduce<RegionStatus | null>((best, check) => {
    if (!check) return best;
    return !best || isMoreRelevant(check, best) ? check : best;
  }, null);
}

/** " (Ontario)", or nothing when the place is unknown. */
export function regionSuffix(check: MaybeRegion): string {
  const place = check?.region || check?.country;
  return place ? ` (${place})` : "";
}

function isMoreRelevant(check: RegionStatus, best: RegionStatus): boolean {
  const isKnown = check.status !== "unknown";
  const isBestKnown = best.status !== "unknown";
  return isKnown === isBestKnown ? (check.checkedAt ?? 0) > (best.checkedAt ?? 0) : isKnown;
}
