import type { LensShape } from "./lensShape";

/** Light at a point and at its mirror image in the neighbouring quadrant, from 0 to 1. */
export type RimLight = (x: number, y: number, edge: number, bevelShare: number) => [number, number];

/** A highlight along the rim that faces the light, and a soft glow inside it. */
export function createRimLight(shape: LensShape): RimLight {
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
