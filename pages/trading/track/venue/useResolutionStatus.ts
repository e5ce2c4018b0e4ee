import { useState } from "react";
import type { ResolutionsReply } from "../../../../model/engine/venueData";
import { tavrek } from "../../../../ui/bridge";
import { useRepeatedRequest } from "../../useRepeatedRequest";

/** By condition id. */
export type ResolutionStatuses = ResolutionsReply["resolutions"];

const REFRESH_MS = 60_000;

/** Where the resolution of markets stands. What was last known stays until something newer comes. */
export function useResolutionStatus(conditionIds: readonly string[]): ResolutionStatuses {
  const [statuses, setStatuses] = useState<ResolutionStatuses>({});
  const ids = [...new Set(conditionIds)].sort();
  useRepeatedRequest(
    async () => (ids.length > 0 ? tavrek.polydata.resolutions(ids) : null),
    (answer) => {
      if (answer?.ok) setStatuses(answer.resolutions);
    },
    REFRESH_MS,
    [ids.join()],
  );
  return statuses;
}
