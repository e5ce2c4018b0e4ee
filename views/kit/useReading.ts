import { useEffect, useState } from "react";
import { isWindowVisible } from "#ui/kit/windowVisibility";
import type { Reading } from "./hostReaders";

export interface ReadingOptions {
  periodMs: number;
  isEnabled?: boolean;
  skipsWhileHidden?: boolean;
  /** What stands for good when the host has no such service. */
  whenMissing?: null;
}

/** Polls one of the host readers. Undefined until its first answer, null while it fails. */
export function useReading<Value>(
  read: () => Reading<Value>,
  { periodMs, isEnabled = true, skipsWhileHidden, whenMissing }: ReadingOptions,
): Value | null | undefined {
  const [value, setValue] = useState<Value | null>();

  useEffect(() => {
    if (!isEnabled) return;
    let isAlive = true;
    const poll = async () => {
      if (skipsWhileHidden && !isWindowVisible()) return;
      const answer = await read().catch(() => null);
      if (answer === undefined) clearInterval(timer);
      if (isAlive) setValue(answer === undefined ? whenMissing : answer);
    };
    const timer = setInterval(poll, periodMs);
    void poll();
    return () => {
      isAlive = false;
      clearInterval(timer);
    };
  }, [read, periodMs, isEnabled, skipsWhileHidden, whenMissing]);

  return value;
}
