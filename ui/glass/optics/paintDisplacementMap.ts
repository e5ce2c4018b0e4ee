import type { LensShape } from "./lensShape";
import { distanceToBox, measureLength } from "./roundedBox";

/** How steeply a lens falls on one axis: 0 at its centre, about 1 at its edge. */
type Slope = (distance: number) => number;

/** Weights of a point's displacement. `edge` is its distance to the outline. */
interface DisplacementWeights {
  /** 0 on the flat middle, nearly 1 at the rim. */
  bevelShare(x: number, y: number): number;
  /** The bump of extra displacement just inside the rim. */
  ridge(edge: number): number;
}

/** Light at a point and at its mirror image in the neighbouring quadrant, from 0 to 1. */
type RimLight = (x: number, y: number, edge: number, bevelShare: number) => [number, number];

/**
 * Paints the map of a lens into `size` × `size` RGBA pixels. Red and green say how far to the right and down
 * each point takes its color from, 128 being its own place; blue holds the light on the rim. The lens is
 * symmetric, so one quadrant is computed and mirrored.
 */
export function paintDisplacementMap(pixels: Uint8ClampedArray, size: number, shape: LensShape): void {
  const { lensHalfWidth: halfWidth, lensHalfHeight: halfHeight, curvature } = shape;
  const smallerHalf = Math.min(halfWidth, halfHeight);
  const outline = { halfWidth, halfHeight, radius: Math.min(shape.borderRadius, smallerHalf) };
  const slopeX = createSlope(halfWidth, smallerHalf, curvature);
  const slopeY = createSlope(halfHeight, smallerHalf, curvature);
  const weights = createDisplacementWeights(shape);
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
      const bevelShare = weights.bevelShare(x, y);
      const ridge = steepness > 0.0001 ? weights.ridge(edge) / steepness : 0;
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

function createSlope(half: number, smallerHalf: number, curvature: number): Slope {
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
function splaySlope(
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

function createDisplacementWeights(shape: LensShape): DisplacementWeights {
  const smallerHalf = Math.min(shape.lensHalfWidth, shape.lensHalfHeight);
  const ridgeReach = Math.max(2, shape.bendWidth * smallerHalf);
  return {
    bevelShare: shape.softEdge ? createBevelShare(shape, smallerHalf) : () => 1,
    ridge(edge) {
      if (edge >= 0) return 0;
      const inward = Math.max(0, 1 + edge / ridgeReach);
      // 6.75 brings the bump's peak, a third of the way in, to 1.
      return shape.bend * 6.75 * inward ** 2 * (1 - inward);
    },
  };
}

function createBevelShare(shape: LensShape, smallerHalf: number): DisplacementWeights["bevelShare"] {
  const bevel = Math.min(shape.depth * smallerHalf, smallerHalf - 1);
  const halfWidth = Math.max(0, shape.lensHalfWidth - bevel);
  const halfHeight = Math.max(0, shape.lensHalfHeight - bevel);
  const radius = Math.max(0, Math.min(shape.borderRadius, halfWidth, halfHeight));
  const middle = { halfWidth, halfHeight, radius };
  const gain = Math.sqrt(Math.PI) * (bevel > 0 ? Math.SQRT1_2 / bevel : 1e6);
  return (x, y) => 0.5 * (1 + Math.tanh(distanceToBox(middle, x, y) * gain));
}

/** A highlight along the rim that faces the light, and a soft glow inside it. */
function createRimLight(shape: LensShape): RimLight {
  const { sheen, glow, lensHalfWidth, lensHalfHeight } = shape;
  const angle = (shape.sheenAngle * Math.PI) / 180;
  const perWidth = Math.cos(angle) / lensHalfWidth;
  const perHeight = Math.sin(angle) / lensHalfHeight;
  const perSheenPx = shape.sheenWidth > 0 ? 1 / shape.sheenWidth : 0;
  const glowReach = Math.max(2, shape.glowSpread * Math.min(lensHalfWidth, lensHalfHeight));

  return (x, y, edge, bevelShare) => {
    const rim = edge < 0 ? Math.max(0, 1 + edge * perSheenPx) : 0;
    const near = edge < 0 ? Math.max(0, 1 + edge / glowReach) : 0;
    const rimPart = sheen > 0 && rim > 0 ? sheen * rim ** shape.sheenFalloff : 0;
    const glowPart =
      glow > 0 && near > 0 ? glow * (near * near * (3 - 2 * near)) ** shape.glowFalloff * bevelShare : 0;
    if (rimPart === 0 && glowPart === 0) return [0, 0];

    const lightFrom = (facing: number) => {
      const alignment = Math.min(1, Math.abs(facing) * Math.SQRT1_2);
      const rimLight = rimPart === 0 ? 0 : rimPart * (0.16 + 0.84 * alignment ** 1.6);
      return Math.min(1, rimLight + glowPart * (0.6 + 0.4 * alignment));
    };
    return [lightFrom(x * perWidth + y * perHeight), lightFrom(x * perWidth - y * perHeight)];
  };
}
