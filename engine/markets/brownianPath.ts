import { hash } from "../world/randomSource";

/**
 * A random walk over 0 to 1 that begins at 0 and can be asked at any point without walking there: each level
 * halves the span and adds its own draw. At 1 its spread is 1.
 */
export function brownianAt(seed: number, position: number, levels: number): number {
  if (position <= 0) return 0;
  let left = 0;
  let right = drawNormal(seed, 1);
  if (position >= 1) return right;

  let node = 1;
  let start = 0;
  let span = 1;
  for (let level = 0; level < levels; level += 1) {
    const middle = (left + right) / 2 + drawNormal(seed, node + 1) * (Math.sqrt(span) / 2);
    span /= 2;
    node *= 2;
    if (position < start + span) {
      right = middle;
    } else {
      left = middle;
      start += span;
      node += 1;
    }
  }
  return left + ((right - left) * (position - start)) / span;
}

/** Roughly normal, spread 1: the sum of a hash's four bytes. */
export function drawNormal(seed: number, index: number): number {
  const bits = hash(seed, index);
  const sum = (bits & 255) + ((bits >>> 8) & 255) + ((bits >>> 16) & 255) + (bits >>> 24);
  return (sum - 510) / 147.8;
}

/** Share of a normal distribution below `x`, within a ten-thousandth. */
export function normalShare(x: number): number {
  const t = 1 / (1 + 0.2316419 * Math.abs(x));
  const tail =
    0.3989423 *
    Math.exp((-x * x) / 2) *
    t *
    (0.3193815 + t * (-0.3565638 + t * (1.781478 + t * (-1.821256 + t * 1.330274))));
  return x > 0 ? 1 - tail : tail;
}

/** The x below which this share of a normal distribution lies; good enough to start a path. */
export function normalPoint(share: number): number {
  return Math.log(share / (1 - share)) / 1.702;
}
