import { clamp } from "#model/values/clamp";
import { CameraModes } from "../kit/camera/CameraModes";
import type { CameraPose } from "../kit/camera/cameraShot";
import { CUT, Orbit, type OrbitShot } from "../kit/camera/Orbit";
import type { LiveViewCallbacks } from "../kit/liveView";
import { smoothstep, wrapAngle } from "../kit/math";
import { R0, TOTE_SPOT } from "./course/courseGeometry";
import { TOWERS } from "./course/floodlights";
import type { RacerPose } from "./herd/racerPose";
import type { Race } from "./rules/Race";
import type { Racer } from "./rules/Racer";

/** A moment that the tour cuts to, and holds for so many seconds. */
export interface CameraCue extends Omit<CameraPose, "fov"> {
  hold: number;
}

type Framing = Pick<OrbitShot, "dist" | "pitch" | "rate">;

/** The height of a horse's middle. */
export const SADDLE_HEIGHT = 0.6;

const CLOSE_FOV = 40;
const MAX_FOV = 56;
/** Of what the overview must show, as a share of its distance. */
const HALF_WIDTH = 0.64;
const TOUR_RATE = 2;
const TOUR_TURN_PER_S = 0.06;
/** For so long the tour stays with a racer after its break. */
const BREAK_SHOT_S = 4.5;

const OVERVIEW = { tx: 2.6, ty: 0, tz: -1.5, yaw: 0, pitch: 0.8, dist: 33, rate: 1.4 };
/** In an upright picture the oval is seen along its length, or it would be a strip between black sky and ground. */
const UPRIGHT = { tx: 0.6, tz: -1, yaw: -1.15, pitch: 0.92, dist: 41 };
/** Low enough to see the sky over the grandstand, and quick enough to get there while they last. */
const FIREWORKS = { tx: -2, ty: 3, tz: 0, yaw: 0, pitch: 0.42, dist: 26, rate: 2.4 };
const TOUR_CIRCLE = { dist: 30, pitch: 0.7 };
/** Added to the pitch, to look over the tote board at a horse behind it, and over what stands outside the course. */
const RISE = { overTote: 0.34, onCircle: 0.35 };
/** From where the near floodlights would stand before the course. */
const TOWER_YAWS = TOWERS.filter(({ z }) => z > 0).map(({ x, z }) =>
  Math.atan2(x - OVERVIEW.tx, z - OVERVIEW.tz),
);
const BEHIND_TOTE = { middleX: TOTE_SPOT.x - 2, halfLength: 13, ramp: 6 };
const INFIELD = { tx: 2.6, ty: 0.6, tz: -1.5, yaw: 0.5, pitch: 0.45, dist: 14, fov: CLOSE_FOV };
const chases = {
  runner: { dist: 6.5, pitch: 0.4, rate: TOUR_RATE },
  break: { dist: 7, pitch: 0.38, rate: TOUR_RATE },
  followed: { dist: 6.8, pitch: 0.4, rate: 2.4 },
} satisfies Record<string, Framing>;

/** Chooses each frame's shot: a trailer's, a followed racer's, the tour's, or the overview. */
export class RaceCamera {
  readonly orbit = new Orbit({
    start: { ...OVERVIEW, pitch: 0.86, fov: 38 },
    near: 0.1,
    far: 400,
    pitch: [0.12, 1.4],
    userPitch: [-0.6, 0.45],
    userZoom: [0.4, 1.5],
  });
  readonly modes: CameraModes<Racer>;
  readonly #race: Pick<Race, "runners" | "lastBreak">;
  readonly #clock: { readonly time: number };
  #cue: { shot: OrbitShot; endsAt: number } | null = null;
  #tourYaw = 0;

  constructor(
    view: LiveViewCallbacks,
    race: Pick<Race, "runners" | "lastBreak">,
    clock: { readonly time: number },
  ) {
    this.modes = new CameraModes({ view, orbit: this.orbit, nameOf: ({ label }) => label });
    this.#race = race;
    this.#clock = clock;
  }

  cue({ hold, ...pose }: CameraCue): void {
    this.#cue = { shot: { ...pose, fov: CLOSE_FOV, rate: CUT }, endsAt: this.#clock.time + hold };
  }

