import { type RefObject, useEffect } from "react";
import type { AnimatedValue } from "./animatedValue";
import { prefersReducedMotion } from "./prefersReducedMotion";
import { isAtRest, type StretchSpring, stepStretchSpring } from "./stretchSpring";

const SHORTEST_SPEED_WINDOW_SEC = 0.008;
const LONGEST_SPEED_WINDOW_SEC = 0.03;
/** A pointer may report its moves more rarely than frames come: one still frame is no rest yet. */
const STILL_MS = 50;

/**
 * Drives `stretch` from the speed of `travel`. `floor` is the least stretch to hold; call `kick` after
 * raising it. At rest nothing runs.
 */
export function useStretchSpring(
  travel: AnimatedValue,
  stretch: AnimatedValue,
  floor: RefObject<number>,
  kick: RefObject<() => void>,
): void {
  useEffect(() => {
    let spring: StretchSpring = { stretch: 0, velocity: 0 };
    let frame: number | null = null;
    let lastMs = 0;
    let lastTravel = 0;
    let movedMs = 0;

    const start = () => {
      if (frame !== null || prefersReducedMotion()) return;
      lastMs = performance.now();
      movedMs = lastMs;
      lastTravel = travel.get();
      frame = requestAnimationFrame(step);
    };

    const step = (nowMs: number) => {
      const elapsedSec = (nowMs - lastMs) / 1000;
      const speedWindowSec = Math.min(
        Math.max(elapsedSec, SHORTEST_SPEED_WINDOW_SEC),
        LONGEST_SPEED_WINDOW_SEC,
      );
      const speed = Math.abs(travel.get() - lastTravel) / speedWindowSec;
      if (speed > 0) movedMs = nowMs;
      lastMs = nowMs;
      lastTravel = travel.get();

      spring = stepStretchSpring(spring, elapsedSec, speed, floor.current);
      if (nowMs - movedMs > STILL_MS && isAtRest(spring, speed, floor.current)) {
        frame = null;
        spring = { stretch: 0, velocity: 0 };
      } else {
        frame = requestAnimationFrame(step);
      }
      stretch.set(spring.stretch);
    };

    kick.current = start;
    const unfollow = travel.on("change", start);
    return () => {
      unfollow();
      if (frame !== null) cancelAnimationFrame(frame);
      kick.current = () => {};
    };
  }, [travel, stretch, floor, kick]);
}
