import type { AiStatus } from "#model/engine/ai";
import { tavrek } from "#ui/bridge";
import { useNewestAnswer } from "#ui/kit/polling/useNewestAnswer";
import { useEngineRunning } from "../store/useEngineRunning";

const fetchStatus = () => tavrek.ai.status();

/** The providers' models, keys and capabilities; read again when the engine starts or stops. */
export function useAiStatus(): [status: AiStatus | null, reload: () => Promise<void>] {
  const [status, reload] = useNewestAnswer(fetchStatus, [useEngineRunning()]);
  return [status ?? null, reload];
}
