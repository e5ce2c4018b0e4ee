import { describeAxisMatrix, measureFilterMargin, measureMeanSide } from "../filter/displacement";
import type { ResolvedOptics } from "../optics/glassOptics";
import type { SurfaceShape } from "./useSurfaceShape";

export interface Bend {
  /** The maximum displacement, in px. */
  displacement: number;
  axisMatrix?: string;
  /** How far the filter reaches beyond the surface, in px. */
  margin: number;
}

const NO_BEND: Bend = { displacement: 0, margin: 0 };
/** Strength is quantized, so that resizing by a pixel keeps the filter. */
const STRENGTH_STEPS = 2000;
/** Dispersion needs a wider margin. */
const DISPERSED_REACH = 1.2;

export function measureBend({ width, height }: SurfaceShape, optics: ResolvedOptics, bendPx?: number): Bend {
  if (width === 0 || height === 0) return NO_BEND;
  const side = measureMeanSide(width, height);
  const strength =
    bendPx === undefined ? optics.strength : Math.round((bendPx / side) * STRENGTH_STEPS) / STRENGTH_STEPS;
  const scaleX = optics.scaleX ?? strength;
  const scaleY = optics.scaleY ?? strength;
  const displacement = Math.max(scaleX, scaleY) * side;
  return {
    displacement,
    axisMatrix: describeAxisMatrix(scaleX, scaleY),
    margin: measureFilterMargin(displacement, optics.dispersion > 0 ? DISPERSED_REACH : 1),
  };
}
