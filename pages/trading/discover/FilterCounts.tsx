import type { DiscoverResult } from "#model/engine/terminalMarkets";
import { isPositive } from "#ui/kit/formatters";

export interface FilterCountsProps {
  result: DiscoverResult;
  /** Why a filter skips a market. */
  skippedHint: string;
}

/** How many markets the filters left out, in each of their two ways. */
export function FilterCounts({ result: { skippedForUnknown, excluded }, skippedHint }: FilterCountsProps) {
  return (
    <>
      {isPositive(skippedForUnknown) && (
        <span title={skippedHint}>{skippedForUnknown} skipped (no data)</span>
      )}
      {isPositive(excluded) && (
        <span title="Excluded by a categorical filter — you named a set, and these are not in it.">
          {excluded} excluded
        </span>
      )}
    </>
  );
}
