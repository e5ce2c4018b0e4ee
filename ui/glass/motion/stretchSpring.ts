/** A spring between speed and shape: what moves fast grows long. */
export interface StretchSpring {
  stretch: number;
  velocity: number;
}

export const MAX_STRETCH = 0.34;

const STIFFNESS = 176;
const DAMPING = 13.6;
const SPEED_EXPONENT = 0.75;
const SPEED_DIVISOR = 84;
const LONGEST_STEP_SEC = 0.033;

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

export function isAtRest({ stretch, velocity }: StretchSpring, speed: number, floor: number): boolean {
  return Math.abs(stretch) < 0.0006 && Math.abs(velocity) < 0.006 && speed < 0.006 && floor === 0;
}
