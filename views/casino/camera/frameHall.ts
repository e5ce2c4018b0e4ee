import { Vector3 } from "three";
import { HALL_BOUNDS, OVERVIEW_FAR_POINT, ROOM_WALL_HEIGHT } from "../plan/rooms";

export interface HallFraming {
  /** The point of the floor to look at. */
  home: Vector3;
  /** Half the visible height at zoom 1, in metres. */
  halfH: number;
}

/** An isometric view. */
export const VIEW_YAW = Math.PI / 4;
export const VIEW_PITCH = Math.atan(Math.SQRT1_2);

/** Shares of the height that stay free for the HUD. */
const MARGINS = { portrait: { top: 0.3, bottom: 0.26 }, landscape: { top: 0.04, bottom: 0.02 } };

const { x0, x1, z0, z1 } = HALL_BOUNDS;
const WALL_DEPTH = 0.4;
const BASE_Y = -0.8;

const hallCorners = [x0 - WALL_DEPTH, x1].flatMap((x) =>
  [z0 - WALL_DEPTH, z1].flatMap((z) => {
    const top = x < x0 || z < z0 ? ROOM_WALL_HEIGHT + 0.6 : 0.4;
    return [new Vector3(x, BASE_Y, z), new Vector3(x, top, z)];
  }),
);

const tellerCorners = [-Math.SQRT2, Math.SQRT2].map((side) =>
  new Vector3(side, 2.4, -side).add(OVERVIEW_FAR_POINT),
);

/** From what is looked at toward the camera. */
export function viewDir(yaw: number, into = new Vector3()): Vector3 {
  const reach = Math.cos(VIEW_PITCH);
  return into.set(reach * Math.sin(yaw), Math.sin(VIEW_PITCH), reach * Math.cos(yaw));
}

/** Fits the whole hall into an output of this shape. A tall one leaves the exchange's teller out. */
export function frameHall(aspect: number): HallFraming {
  const isPortrait = aspect < 1;
  const points = isPortrait ? hallCorners : [...hallCorners, ...tellerCorners];
  const { top, bottom } = isPortrait ? MARGINS.portrait : MARGINS.landscape;
  const back = viewDir(VIEW_YAW);
  const right = new Vector3(Math.cos(VIEW_YAW), 0, -Math.sin(VIEW_YAW));
  const up = new Vector3().crossVectors(back, right).normalize();
  const [across, upward] = [extentAlong(points, right), extentAlong(points, up)];
  const halfH = Math.max(upward.size / (1 - top - bottom), across.size / aspect) / 2;
  const home = right
    .multiplyScalar(across.middle)
    .addScaledVector(up, upward.middle + (top - bottom) * halfH);
  return { home: home.addScaledVector(back, -home.y / back.y), halfH };
}

function extentAlong(points: readonly Vector3[], axis: Vector3): { size: number; middle: number } {
  const along = points.map((point) => point.dot(axis));
  const [min, max] = [Math.min(...along), Math.max(...along)];
  return { size: max - min, middle: (min + max) / 2 };
}
