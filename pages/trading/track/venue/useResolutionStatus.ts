import type { ResolutionsReply } from "#model/engine/venueData";
import { tavrek } from "#ui/bridge";
import { useLastKnown } from "#ui/kit/polling/useLastKnown";
import { useEngineData } from "#ui/shell/store/useEngineData";

/** By condition id. */
export type ResolutionStatuses = ResolutionsReply["resolutions"];

const REFRESH_MS = 60_000;

/** Where the resolution of markets stands. What was last known stays until something newer comes. */
export function useResolutionStatus(conditionIds: readonly string[]): ResolutionStatuses {
  const ids = [...new Set(conditionIds)].sort();
  const { data } = useEngineData(
    () => tavrek.polydata.resolutions(ids),
    REFRESH_MS,
    [ids.join()],
    ids.length > 0,
  );
  return useLastKnown(data?.ok ? data.resolutions : null) ?? {};
}
