import { clamp } from "#model/values/clamp";

export type Segment = readonly [x0: number, z0: number, x1: number, z1: number];
export type Circle = readonly [x: number, z: number, r: number];

/** A raised floor whose top lies at `h`. */
export type Platform =
  | { kind: "disc"; x: number; z: number; r: number; h: number }
  | { kind: "rect"; x0: number; x1: number; z0: number; z1: number; h: number };

/** The floor plan of a view that can be walked, in metres and radians. */
export interface WalkSpace {
  /** The thickness of every wall. */
  wallT: number;
  walls: readonly Segment[];
  /** Tables, pillars, chairs: no jump clears them. */
  props: readonly Circle[];
  platforms?: readonly Platform[];
  /** Yaw 0 looks along −z. */
  start: { x: number; z: number; yaw: number; pitch?: number };
  /** Walking into one ends the walk. */
  exits?: readonly Segment[];
  /** The eye's height above the ground. */
  eye: number;
  /** In metres a second. */
  speed: number;
}

interface Point {
  x: number;
  z: number;
}

type RectPlatform = Extract<Platform, { kind: "rect" }>;

export const BODY_RADIUS = 0.28;
/** A platform that is no higher above the feet is stepped onto; a higher one is in the way. */
const STEP_HEIGHT = 0.12;
/** Being pushed out of one obstacle may end in another. */
const MAX_PASSES = 3;
/** Nearer than this, two points give no direction. */
const EPSILON = 1e-9;
const NONE = [] as const;

/** The nearest place where a body, its feet at height `hop`, touches nothing. */
export function resolveCollision(
  x: number,
  z: number,
  space: WalkSpace,
  radius = BODY_RADIUS,
  hop = 0,
): [x: number, z: number] {
  const body = { x, z };
  for (let pass = 0; pass < MAX_PASSES; pass++) {
    const { x: fromX, z: fromZ } = body;
    for (const wall of space.walls) leaveWall(body, wall, radius + space.wallT / 2);
    for (const prop of space.props) leaveCircle(body, prop[0], prop[1], radius + prop[2]);
    for (const platform of space.platforms ?? NONE) {
      if (platform.h <= hop + STEP_HEIGHT) continue;
      if (platform.kind === "disc") leaveCircle(body, platform.x, platform.z, radius + platform.r);
      else leaveRect(body, platform, radius);
    }
    if (body.x === fromX && body.z === fromZ) break;
  }
  return [body.x, body.z];
}

/** The same space with only the obstacles whose edge is no farther from the point than `reach`. */
export function spaceAround(point: Point, space: WalkSpace, reach: number): WalkSpace {
  const isNear = (x: number, z: number, clearance: number) =>
    lengthOf(point.x - x, point.z - z) <= reach + clearance;
  return {
    ...space,
    walls: space.walls.filter((wall) => {
      const { x, z } = nearestOnSegment(point, wall);
      return isNear(x, z, space.wallT / 2);
    }),
    props: space.props.filter(([x, z, r]) => isNear(x, z, r)),
  };
}

/** The highest surface under a point that feet at height `hop` can stand on. */
export function groundHeight(x: number, z: number, space: WalkSpace, hop: number): number {
  let ground = 0;
  for (const platform of space.platforms ?? NONE) {
    if (platform.h <= hop + STEP_HEIGHT && covers(platform, x, z)) ground = Math.max(ground, platform.h);
  }
  return ground;
}

/** Infinite in a space without exits. */
export function distanceToExit(point: Point, space: WalkSpace): number {
  let distance = Number.POSITIVE_INFINITY;
  for (const exit of space.exits ?? NONE) {
    const { x, z } = nearestOnSegment(point, exit);
    distance = Math.min(distance, lengthOf(point.x - x, point.z - z));
  }
  return distance;
}

function covers(platform: Platform, x: number, z: number): boolean {
  if (platform.kind === "disc") return lengthOf(x - platform.x, z - platform.z) <= platform.r;
  return x >= platform.x0 && x <= platform.x1 && z >= platform.z0 && z <= platform.z1;
}

function nearestOnSegment({ x, z }: Point, segment: Segment): Point {
  const dx = segment[2] - segment[0];
  const dz = segment[3] - segment[1];
  const along = clamp(((x - segment[0]) * dx + (z - segment[1]) * dz) / (dx * dx + dz * dz || 1), 0, 1);
  return { x: segment[0] + dx * along, z: segment[1] + dz * along };
}

function leaveWall(body: Point, wall: Segment, clearance: number): void {
  const { x, z } = nearestOnSegment(body, wall);
  if (lengthOf(body.x - x, body.z - z) < EPSILON) {
    // On the wall itself neither side is the nearer: take the one that its normal points to.
    body.x = x - (wall[3] - wall[1]);
    body.z = z + (wall[2] - wall[0]);
    placeAtDistance(body, x, z, clearance);
  } else {
    leaveCircle(body, x, z, clearance);
  }
}

function leaveCircle(body: Point, x: number, z: number, radius: number): void {
  if (lengthOf(body.x - x, body.z - z) < radius - EPSILON) placeAtDistance(body, x, z, radius);
}

function leaveRect(body: Point, rect: RectPlatform, clearance: number): void {
  const { x, z } = body;
  const { x0, x1, z0, z1 } = rect;
  if (!covers(rect, x, z)) {
    leaveCircle(body, clamp(x, x0, x1), clamp(z, z0, z1), clearance);
    return;
  }
  const depth = Math.min(x - x0, x1 - x, z - z0, z1 - z);
  if (depth === x - x0) body.x = x0 - clearance;
  else if (depth === x1 - x) body.x = x1 + clearance;
  else body.z = depth === z - z0 ? z0 - clearance : z1 + clearance;
}

/** Along the line from (x, z) through the body, or along +x when there is none. */
function placeAtDistance(body: Point, x: number, z: number, distance: number): void {
  const length = lengthOf(body.x - x, body.z - z);
  const isCentred = length < EPSILON;
  body.x = x + (isCentred ? 1 : (body.x - x) / length) * distance;
  body.z = z + (isCentred ? 0 : (body.z - z) / length) * distance;
}

/** Unlike `Math.hypot`, it allocates nothing, and a frame needs it for every obstacle. */
function lengthOf(dx: number, dz: number): number {
  return Math.sqrt(dx * dx + dz * dz);
}
