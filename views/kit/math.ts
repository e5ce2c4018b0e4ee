import { clamp } from "#model/values/clamp";

/** Approaches the goal exponentially, at the same pace whatever the frame rate. An infinite rate jumps. */
export function damp(current: number, goal: number, rate: number, dt: number): number {
  return rate === Number.POSITIVE_INFINITY ? goal : goal + (current - goal) * Math.exp(-rate * dt);
}

export function lerp(from: number, to: number, progress: number): number {
  return from + (to - from) * progress;
}

/** Eases in and out between 0 and 1, and rests outside. */
export function smoothstep(progress: number): number {
  const t = clamp(progress, 0, 1);
  return t * t * (3 - 2 * t);
}

/** The same direction between −π and π. */
export function wrapAngle(angle: number): number {
  return Math.atan2(Math.sin(angle), Math.cos(angle));
}
