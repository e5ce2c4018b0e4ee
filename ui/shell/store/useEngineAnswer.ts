import { useEngineRunning } from "./useEngineRunning";

/**
 * The answer of a running engine, otherwise null. In place of a stopped one the host answers "no wallet", "nobody
 * paired", no trades and $0, whatever is true.
 */
export function useEngineAnswer<Answer>(answer: Answer | null | undefined): Answer | null {
  const isRunning = useEngineRunning();
  return isRunning ? (answer ?? null) : null;
}
