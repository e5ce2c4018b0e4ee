import { type RefObject, useEffect } from "react";
import type { AnimatedValue } from "./animatedValue";
import { prefersReducedMotion } from "./prefersReducedMotion";

const SHORTEST_SPEED_WINDOW_SEC = 0.008;
const LONGEST_SPEED_WINDOW_SEC = 0.03;
/** Pointer events can be rarer than frames, so one still frame doesn't mean rest. */
const STILL_MS = 50;

/** The state of a spring that stretches a shape with its speed. */
interface StretchSpring {
  stretch: number;
  velocity: number;
}

const MAX_STRETCH = 0.34;

const STIFFNESS = 176;
const DAMPING = 13.6;
const SPEED_EXPONENT = 0.75;
const SPEED_DIVISOR = 84;
const LONGEST_STEP_SEC = 0.033;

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

/** One step toward the stretch that suits the speed, at least `floor`. */
export function stepStretchSpring(
  { stretch, velocity }: StretchSpring,
  elapsedSec: number,
  speed: number,
  floor: number,
): StretchSpring {
  const stepSec = Math.min(Math.max(elapsedSec, 0), LONGEST_STEP_SEC);
  const target = Math.min(MAX_STRETCH, Math.max(speed ** SPEED_EXPONENT / SPEED_DIVISOR, floor));
  const nextVelocity = velocity + (STIFFNESS * (target - stretch) - DAMPING * velocity) * stepSec;
  return { stretch: stretch + nextVelocity * stepSec, velocity: nextVelocity };
}

function isAtRest({ stretch, velocity }: StretchSpring, speed: number, floor: number): boolean {
  return Math.abs(stretch) < 0.0006 && Math.abs(velocity) < 0.006 && speed < 0.006 && floor === 0;
}
