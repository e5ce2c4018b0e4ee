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
const FITTED_FOV = { min: 33, max: 75 };
/** A fitted picture is so much wider than its subject. */
const FRAME_MARGIN = 1.08;
const DESK = { yaw: 0.4, pitch: 0.5, dist: 2.9, fov: 38, rate: 3 };
/** From a station's focus to the middle of its five monitors, as the desk shot sees them. */
const DESK_AIM = { x: 0.28, y: 0.02 };

const WALL = {
  tx: WALL_GRID.x,
  ty: WALL_GRID.y0 + WALL_GRID.h + WALL_GRID.gap / 2,
  tz: WALL_GRID.z0 + (WALL_GRID.cols * (WALL_GRID.w + WALL_GRID.gap)) / 2,
  yaw: -Math.PI / 2,
  pitch: 0.06,
  dist: 8.2,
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
  return { ...DESK, tx: focus.x + DESK_AIM.x, ty: focus.y + DESK_AIM.y, tz: focus.z };
}

export function wallShot(aspect: number): OrbitShot {
  return { ...WALL, fov: fovToHold((WALL.tz - WALL_GRID.z0) / WALL.dist, aspect) };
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
 * of the picture. It then goes to the row's near end, aims at its middle as seen from there, and picks the lens that holds it.
 */
function keepDesksInFrame(shot: OrbitShot, { cx, cz, half, depth }: DeskBounds, aspect: number): OrbitShot {
  const eye = CAMERA_BOX.clampPoint(eyeOf(shot), new Vector3());
  const bearingOf = (x: number, z: number) => Math.atan2(eye.x - x, eye.z - z);
  const leftOfAxis = FRAME_MARGIN * Math.tan(bearingOf(cx - half, cz - depth / 2) - shot.yaw);
  if (leftOfAxis < aspect * Math.tan(MathUtils.degToRad(shot.fov / 2))) return shot;

  eye.x = Math.max(CAMERA_BOX.min.x, Math.min(eye.x, cx - half - 1.5));
  const leftmost = bearingOf(cx - half, cz - depth / 2);
  const rightmost = bearingOf(cx + half, cz + depth / 2);
  const yaw = (leftmost + rightmost) / 2;
  const reach = (eye.z - shot.tz) / Math.cos(yaw);
  const rise = eye.y - shot.ty;
  return {
    ...shot,
    tx: eye.x - Math.sin(yaw) * reach,
    yaw,
    pitch: Math.atan2(rise, reach),
    dist: Math.hypot(rise, reach),
    fov: fovToHold(Math.tan((leftmost - rightmost) / 2), aspect),
  };
}

/** In degrees, for a subject whose half width is this share of its distance. */
function fovToHold(halfWidthPerMetre: number, aspect: number): number {
  const fov = MathUtils.radToDeg(2 * Math.atan((FRAME_MARGIN * halfWidthPerMetre) / aspect));
  return MathUtils.clamp(fov, FITTED_FOV.min, FITTED_FOV.max);
}
