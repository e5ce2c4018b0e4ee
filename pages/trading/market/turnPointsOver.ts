import type { PricePoint, VenuePricePoint } from "#model/engine/terminalMarkets";
import { turnOver } from "./quoteSide";

/** A price line in the terms of the other side, with that of the second venue if there is one. */
export function turnPointsOver<Point extends PricePoint & Partial<VenuePricePoint>>(
  points: readonly Point[],
): Point[] {
  return points.map((point) => ({
    ...point,
    p: turnOver(point.p),
    ...(point.k !== undefined && { k: turnOver(point.k) }),
  }));
}
