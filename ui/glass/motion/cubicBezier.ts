/**
 * Builds easing functions from the control points of a cubic Bézier curve. Both axes are
 * polynomials in a parameter t, so an ease first solves x(t) = progress and then returns y(t).
 * Newton's method is tried first, and bisection takes over where it gives up.
 */
export type Ease = (progress: number) => number;

const PRECISION = 1e-6;
const NEWTON_STEPS = 8;

/** The easing curve from (0, 0) to (1, 1) with the given control points. */
export function cubicBezier(x1: number, y1: number, x2: number, y2: number): Ease {
  const x = createAxis(x1, x2);
  const y = createAxis(y1, y2);
  return (progress) => {
    if (progress <= 0) return 0;
    if (progress >= 1) return 1;
    return y.at(solveByNewton(x, progress) ?? solveByBisection(x, progress));
  };
}

interface Axis {
  at(t: number): number;
  slopeAt(t: number): number;
}

function createAxis(p1: number, p2: number): Axis {
  // For 0.34 and 0.42: c = 1.02, b = −0.78, a = 0.76. The three add up to 1, so the axis ends at
  // 1.
  const c = 3 * p1;
  const b = 3 * (p2 - p1) - c;
  const a = 1 - c - b;
  return {
    at: (t) => ((a * t + b) * t + c) * t,
    slopeAt: (t) => (3 * a * t + 2 * b) * t + c,
  };
}

function solveByNewton(axis: Axis, target: number): number | null {
  let t = target;
  for (let step = 0; step < NEWTON_STEPS; step++) {
    const miss = axis.at(t) - target;
    if (Math.abs(miss) < PRECISION) return t;
    const slope = axis.slopeAt(t);
    // Dividing by a slope near zero would throw t far off the curve.
    if (Math.abs(slope) < PRECISION) return null;
    t -= miss / slope;
  }
  return null;
}

function solveByBisection(axis: Axis, target: number): number {
  let low = 0;
  let high = 1;
  let t = target;
  // The shrinking interval ends the loop even where x is too steep to come within `PRECISION`.
  while (high - low >= PRECISION / 10) {
    const miss = axis.at(t) - target;
    if (Math.abs(miss) < PRECISION) break;
    if (miss < 0) low = t;
    else high = t;
    t = (low + high) / 2;
  }
  return t;
}
