import type { ResolutionStatus } from "#model/engine/venueData";
import { Pill } from "#ui/kit/Pill";
import { describeResolution } from "./describeResolution";

/** Shows that a market is being resolved, and when that may end. */
export function ResolutionStatusChip({ status }: { status?: ResolutionStatus | null }) {
  const resolution = status && describeResolution(status);
  if (!resolution) return null;
  return (
    <Pill tone={resolution.isDisputed ? "warn" : "neutral"} title={resolution.explanation}>
      {resolution.text}
    </Pill>
  );
}
