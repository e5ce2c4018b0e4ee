/*
 * Fetches the AI status over the bridge and, unlike useAutopilotStatus, sets no period for
 * repeating it.
 */
import type { AiStatus } from "#model/engine/ai";
import { tavrek } from "#ui/bridge";
import { type EngineData, useEngineData } from "../store/useEngineData";

/** The providers' models, keys and capabilities. */
export function useAiStatus(): EngineData<AiStatus> {
  return useEngineData(["aiStatus"], () => tavrek.ai.status());
}
