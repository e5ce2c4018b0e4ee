/*
 * Remembers which answer was still the newest when the time ran out, so that another answer ends
 * the lateness without a reset.
 */
import { useEffect, useState } from "react";

/** Whether the next answer takes longer than `afterMs`. */
export function useIsLate(newestAnswer: object | null, afterMs: number): boolean {
  // Undefined and not null, because a null answer would otherwise count as late from the first
  // render.
  const [lateSince, setLateSince] = useState<object | null | undefined>(undefined);
  useEffect(() => {
    const timer = setTimeout(() => setLateSince(newestAnswer), afterMs);
    return () => clearTimeout(timer);
  }, [newestAnswer, afterMs]);
  return lateSince === newestAnswer;
}
