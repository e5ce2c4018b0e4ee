import { useState } from "react";
import { useEngineRunning } from "./useEngineRunning";

/** `useLastKnown` for the engine's data: what the host said for a stopped engine goes when the engine runs again. */
export function useLastAnswer<Answer>(answer: Answer | null): Answer | null {
  const isRunning = useEngineRunning();
  const [last, setLast] = useState({ answer, isRunning });
  if (answer !== null && answer !== last.answer) setLast({ answer, isRunning });
  const isOutdated = isRunning && !last.isRunning && (answer === null || answer === last.answer);
  return isOutdated ? null : (answer ?? last.answer);
}
