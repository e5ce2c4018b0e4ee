import type { AnimatedValue } from "./animatedValue";
import { cubicBezier, type Ease } from "./cubicBezier";
import { prefersReducedMotion } from "./prefersReducedMotion";

export interface TweenOptions {
  /** In seconds. */
  duration?: number;
  ease?: Ease;
  /** Not called for a tween that was stopped. */
  onComplete?: () => void;
}

export interface Tween {
  stop(): void;
}

/** Shoots past its end by some 4 % and settles. */
export const easeOvershoot = cubicBezier(0.34, 1.36, 0.42, 1);

const runningTweens = new WeakMap<AnimatedValue, Tween>();
const FINISHED: Tween = { stop() {} };

/** Moves a value to its target. A value has one tween at a time: a new one stops the last. */
export function tweenAnimatedValue(value: AnimatedValue, target: number, options: TweenOptions = {}): Tween {
  const { duration = 0.3, ease = easeOvershoot, onComplete } = options;
  runningTweens.get(value)?.stop();
  if (value.get() === target || duration <= 0 || prefersReducedMotion()) {
    value.set(target);
    onComplete?.();
    return FINISHED;
  }

  const from = value.get();
  let startMs: number | null = null;
  let frame = requestAnimationFrame(step);
  const tween: Tween = {
    stop() {
      cancelAnimationFrame(frame);
      if (runningTweens.get(value) === tween) runningTweens.delete(value);
    },
  };
  runningTweens.set(value, tween);
  return tween;

  function step(nowMs: number) {
    startMs ??= nowMs;
    const progress = (nowMs - startMs) / (duration * 1000);
    if (progress < 1) {
      frame = requestAnimationFrame(step);
      value.set(from + (target - from) * ease(progress));
      return;
    }
    runningTweens.delete(value);
    value.set(target);
    onComplete?.();
  }
}
