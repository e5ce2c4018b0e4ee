/**
 * An SVG colour matrix that scales a map's displacement (red and green, around their neutral half) and keeps
 * its light (blue).
 */
export function mapScaleMatrix(scaleX: number, scaleY: number): string {
  return [
    [scaleX, 0, 0, 0, 0.5 * (1 - scaleX)],
    [0, scaleY, 0, 0, 0.5 * (1 - scaleY)],
    [0, 0, 1, 0, 0],
    [0, 0, 0, 1, 0],
  ]
    .flat()
    .join(" ");
}
