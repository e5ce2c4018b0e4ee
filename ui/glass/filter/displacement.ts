import { mapScaleMatrix } from "./mapScaleMatrix";

/** How much further red is displaced than blue, at a dispersion of 1. */
export const DISPERSION_SPREAD = 0.22;

/** Room for what a filter draws in from around its surface, beside the displacement, in px. */
const FILTER_MARGIN_PX = 28;

/** The side of a square with the same diagonal: what displacements are measured by. */
export function measureMeanSide(width: number, height: number): number {
  return Math.sqrt((width ** 2 + height ** 2) / 2);
}

/** How far outside its surface a filter may read, in px. */
export function measureFilterMargin(displacementPx: number, reach: number, depth = 0): number {
  return Math.ceil(displacementPx * reach * 0.5 + depth + FILTER_MARGIN_PX);
}

/** Weakens the axis that bends less; there is none when both bend alike. */
export function describeAxisMatrix(scaleX: number, scaleY: number): string | undefined {
  const larger = Math.max(scaleX, scaleY);
  return scaleX === scaleY || larger === 0 ? undefined : mapScaleMatrix(scaleX / larger, scaleY / larger);
}
