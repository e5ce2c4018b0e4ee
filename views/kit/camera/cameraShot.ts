import { lerp, smoothstep, wrapAngle } from "../math";

/** A camera that circles the point `tx`, `ty`, `tz`. Metres and radians; only `fov` is in degrees. */
export interface CameraPose {
  tx: number;
  ty: number;
  tz: number;
  yaw: number;
  pitch: number;
  dist: number;
  fov: number;
}

export type ShotKind = "establish" | "push" | "orbit" | "close" | "reveal";

/** One camera move of a trailer. */
export interface CinemaShot {
  kind: ShotKind;
  /** Seconds. */
  dur: number;
  /** Even and odd seeds swing to opposite sides. */
  seed: number;
}

interface Moment {
  base: CameraPose;
  focus: CameraPose;
  progress: number;
  eased: number;
  side: number;
}

const moves: Record<ShotKind, (moment: Moment) => CameraPose> = {
  establish: ({ base, eased, side }) => ({
    ...base,
    yaw: base.yaw + side * 0.42 * (eased - 0.5),
    pitch: base.pitch + 0.1 * (1 - eased),
    dist: base.dist * lerp(1.18, 1, eased),
  }),
  push: ({ base, focus, eased, side }) => {
    const pose = blendCameraPose(base, focus, eased);
    return { ...pose, yaw: pose.yaw + side * 0.18 * (1 - eased) };
  },
  orbit: ({ focus, progress, side }) => ({
    ...focus,
    yaw: focus.yaw + side * 1.1 * (progress - 0.5),
    pitch: focus.pitch + 0.06,
    dist: focus.dist * 1.25,
  }),
  close: ({ focus, eased, side }) => ({
    ...focus,
    yaw: focus.yaw + side * 0.14 * (eased - 0.5),
    dist: focus.dist * lerp(0.82, 0.68, eased),
    fov: Math.max(22, focus.fov * 0.78),
  }),
  reveal: ({ base, focus, eased }) => {
    const pose = blendCameraPose(focus, base, eased);
    return { ...pose, pitch: pose.pitch + 0.12 * eased, dist: pose.dist * lerp(1, 1.12, eased) };
  },
};

/** Where a shot stands between a view's overview and what is busiest in it. `progress` may pass 1. */
export function cameraShot(
  kind: ShotKind,
  progress: number,
  base: CameraPose,
  focus: CameraPose,
  seed = 0,
  aspect = 16 / 9,
): CameraPose {
  const portraitPullBack = Math.sqrt(1 / Math.min(1, aspect));
  return moves[kind]({
    base,
    focus: { ...focus, dist: focus.dist * portraitPullBack },
    progress,
    eased: shotEase(progress),
    side: shotSide(seed),
  });
}

function shotSide(seed: number): 1 | -1 {
  return Math.floor(seed) % 2 === 0 ? 1 : -1;
}

const shotEase = smoothstep;

/** Turns the short way round. */
function blendCameraPose(from: CameraPose, to: CameraPose, share: number): CameraPose {
  return {
    tx: lerp(from.tx, to.tx, share),
    ty: lerp(from.ty, to.ty, share),
    tz: lerp(from.tz, to.tz, share),
    yaw: from.yaw + wrapAngle(to.yaw - from.yaw) * share,
    pitch: lerp(from.pitch, to.pitch, share),
    dist: lerp(from.dist, to.dist, share),
    fov: lerp(from.fov, to.fov, share),
  };
}
