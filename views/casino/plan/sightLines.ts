import type { Segment } from "../../kit/walk/walkSpace";
import type { FloorPoint } from "./floorPoint";

interface Vector extends FloorPoint {
  y: number;
}

/** How far along a ray it comes closest to someone standing there, and by how much it misses them. */
export interface RayHit {
  t: number;
  off: number;
}

const BODY_HEIGHT = 1.75;
/** Someone who stands against a wall still sees into the room. */
const END_MARGIN = 1e-4;

/** Null where the ray points away, ends short, or passes above or below. */
export function rayPointHit(
  origin: Vector,
  direction: Vector,
  px: number,
  pz: number,
  reach: number,
  height = BODY_HEIGHT,
): RayHit | null {
  const floorLength = Math.hypot(direction.x, direction.z);
  if (floorLength < 1e-6) return null;
  const t = ((px - origin.x) * direction.x + (pz - origin.z) * direction.z) / floorLength ** 2;
  const y = origin.y + direction.y * t;
  if (t <= 0 || t > reach || y < 0 || y > height) return null;
  return { t, off: Math.hypot(origin.x + direction.x * t - px, origin.z + direction.z * t - pz) };
}

export function segmentCrossesWalls(
  ax: number,
  az: number,
  bx: number,
  bz: number,
  walls: readonly Segment[],
): boolean {
  const dx = bx - ax;
  const dz = bz - az;
  return walls.some(([x0, z0, x1, z1]) => {
    const cross = dx * (z1 - z0) - dz * (x1 - x0);
    if (Math.abs(cross) < 1e-9) return false;
    const along = ((x0 - ax) * (z1 - z0) - (z0 - az) * (x1 - x0)) / cross;
    const onWall = ((x0 - ax) * dz - (z0 - az) * dx) / cross;
    return along > END_MARGIN && along < 1 - END_MARGIN && onWall >= 0 && onWall <= 1;
  });
}