  update(dt: number, aspect: number, hasFireworks: boolean): void {
    this.modes.update(dt);
    this.orbit.move(this.#chooseShot(dt, aspect, hasFireworks), dt, aspect);
  }

  #chooseShot(dt: number, aspect: number, hasFireworks: boolean): OrbitShot {
    const { isCinema, followed, isTouring } = this.modes;
    const overview = overviewFor(aspect);
    if (isCinema) return this.#cinemaShot(overview, aspect);
    if (followed) return keepUpWith(followed, chases.followed);
    const closeUp = isTouring && (this.#cuedShot() ?? this.#gateShot());
    if (closeUp) return closeUp;

    if (isTouring) return this.#circle(overview, dt);
    overview.yaw += 0.1 * Math.sin(0.05 * this.#clock.time);
    return hasFireworks ? Object.assign(overview, FIREWORKS) : overview;
  }

  #cinemaShot(overview: CameraPose, aspect: number): OrbitShot {
    const subject = this.#newestRunner() ?? this.#newestRacer();
    const focus = subject ? chase(subject.pose, chases.followed) : INFIELD;
    return { ...this.modes.cinemaPose(overview, focus, aspect), rate: CUT };
  }

  /** A cut in its first frame only, so that the user's dragging is eased as in any other shot. */
  #cuedShot(): OrbitShot | null {
    if (!this.#cue || this.#clock.time >= this.#cue.endsAt) return null;
    const { shot } = this.#cue;
    if (shot.rate === CUT) this.#cue.shot = { ...shot, rate: TOUR_RATE };
    return shot;
  }

  #gateShot(): OrbitShot | null {
    const runner = this.#newestRunner();
    if (runner) return chase(runner.pose, chases.runner);
    const racer = this.#newestRacer();
    return racer && this.#clock.time - racer.born < BREAK_SHOT_S ? keepUpWith(racer, chases.break) : null;
  }

  #circle(overview: OrbitShot, dt: number): OrbitShot {
    this.#tourYaw += TOUR_TURN_PER_S * dt;
    const yaw = overview.yaw + this.#tourYaw;
    const nearness = Math.max(
      -Math.cos(yaw),
      ...TOWER_YAWS.map((at) => 1 - Math.abs(wrapAngle(yaw - at)) / 0.5),
    );
    const pitch = TOUR_CIRCLE.pitch + RISE.onCircle * smoothstep(nearness);
    return {
      ...overview,
      yaw,
      pitch,
      dist: (overview.dist * TOUR_CIRCLE.dist) / OVERVIEW.dist,
      rate: TOUR_RATE,
    };
  }

  #newestRunner() {
    const runner = this.#race.runners.at(-1);
    return runner && runner.progress < 0.95 ? runner : null;
  }

  #newestRacer() {
    const { lastBreak } = this.#race;
    return lastBreak?.state === "fade" ? null : lastBreak;
  }
}

function chase({ x, z, yaw }: RacerPose, { dist, pitch, rate }: Framing): OrbitShot {
  const raised = pitch + RISE.overTote * nearnessToTote(x, z);
  return { tx: x, ty: SADDLE_HEIGHT, tz: z, yaw: chaseYaw(yaw), pitch: raised, dist, fov: CLOSE_FOV, rate };
}

/**
 * 1 for a horse on the far straight, easing to 0 in the turns. A chasing camera trails on the inside, which there would
 * take it through the tote board.
 */
function nearnessToTote(x: number, z: number): number {
  const { middleX, halfLength, ramp } = BEHIND_TOTE;
  return smoothstep((halfLength - Math.abs(x - middleX)) / ramp) * smoothstep(-z / R0);
}

/** Aims as far ahead as the easing lags, or a sprint would carry the racer out of the picture. */
function keepUpWith({ pose, speed }: Racer, framing: Framing): OrbitShot {
  const shot = chase(pose, framing);
  const lead = speed / framing.rate;
  shot.tx += lead * Math.cos(pose.yaw);
  shot.tz -= lead * Math.sin(pose.yaw);
  return shot;
}

/** Behind a horse with this heading, and a little to its side. */
function chaseYaw(heading: number): number {
  return Math.atan2(-Math.cos(heading), Math.sin(heading)) - 0.62;
}

/** In degrees: wide enough for the length of the oval and high enough for its depth. */
function framingFov(aspect: number): number {
  const radians = 2 * Math.atan(Math.max(HALF_WIDTH / aspect, 11.2 / OVERVIEW.dist));
  return clamp((radians * 180) / Math.PI, 26, MAX_FOV);
}

/** Where even the widest field of view would cut off the turns, the camera stands back and goes round to one end. */
function overviewFor(aspect: number): OrbitShot {
  const shot = { ...OVERVIEW, fov: framingFov(aspect) };
  const pullBack = HALF_WIDTH / aspect / Math.tan((MAX_FOV * Math.PI) / 360);
  if (pullBack <= 1) return shot;
  shot.dist *= pullBack;
  if (aspect >= 1) return shot;
  return Object.assign(shot, UPRIGHT, { dist: UPRIGHT.dist * Math.max(1, 9 / 16 / aspect) });
}
