import { cycled } from "../../../kit/cycled";
import { damp, smoothstep, wrapAngle } from "../../../kit/math";
import { type DancePose, easePose, neutralPose, raiseHands, resetPose } from "./pose";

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
  pose: DancePose;
}

/** Headings, measured from the direction of travel. */
const FACING = { travel: 0, out: Math.PI / 2, in: -Math.PI / 2 };
const NORTH_SIDE = -Math.PI / 2;
const RADIUS = 0.34;
const CLIMB = { height: 0.6, share: 0.25 };
const EASE_RATE = 7;

const { abs, max, min, sin } = Math;

/** One dancer's way through the routine: where she is about her pole, and how she holds herself. */
export class PoleRoutine {
  readonly pose = neutralPose();
  /** The angle round the pole. */
  theta: number;
  /** Metres above the stage. */
  lift = 0;
  /** Metres from the pole. */
  radius = RADIUS;

  readonly #index: number;
  readonly #step: Step = { speed: 0, lift: 0, radius: RADIUS, facing: FACING.out, pose: neutralPose() };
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

    const step = this.#step;
    step.speed = step.lift = 0;
    step.radius = RADIUS;
    step.facing = FACING.out;
    resetPose(step.pose);
    if (isFrozen) {
      raiseHands(step.pose, 0.06 * sin(30 * time));
      step.pose.headX = -0.1;
    } else this.#perform(step, dt, time);

    easePose(this.pose, step.pose, EASE_RATE, dt);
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

  /** Writes over a dancer at rest. */
  #perform(step: Step, dt: number, time: number): void {
    switch (this.#figure) {
      case "circle":
        this.#stride += 6.5 * dt;
        circle(step, sin(this.#stride), time, this.#index);
        break;
      case "spin":
        spin(step, this.#figureSec / FIGURE_SECONDS.spin, time);
        break;
      case "sway":
        this.theta += wrapAngle(NORTH_SIDE - this.theta) * min(1, 3 * dt);
        sway(step, time, this.#index);
        break;
      case "hook":
        hook(step);
        break;
    }
  }
}

/** Walks round the pole with the inner hand high on it. */
function circle(step: Step, stride: number, time: number, index: number): void {
  step.speed = 0.75;
  step.facing = FACING.travel;
  const { pose } = step;
  pose.legL = 0.35 * stride;
  pose.legR = -0.35 * stride;
  pose.armL = -2.75;
  pose.armLz = -0.35;
  pose.armR = -1 + 0.3 * sin(2 * time + index);
  pose.armRz = 1;
  pose.tiltZ = -0.12;
  pose.dip = -0.03 * abs(stride);
  pose.headY = 0.25;
}

/** Climbs, then whirls down, slowing. */
function spin(step: Step, progress: number, time: number): void {
  const descent = (progress - CLIMB.share) / (1 - CLIMB.share);
  const isClimbing = descent < 0;
  step.speed = isClimbing ? 1.2 : 3.4 * (1 - 0.6 * descent);
  step.lift = CLIMB.height * (isClimbing ? smoothstep(progress / CLIMB.share) : 1 - descent);
  step.radius = 0.3;
  step.facing = FACING.travel;
  const { pose } = step;
  pose.armL = -2.9;
  pose.armLz = -0.45;
  pose.armR = -2.75;
  pose.armRz = -0.6;
  pose.legL = -1.25;
  pose.legR = -0.7 + 0.1 * sin(3 * time);
  pose.tiltX = -0.1;
  pose.tiltZ = -0.25;
  pose.headX = -0.15;
  pose.headZ = -0.2;
}

/** With her back to the pole and both arms up. */
function sway(step: Step, time: number, index: number): void {
  const hips = 2.4 * time + index;
  const swing = sin(hips);
  step.radius = 0.28;
  const { pose } = step;
  pose.armL = pose.armR = -2.85;
  pose.armLz = 0.3;
  pose.armRz = -0.3;
  pose.tiltZ = 0.13 * swing;
  pose.dip = -0.07 * swing * swing;
  pose.legL = -0.12 - 0.25 * max(0, swing);
  pose.legR = -0.12 - 0.25 * max(0, -swing);
  pose.headY = 0.3 * sin(0.6 * time + index);
  pose.headZ = 0.12 * sin(1.2 * time + index);
}

/** Leans back with one leg round the pole. */
function hook(step: Step): void {
  step.speed = 0.55;
  step.radius = 0.38;
  step.facing = FACING.in;
  const { pose } = step;
  pose.legL = 0.05;
  pose.legR = -1.45;
  pose.legRz = -0.2;
  pose.armL = pose.armR = -2.2;
  pose.armLz = 0.2;
  pose.armRz = -0.2;
  pose.tiltX = -0.4;
  pose.headX = -0.3;
}
