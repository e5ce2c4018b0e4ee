import { useEffect, useState } from "react";
import { useWindowVisible } from "#ui/kit/windowVisibility";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import type { Reading } from "./hostReaders";

export interface ReadingOptions {
  periodMs: number;
  isEnabled?: boolean;
  skipsWhileHidden?: boolean;
  /** What stands for good when the host has no such service. */
  whenMissing?: null;
  /** Subscribes to whatever calls for a read between two polls. Returns the function that unsubscribes. */
  watch?: (readAgain: () => void) => () => void;
}

/** Polls one of the host readers. Undefined until its first answer, null while it fails. */
export function useReading<Value>(
  read: () => Reading<Value>,
  { periodMs, isEnabled = true, skipsWhileHidden, whenMissing, watch }: ReadingOptions,
): Value | null | undefined {
  const [value, setValue] = useState<Value | null>();
  const isEngineRunning = useEngineRunning();
  const isVisible = useWindowVisible();
  const isAsking = isEnabled && (isVisible || !skipsWhileHidden);

  useEffect(() => {
    if (!isAsking) return;
    let isAlive = true;
    const poll = async (isFirst = false) => {
      const answer = await read().catch(() => null);
      if (answer === undefined) clearInterval(timer);
      if (!isAlive) return;
      const next = answer === undefined ? whenMissing : answer;
      // An engine that restarts is soon back, so what it said last stands until the next poll.
      setValue((before) => (isFirst && !isEngineRunning ? (before ?? next) : next));
    };
    const timer = setInterval(() => poll(), periodMs);
    const unwatch = watch?.(poll);
    void poll(true);
    return () => {
      isAlive = false;
      clearInterval(timer);
      unwatch?.();
    };
  }, [read, periodMs, isAsking, isEngineRunning, whenMissing, watch]);

  return value;
}
