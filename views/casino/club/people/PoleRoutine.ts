import { cycled } from "../../../kit/cycled";
import { damp, smoothstep, wrapAngle } from "../../../kit/math";
import { type CharacterPose, easePose, neutralPose, raiseHands, resetPose } from "./pose";

const POLE_ROUTINE = ["circle", "spin", "sway", "circle", "hook", "spin", "sway"] as const;

export type PoleFigure = (typeof POLE_ROUTINE)[number];

const FIGURE_SECONDS: Record<PoleFigure, number> = { circle: 6, spin: 4.2, sway: 6.5, hook: 5 };

/** What a figure asks of the dancer in one frame. */
interface Step {
  /** Radians a second round the pole. */
  speed: number;
  lift: number;
  radius: number;
  facing: number;
  pose: Partial<CharacterPose>;
}

/** Headings, measured from the direction of travel. */
const FACING = { travel: 0, out: Math.PI / 2, in: -Math.PI / 2 };
const NORTH_SIDE = -Math.PI / 2;
const AT_REST: Step = { speed: 0, lift: 0, radius: 0.34, facing: FACING.out, pose: {} };
const CLIMB = { height: 0.6, share: 0.25 };
const EASE_RATE = 7;

const { abs, cos, max, min, sin } = Math;

/** One dancer's way through the routine: where she is about her pole, and how she holds herself. */
export class PoleRoutine {
  readonly pose = neutralPose();
  /** The angle round the pole. */
  theta: number;
  /** Metres above the stage. */
  lift = 0;
  /** Metres from the pole. */
  radius = AT_REST.radius;

  readonly #index: number;
  readonly #wanted = neutralPose();
  #place: number;
  #figureSec: number;
  #stride = 0;
  #facing = FACING.travel;
  #frozenSec = 0;

  constructor(index: number) {
    this.#index = index;
    this.#place = 2 * index;
    this.#figureSec = 1.3 * index;
    this.theta = NORTH_SIDE + index;
  }

  get yaw(): number {
    return this.#facing - this.theta;
  }

  spook(seconds: number): void {
    this.#frozenSec = max(this.#frozenSec, seconds);
  }

  /** Returns the figure that has just ended, if one has. */
  update(dt: number, time: number): PoleFigure | null {
    const isFrozen = this.#frozenSec > 0;
    this.#frozenSec = max(0, this.#frozenSec - dt);
    const ended = isFrozen ? null : this.#advance(dt);
    const step = isFrozen ? AT_REST : this.#step(dt, time);

    const wanted = Object.assign(resetPose(this.#wanted), step.pose);
    if (isFrozen) {
      raiseHands(wanted, 0.06 * sin(30 * time));
      wanted.headX = -0.1;
    }
    easePose(this.pose, wanted, 1 - Math.exp(-EASE_RATE * dt));
    this.theta += step.speed * dt;
    this.lift += (step.lift - this.lift) * min(1, 5 * dt);
    this.radius += (step.radius - this.radius) * min(1, 3 * dt);
    this.#facing = damp(this.#facing, step.facing, EASE_RATE, dt);
    return ended;
  }

  get #figure(): PoleFigure {
    return cycled(POLE_ROUTINE, this.#place);
  }

  #advance(dt: number): PoleFigure | null {
    const figure = this.#figure;
    this.#figureSec += dt;
    if (this.#figureSec < FIGURE_SECONDS[figure]) return null;
    this.#figureSec = 0;
    this.#place++;
    return figure;
  }

  #step(dt: number, time: number): Step {
    switch (this.#figure) {
      case "circle":
        this.#stride += 6.5 * dt;
        return circle(sin(this.#stride), time, this.#index);
      case "spin":
        return spin(this.#figureSec / FIGURE_SECONDS.spin, time);
      case "sway":
        this.theta += wrapAngle(NORTH_SIDE - this.theta) * min(1, 3 * dt);
        return sway(time, this.#index);
      case "hook":
        return HOOK;
    }
  }
}

/** Walks round the pole with the inner hand high on it. */
function circle(stride: number, time: number, index: number): Step {
  const pose = {
    legL: 0.35 * stride,
    legR: -0.35 * stride,
    armL: -2.75,
    armLz: -0.35,
    armR: -1 + 0.3 * sin(2 * time + index),
    armRz: 1,
    tiltZ: -0.12,
    dip: -0.03 * abs(stride),
    headY: 0.25,
  };
  return { speed: 0.75, lift: 0, radius: 0.34, facing: FACING.travel, pose };
}

/** Climbs, then whirls down, slowing. */
function spin(progress: number, time: number): Step {
  const descent = (progress - CLIMB.share) / (1 - CLIMB.share);
  const isClimbing = descent < 0;
  const pose = {
    armL: -2.9,
    armLz: -0.45,
    armR: -2.75,
    armRz: -0.6,
    legL: -1.25,
    legR: -0.7 + 0.1 * sin(3 * time),
    tiltX: -0.1,
    tiltZ: -0.25,
    headX: -0.15,
    headZ: -0.2,
  };
  return {
    speed: isClimbing ? 1.2 : 3.4 * (1 - 0.6 * descent),
    lift: CLIMB.height * (isClimbing ? smoothstep(progress / CLIMB.share) : 1 - descent),
    radius: 0.3,
    facing: FACING.travel,
    pose,
  };
}

/** With her back to the pole and both arms up. */
function sway(time: number, index: number): Step {
  const hips = 2.4 * time + index;
  const pose = {
    armL: -2.85,
    armR: -2.85,
    armLz: 0.3,
    armRz: -0.3,
    tiltZ: 0.13 * sin(hips),
    dip: -0.07 * (0.5 - 0.5 * cos(2 * hips)),
    legL: -0.12 - 0.25 * max(0, sin(hips)),
    legR: -0.12 - 0.25 * max(0, -sin(hips)),
    headY: 0.3 * sin(0.6 * time + index),
    headZ: 0.12 * sin(1.2 * time + index),
  };
  return { speed: 0, lift: 0, radius: 0.28, facing: FACING.out, pose };
}

/** Leans back with one leg round the pole. */
const HOOK: Step = {
  speed: 0.55,
  lift: 0,
  radius: 0.38,
  facing: FACING.in,
  pose: {
    legL: 0.05,
    legR: -1.45,
    legRz: -0.2,
    armL: -2.2,
    armR: -2.2,
    armLz: 0.2,
    armRz: -0.2,
    tiltX: -0.4,
    headX: -0.3,
  },
};
