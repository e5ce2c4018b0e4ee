/** How much further red is displaced than blue, at a dispersion of 1. */
export const DISPERSION_SPREAD = 0.22;

/** Margin that a filter samples beyond its displacement, in px. */
const FILTER_MARGIN_PX = 28;

/** The side of a square with the same diagonal: the unit of displacement strength. */
export function measureMeanSide(width: number, height: number): number {
  return Math.sqrt((width ** 2 + height ** 2) / 2);
}

/** How far outside its surface a filter may read, in px. */
export function measureFilterMargin(displacementPx: number, reach: number, depth = 0): number {
  return Math.ceil(displacementPx * reach * 0.5 + depth + FILTER_MARGIN_PX);
}

/** The color matrix that scales down the weaker axis; none when both are equal. */
export function describeAxisMatrix(scaleX: number, scaleY: number): string | undefined {
  const larger = Math.max(scaleX, scaleY);
  return scaleX === scaleY || larger === 0 ? undefined : mapScaleMatrix(scaleX / larger, scaleY / larger);
}

/**
 * An SVG color matrix that scales a map's displacement (red and green, around their neutral half) and keeps
 * its light (blue).
 */
function mapScaleMatrix(scaleX: number, scaleY: number): string {
  return [
    [scaleX, 0, 0, 0, 0.5 * (1 - scaleX)],
    [0, scaleY, 0, 0, 0.5 * (1 - scaleY)],
    [0, 0, 1, 0, 0],
    [0, 0, 0, 1, 0],
  ]
    .flat()
    .join(" ");
}
