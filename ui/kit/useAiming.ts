import { useEffect, useState } from "react";
import { flushSync } from "react-dom";

interface AimingTimes {
  /** By then a hand that was on its way to something has pressed it. */
  restMs: number;
  longestMs: number;
  /** After the longest time, whether it begins anew only once the pointer has rested. */
  waitsForRest: boolean;
}

const usualTimes: AimingTimes = { restMs: 1000, longestMs: 5000, waitsForRest: false };

/**
 * Whether the hand may be on its way to something that refreshes by itself, which then stands still: from when the
 * pointer sets out until it rests.
 */
export function useAiming({ restMs, longestMs, waitsForRest } = usualTimes): boolean {
  const [isAiming, setAiming] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let movedAt = Number.NEGATIVE_INFINITY;
    let endsAt = 0;
    const release = () => {
      endsAt = 0;
      // At once: the next movement could take it back before the newest was drawn.
      flushSync(() => setAiming(false));
    };
    const holdUntil = (time: number, now: number) => {
      endsAt = time;
      setAiming(true);
      clearTimeout(timer);
      timer = setTimeout(release, Math.min(restMs, endsAt - now));
    };
    const follow = () => {
      const now = performance.now();
      const hasRested = now - movedAt >= restMs;
      movedAt = now;
      if (endsAt > 0 || hasRested || !waitsForRest) holdUntil(endsAt || now + longestMs, now);
    };
    /** What is drawn anew between press and release gets no click. */
    const press = () => {
      const now = performance.now();
      holdUntil(now + restMs, now);
    };
    window.addEventListener("pointermove", follow);
    window.addEventListener("pointerdown", press);
    return () => {
      window.removeEventListener("pointermove", follow);
      window.removeEventListener("pointerdown", press);
      clearTimeout(timer);
    };
  }, [restMs, longestMs, waitsForRest]);
  return isAiming;
}
