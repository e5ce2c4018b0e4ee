import type { ResolutionsReply } from "#model/engine/venueData";
import { tavrek } from "#ui/bridge";
import { useEngineData } from "#ui/shell/store/useEngineData";

/** By condition id. */
export type ResolutionStatuses = ResolutionsReply["resolutions"];

const REFRESH_MS = 60_000;

/** Where the resolution of markets stands. What was last known stays until something newer comes. */
export function useResolutionStatus(conditionIds: readonly string[]): ResolutionStatuses {
  const ids = [...new Set(conditionIds)].sort();
  const { last } = useEngineData(["resolutions", ids], () => readResolutions(ids), {
    everyMs: REFRESH_MS,
    isEnabled: ids.length > 0,
    keepsPrevious: true,
  });
  return last ?? {};
}

async function readResolutions(conditionIds: string[]): Promise<ResolutionStatuses> {
  const { ok, message, resolutions } = await tavrek.polydata.resolutions(conditionIds);
  if (!ok) throw new Error(message ?? "The exchange told nothing.");
  return resolutions;
}
