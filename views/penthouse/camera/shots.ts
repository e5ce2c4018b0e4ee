import { Box3, MathUtils, Vector3, type Vector3Like } from "three";
import type { CameraPose } from "../../kit/camera/cameraShot";
import type { OrbitShot } from "../../kit/camera/Orbit";
import { ROOM_BOX, WALL_GRID } from "../layout";
import type { DeskBounds } from "../rules/deskPlaces";

/** Where the orbit camera may be. */
export const CAMERA_BOX = new Box3(
  new Vector3(ROOM_BOX.x0 + 0.3, 0.4, ROOM_BOX.z0 + 0.3),
  new Vector3(ROOM_BOX.x1 - 0.3, ROOM_BOX.h - 0.25, ROOM_BOX.z1 - 0.3),
);

const RATE = 2.2;
const OVERVIEW = { ty: 0.95, yaw: -0.62, pitch: 0.36, fov: 42, rate: RATE };
const MAX_FOV = 75;
/** So much wider than the desks is a refitted overview. */
const FRAME_MARGIN = 1.08;
const DESK = { yaw: 0.4, pitch: 0.5, dist: 2.9, fov: 46, rate: 3 };

export const WALL_SHOT: OrbitShot = {
  tx: WALL_GRID.x,
  ty: WALL_GRID.y0 + WALL_GRID.h + WALL_GRID.gap / 2,
  tz: WALL_GRID.z0 + (WALL_GRID.cols * (WALL_GRID.w + WALL_GRID.gap)) / 2,
  yaw: -Math.PI / 2,
  pitch: 0.06,
  dist: 8.2,
  fov: 50,
  rate: RATE,
};

export const SKYLINE_SHOT: OrbitShot = {
  tx: -6,
  ty: 1.7,
  tz: -10,
  yaw: 0.42,
  pitch: 0.1,
  dist: 9.5,
  fov: 50,
  rate: RATE,
};

export function deskShot(focus: Vector3Like): OrbitShot {
  return { ...DESK, tx: focus.x, ty: focus.y + 0.06, tz: focus.z };
}

export function overviewShot(bounds: DeskBounds, aspect: number): OrbitShot {
  const { cx, cz, half, depth } = bounds;
  const halfWidthPerMetre = Math.tan(MathUtils.degToRad(OVERVIEW.fov / 2)) * aspect;
  const dist = Math.max(8, (1.06 * half) / halfWidthPerMetre + 0.6 * depth + 3.2);
  return keepDesksInFrame({ ...OVERVIEW, tx: cx + 2.2, tz: cz + 0.4, dist }, bounds, aspect);
}

export function eyeOf({ tx, ty, tz, yaw, pitch, dist }: CameraPose, into = new Vector3()): Vector3 {
  const reach = Math.cos(pitch) * dist;
  return into.set(tx + Math.sin(yaw) * reach, ty + Math.sin(pitch) * dist, tz + Math.cos(yaw) * reach);
}

/**
 * The back wall keeps the camera from standing as far off as a long row needs, which would leave the nearest desks out
 * of the picture. It then goes to the row's near end, aims at its middle as seen from there, and widens its lens.
 */
function keepDesksInFrame(shot: OrbitShot, { cx, cz, half, depth }: DeskBounds, aspect: number): OrbitShot {
  const eye = CAMERA_BOX.clampPoint(eyeOf(shot), new Vector3());
  if (eye.z < CAMERA_BOX.max.z) return shot;
  eye.x = Math.max(CAMERA_BOX.min.x, Math.min(eye.x, cx - half - 1.5));
  const bearingOf = (x: number, z: number) => Math.atan2(eye.x - x, eye.z - z);
  const leftmost = bearingOf(cx - half, cz - depth / 2);
  const rightmost = bearingOf(cx + half, cz + depth / 2);
  const yaw = (leftmost + rightmost) / 2;
  const neededFov = 2 * Math.atan((FRAME_MARGIN * Math.tan((leftmost - rightmost) / 2)) / aspect);
  const reach = (eye.z - shot.tz) / Math.cos(yaw);
  const rise = eye.y - shot.ty;
  return {
    ...shot,
    tx: eye.x - Math.sin(yaw) * reach,
    yaw,
    pitch: Math.atan2(rise, reach),
    dist: Math.hypot(rise, reach),
    fov: MathUtils.clamp(MathUtils.radToDeg(neededFov), shot.fov, MAX_FOV),
  };
}
