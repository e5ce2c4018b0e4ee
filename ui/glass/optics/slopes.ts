import type { LensShape } from "./lensShape";
import { measureLength } from "./roundedBox";

/** How steeply a lens falls on one axis: 0 at its centre, about 1 at its edge. */
export type Slope = (distance: number) => number;

export function createSlope(half: number, smallerHalf: number, curvature: number): Slope {
  if (curvature <= 0) return (distance) => Math.min(distance / half, 1);
  // The circle that meets the edge with this sag.
  const sagPx = Math.max(0.01, Math.min(curvature * smallerHalf, smallerHalf - 1));
  const radius = (half ** 2 + sagPx ** 2) / (2 * sagPx);
  const gain = half / (2 * sagPx);
  return (distance) => {
    const reached = Math.min(distance, 0.999 * radius);
    return (reached / Math.sqrt(radius ** 2 - reached ** 2)) * gain;
  };
}

/** Turns a slope toward the normal of the straight edges nearby and keeps its steepness. */
export function splaySlope(
  [slopeX, slopeY]: [number, number],
  x: number,
  y: number,
  shape: LensShape,
): [number, number] {
  const reach = 0.5 * Math.min(shape.lensHalfWidth, shape.lensHalfHeight);
  const nearTop = Math.max(0, 1 - (shape.lensHalfHeight - y) / reach) * shape.splay;
  const nearSide = Math.max(0, 1 - (shape.lensHalfWidth - x) / reach) * shape.splay;
  if (nearTop <= 0.001 && nearSide <= 0.001) return [slopeX, slopeY];
  const turnedX = slopeX * (1 - nearTop);
  const turnedY = slopeY * (1 - nearSide);
  const length = measureLength(turnedX, turnedY);
  const gain = length > 0.001 ? measureLength(slopeX, slopeY) / length : 1;
  return [turnedX * gain, turnedY * gain];
}
