import type { LensShape } from "./lensShape";
import { createPull } from "./pull";
import { createRimLight } from "./rimLight";
import { distanceToBox, measureLength } from "./roundedBox";
import { createSlope, splaySlope } from "./slopes";

/**
 * Paints the map of a lens into `size` × `size` RGBA pixels. Red and green say how far to the right and down
 * each point takes its colour from, 128 being its own place; blue holds the light on the rim. The lens is
 * symmetric, so one quadrant is computed and mirrored.
 */
export function paintDisplacementMap(pixels: Uint8ClampedArray, size: number, shape: LensShape): void {
  const { lensHalfWidth: halfWidth, lensHalfHeight: halfHeight, curvature } = shape;
  const smallerHalf = Math.min(halfWidth, halfHeight);
  const outline = { halfWidth, halfHeight, radius: Math.min(shape.borderRadius, smallerHalf) };
  const slopeX = createSlope(halfWidth, smallerHalf, curvature);
  const slopeY = createSlope(halfHeight, smallerHalf, curvature);
  const pull = createPull(shape);
  const rimLight = createRimLight(shape);

  const quadrant = Math.floor(size / 2);
  for (let row = 0; row < quadrant; row++) {
    const y = halfHeight * (1 - (row + 0.5) / (size / 2));
    for (let column = 0; column < quadrant; column++) {
      const x = halfWidth * (1 - (column + 0.5) / (size / 2));
      const edge = distanceToBox(outline, x, y);
      if (shape.clipToShape && edge >= 0) {
        writeMirrored(pixels, size, row, column, [0, 0], [0, 0]);
        continue;
      }
      let slope: [number, number] = [slopeX(x), slopeY(y)];
      if (shape.splay > 0) slope = splaySlope(slope, x, y, shape);
      const steepness = measureLength(slope[0], slope[1]);
      const bevelShare = pull.bevelShare(x, y);
      const ridge = steepness > 0.0001 ? pull.ridge(edge) / steepness : 0;
      const gain = 0.5 * bevelShare * (1 + ridge);
      const light = rimLight(x, y, edge, bevelShare);
      writeMirrored(pixels, size, row, column, [slope[0] * gain, slope[1] * gain], light);
    }
  }
}

function writeMirrored(
  pixels: Uint8ClampedArray,
  size: number,
  row: number,
  column: number,
  [dx, dy]: [number, number],
  [light, mirroredLight]: [number, number],
): void {
  const farRow = size - 1 - row;
  const farColumn = size - 1 - column;
  writePixel(pixels, row * size + column, dx, dy, light);
  writePixel(pixels, row * size + farColumn, -dx, dy, mirroredLight);
  writePixel(pixels, farRow * size + column, dx, -dy, mirroredLight);
  writePixel(pixels, farRow * size + farColumn, -dx, -dy, light);
}

function writePixel(pixels: Uint8ClampedArray, index: number, dx: number, dy: number, light: number): void {
  pixels[index * 4] = Math.round((0.5 + dx) * 255);
  pixels[index * 4 + 1] = Math.round((0.5 + dy) * 255);
  pixels[index * 4 + 2] = Math.round(128 + 127 * light);
  pixels[index * 4 + 3] = 255;
}
