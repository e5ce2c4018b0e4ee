import { Box3, MathUtils, Vector3, type Vector3Like } from "three";
import type { CameraPose } from "../../kit/camera/cameraShot";
import type { OrbitShot } from "../../kit/camera/Orbit";
import { lerp } from "../../kit/math";
import { ROOM_BOX, WALL_GRID } from "../layout";
import type { DeskBounds } from "../rules/deskPlaces";

/** Where the orbit camera may be. */
export const CAMERA_BOX = new Box3(
  new Vector3(ROOM_BOX.x0 + 0.3, 0.4, ROOM_BOX.z0 + 0.3),
  new Vector3(ROOM_BOX.x1 - 0.3, ROOM_BOX.h - 0.25, ROOM_BOX.z1 - 0.3),
);

const RATE = 2.2;
/**
 * Where the overview is taken from, for a lone desk and for the longest row: so far beyond the row's near end and
 * behind its chairs, at this height, and aimed at that one. `half` is half the row's length; `openView` is
 * the radians of city to the left of the nearest desk.
 */
const VANTAGE = {
  lone: { half: 1.6, beyond: 2.5, behind: 2.4, y: 2.05, aimY: 1.3, openView: 0.08 },
  longest: { half: 10.1, beyond: 2.5, behind: 4.6, y: 4.1, aimY: 0.1, openView: 0 },
};
/** A tall picture looks more along the row. */
const PORTRAIT_BEHIND = 0.6;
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

/** A trailer's moves go closer still, and may be filmed upright: they start wider, and centred on the calls screen. */
export function trailerDeskShot(focus: Vector3Like): OrbitShot {
  return { ...DESK, fov: 46, tx: focus.x, ty: focus.y + 0.06, tz: focus.z };
}

export function wallShot(aspect: number): OrbitShot {
  return { ...WALL, fov: fovToHold((WALL.tz - WALL_GRID.z0) / WALL.dist, aspect) };
}

/** Along the row, with the city behind the desks and, where the picture is wide, the video wall at the far end. */
export function overviewShot({ cx, cz, half, depth }: DeskBounds, aspect: number): OrbitShot {
  const { lone, longest } = VANTAGE;
  const length = MathUtils.clamp(MathUtils.inverseLerp(lone.half, longest.half, half), 0, 1);
  const vantage = (key: keyof typeof lone) => lerp(lone[key], longest[key], length);
  const isPortrait = aspect < 1;
  const eye = new Vector3(
    cx - half - vantage("beyond"),
    vantage("y"),
    cz + depth / 2 + vantage("behind") * (isPortrait ? PORTRAIT_BEHIND : 1),
  ).clamp(CAMERA_BOX.min, CAMERA_BOX.max);

  const bearingOf = (x: number, z: number) => Math.atan2(eye.x - x, eye.z - z);
  const leftmost = bearingOf(cx - half, cz - depth / 2) + (isPortrait ? 0 : vantage("openView"));
  const rightmost = isPortrait
    ? bearingOf(cx + half, cz + depth / 2)
    : bearingOf(WALL.tx, 2 * WALL.tz - WALL_GRID.z0);
  const yaw = (leftmost + rightmost) / 2;
  const reach = Math.hypot(cx - eye.x, cz - eye.z);
  const rise = eye.y - vantage("aimY");
  return {
    tx: eye.x - Math.sin(yaw) * reach,
    ty: vantage("aimY"),
    tz: eye.z - Math.cos(yaw) * reach,
    yaw,
    pitch: Math.atan2(rise, reach),
    dist: Math.hypot(rise, reach),
    fov: fovToHold(Math.tan((leftmost - rightmost) / 2), aspect),
    rate: RATE,
  };
}

export function eyeOf({ tx, ty, tz, yaw, pitch, dist }: CameraPose, into = new Vector3()): Vector3 {
  const reach = Math.cos(pitch) * dist;
  return into.set(tx + Math.sin(yaw) * reach, ty + Math.sin(pitch) * dist, tz + Math.cos(yaw) * reach);
}

/** In degrees, for a subject whose half width is this share of its distance. */
function fovToHold(halfWidthPerMetre: number, aspect: number): number {
  const fov = MathUtils.radToDeg(2 * Math.atan((FRAME_MARGIN * halfWidthPerMetre) / aspect));
  return MathUtils.clamp(fov, FITTED_FOV.min, FITTED_FOV.max);
}
