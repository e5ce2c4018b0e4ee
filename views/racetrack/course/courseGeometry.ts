import { clamp } from "#model/values/clamp";

// In scene units, with y up and the ground at 0. A place on the course is a lane offset, measured outward from the
// inner edge of the racing surface, and a distance along that lane's lap.

export interface Point {
  x: number;
  y: number;
  z: number;
}

/** Half the length of the straights. */
export const LH = 7;
/** Inner radius of the turns. */
export const R0 = 4.6;
/** Width of the racing surface. */
export const TW = 4.4;
/** x of the finish line, on the far straight (z < 0). */
export const XF = -3;
/** x of the starting gate, on the near straight (z > 0). */
export const GATE_X = 2.2;
/** x of the gap in the outer rail through which runners walk in. */
export const RAIL_GAP_X = GATE_X - 6;
export const STALL_COUNT = 8;

export const WINNERS_CIRCLE: Readonly<Point> = { x: -7.6, y: 0, z: 0.2 };
export const LOSSES_PADDOCK: Readonly<Point> = { x: 18.4, y: 0, z: 0.4 };
export const POND_CENTER: Readonly<Point> = { x: 8.6, y: 0, z: 0.4 };
export const TOTE_SPOT: Readonly<Point> = { x: 2.4, y: 0, z: -1.3 };

export const PADDOCK_SIZE = { x: 3.2, z: 5.8 };
export const POND_RADIUS = { x: 2, z: 1.7 };
/** `lift` is the height of the board's lower edge, `depth` the way from its one face to the other. */
export const TOTE_SIZE = { width: 7.2, height: 2.7, lift: 0.75, depth: 0.22 };

/** The prices, in cents, whose lanes are chalked on the track. */
export const PRICE_LANES = [90, 70, 50, 30, 10];

/** The same in every lane. */
export const finishDistance = LH - XF;

/** Favourites run inside, longshots outside. */
export function laneOffset(priceCents: number): number {
  return 0.35 + (1 - clamp(priceCents, 1, 99) / 100) * (TW - 0.7);
}

export function lapLength(offset: number): number {
  return 4 * LH + 2 * Math.PI * (R0 + offset);
}

export function gateDistance(offset: number): number {
  return 2 * LH + Math.PI * (R0 + offset) + GATE_X + LH;
}

/** Stall 0 is the innermost. */
export function stallOf(offset: number): number {
  return clamp(Math.floor((offset / TW) * STALL_COUNT), 0, STALL_COUNT - 1);
}

/**
 * Writes the place on the ground to `out` and returns the heading there, 0 facing +x. A lap starts at the east end of
 * the far straight and passes the finish, the west turn, the gate and the east turn.
 */
export function trackPoint(distance: number, offset: number, out: Point): number {
  const radius = R0 + offset;
  const lap = lapLength(offset);
  const wrapped = distance - Math.floor(distance / lap) * lap;
  // The second half of the lap is the first, turned round the centre.
  const isSecondHalf = wrapped >= lap / 2;
  const along = isSecondHalf ? wrapped - lap / 2 : wrapped;
  const side = isSecondHalf ? -1 : 1;
  const turn = Math.max(0, along - 2 * LH) / radius;
  out.x = side * (LH - Math.min(along, 2 * LH) - radius * Math.sin(turn));
  out.y = 0;
  out.z = -side * radius * Math.cos(turn);
  return (isSecondHalf ? 2 : 1) * Math.PI + turn;
}
