import type { ResolutionStatus } from "#model/engine/venueData";
import { joinClasses } from "#ui/glass/joinClasses";
import { describeResolution } from "./describeResolution";

/** Tells that a market is being resolved, and when that may end. */
export function ResolutionStatusChip({ status }: { status?: ResolutionStatus | null }) {
  const resolution = status && describeResolution(status);
  if (!resolution) return null;
  return (
    <span
      className={joinClasses("tavrek-pill", resolution.isDisputed && "is-warn")}
      title={resolution.explanation}
    >
      {resolution.text}
    </span>
  );
}
