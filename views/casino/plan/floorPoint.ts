export interface FloorPoint {
  readonly x: number;
  readonly z: number;
}

/** A place and the heading of whoever or whatever stands there. */
export interface FloorPose extends FloorPoint {
  readonly yaw: number;
}

/** Headings of figures and furniture: a yaw θ faces (sin θ, cos θ). A walker's own yaw looks the opposite way. */
export const FACING = { front: 0, right: Math.PI / 2, back: Math.PI, left: -Math.PI / 2 } as const;

export function yawToward(from: FloorPoint, to: FloorPoint): number {
  return Math.atan2(to.x - from.x, to.z - from.z);
}

export function floorDistance(from: FloorPoint, to: FloorPoint): number {
  return Math.sqrt((to.x - from.x) ** 2 + (to.z - from.z) ** 2);
}

/** For what a frame asks of everybody on the floor: unlike a distance, the answer needs no memory. */
export function isWithin(reach: number, from: FloorPoint, to: FloorPoint): boolean {
  return (to.x - from.x) ** 2 + (to.z - from.z) ** 2 <= reach ** 2;
}

/** 0° lies along +x, 90° along +z. */
export function polarPoint(x: number, z: number, degrees: number, radius: number): FloorPoint {
  const angle = (degrees * Math.PI) / 180;
  return { x: x + Math.cos(angle) * radius, z: z + Math.sin(angle) * radius };
}

/** The point so far ahead of a pose, and so far to its side. */
export function offsetPoint({ x, z, yaw }: FloorPose, ahead: number, aside = 0): FloorPoint {
  const [sin, cos] = [Math.sin(yaw), Math.cos(yaw)];
  return { x: x + sin * ahead + cos * aside, z: z + cos * ahead - sin * aside };
}
