import type { LensShape } from "./lensShape";
import { distanceToBox } from "./roundedBox";

/** How much of its slope a point is displaced by. `edge` is its distance to the outline. */
export interface Pull {
  /** 0 on the flat middle, nearly 1 at the rim. */
  bevelShare(x: number, y: number): number;
  /** The bump of extra displacement just inside the rim. */
  ridge(edge: number): number;
}

export function createPull(shape: LensShape): Pull {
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

function createBevelShare(shape: LensShape, smallerHalf: number): Pull["bevelShare"] {
  const bevel = Math.min(shape.depth * smallerHalf, smallerHalf - 1);
  const halfWidth = Math.max(0, shape.lensHalfWidth - bevel);
  const halfHeight = Math.max(0, shape.lensHalfHeight - bevel);
  const radius = Math.max(0, Math.min(shape.borderRadius, halfWidth, halfHeight));
  const middle = { halfWidth, halfHeight, radius };
  const gain = Math.sqrt(Math.PI) * (bevel > 0 ? Math.SQRT1_2 / bevel : 1e6);
  return (x, y) => 0.5 * (1 + Math.tanh(distanceToBox(middle, x, y) * gain));
}
