import { type DependencyList, useEffect, useEffectEvent } from "react";
import { pollWhileVisible } from "../../ui/shell/store/pollWhileVisible";
import { useEngineRunning } from "./useEngineRunning";

/**
 * Asks now, every `periodMs` while the window can be seen, and afresh when `inputs` change or the engine comes
 * back. Answers to earlier inputs are dropped; a request that fails changes nothing.
 */
export function useRepeatedRequest<Answer>(
  ask: () => Promise<Answer>,
  onAnswer: (answer: Answer) => void,
  periodMs: number,
  inputs: DependencyList = [],
): void {
  const isEngineRunning = useEngineRunning();
  const askNow = useEffectEvent(ask);
  const take = useEffectEvent(onAnswer);

  // biome-ignore lint/correctness/useExhaustiveDependencies: an engine that comes back is asked at once
  useEffect(() => {
    let isCurrent = true;
    let isAwaited = false;
    const request = async () => {
      if (isAwaited) return;
      isAwaited = true;
      try {
        const answer = await askNow();
        if (isCurrent) take(answer);
      } catch {
        // What was there stays until the next answer.
      }
      isAwaited = false;
    };
    void request();
    const stopPolling = pollWhileVisible(request, periodMs);
    return () => {
      isCurrent = false;
      stopPolling();
    };
  }, [periodMs, isEngineRunning, ...inputs]);
}
