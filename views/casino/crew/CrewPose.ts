import type { RigParts } from "../../kit/crew/figureParts";
import type { CrewAnim } from "./crewSteps";

export const HAMMER_BEAT_SEC = 0.42;
export const JUMP_SEC = 0.4;

export type Gait = keyof typeof GAITS;
export type Carry = keyof typeof CARRIES;

const GAITS = {
  walk: { pace: 10, swing: 0.65, bob: 0.055, lean: 0.06 },
  run: { pace: 15, swing: 0.95, bob: 0.09, lean: 0.18 },
};

const CARRIES = {
  front: { pitch: -1.25, roll: 0.25 },
  overhead: { pitch: -2.95, roll: 0.18 },
};

/** Clock seconds a second. */
const STANDING_PACES: Partial<Record<CrewAnim, number>> = {
  type: 2.5,
  wrench: 2.5,
  cheer: 2.5,
  hands: 3,
  panic: 3,
};

/** The share of a beat in which the hammering arm rises. */
const HAMMER_RISE = 0.35;

const { sin, cos, abs } = Math;

/** Each sets what differs from standing straight. An arm's pitch is level at −1.57 and up at −2.8. */
const STANDING_POSES: Record<CrewAnim, (pose: CrewPose, phase: number) => void> = {
  idle(pose, phase) {
    pose.armL = 0.05 * sin(1.1 * phase);
    pose.armR = -pose.armL;
    pose.headYaw = 0.4 * sin(0.35 * phase);
  },
  type(pose, phase) {
    pose.armL = -1.15 + 0.12 * sin(22 * phase);
    pose.armR = -1.15 - pose.toolLift + 0.12 * sin(22 * phase + 1.7);
    pose.headPitch = 0.12 + 0.04 * sin(3 * phase);
  },
  hammer(pose) {
    const beat = (pose.beatPhase % HAMMER_BEAT_SEC) / HAMMER_BEAT_SEC;
    const lift = beat < HAMMER_RISE ? beat / HAMMER_RISE : (1 - beat) / (1 - HAMMER_RISE);
    pose.armL = -1.05;
    pose.armR = -0.9 - 0.75 * lift;
    pose.rollL = 0.2;
    pose.rollR = -0.45 * lift;
    pose.headPitch = 0.22;
    pose.lean = 0.1;
  },
  look(pose, phase) {
    pose.armR = -0.9;
    pose.headPitch = -0.22 + 0.05 * sin(0.9 * phase);
    pose.headYaw = 0.35 * sin(0.6 * phase);
  },
  wrench(pose, phase) {
    pose.armL = -0.35;
    pose.armR = -1.25 - pose.toolLift + 0.22 * sin(3 * phase);
    pose.rollR = 0.32 * cos(3 * phase);
    pose.headPitch = 0.2;
  },
  grab(pose) {
    pose.raiseArms(-1, 0, 0);
    pose.headPitch = 0.3;
    pose.lean = 0.25;
  },
  cheer(pose, phase) {
    pose.raiseArms(-2.8, 0.25 * sin(14 * phase), -0.3);
    pose.height += 0.32 * abs(sin(7 * phase));
  },
  hands(pose, phase) {
    pose.raiseArms(-2.75, 0.07 * sin(30 * phase), -0.5);
    pose.headPitch = -0.08;
    pose.lean = -0.06;
    if (pose.jump > 0) pose.height += 0.22 * sin((1 - pose.jump / JUMP_SEC) * Math.PI);
  },
  panic(pose, phase) {
    pose.raiseArms(-2.6, 0.5 * sin(18 * phase), 0);
    pose.height += 0.12 * abs(sin(9 * phase));
  },
};

/** The joint angles of one worker in radians, and the clocks that drive them. */
export class CrewPose {
  /** Seconds into a work step that has a beat. */
  beatPhase = 0;
  /** Seconds left of a start of fright. */
  jump = 0;

  height = 0;
  lean = 0;
  stride = 0;
  armL = 0;
  armR = 0;
  rollL = 0;
  rollR = 0;
  headPitch = 0;
  headYaw = 0;

  /** `toolLift` raises the right arm at work, for a tool that must clear the table. */
  constructor(
    public phase: number,
    readonly toolLift = 0,
  ) {}

  /** Without a gait the figure stands. */
  advance(dt: number, anim: CrewAnim, gait: Gait | null, carry: Carry | null): void {
    this.phase += dt * (gait ? GAITS[gait].pace : (STANDING_PACES[anim] ?? 1));
    this.lean = this.stride = this.headPitch = this.headYaw = 0;
    this.raiseArms(0, 0, 0);
    if (gait) this.#walk(gait, anim);
    else this.#stand(anim);
    const hasHandsUp = !gait && anim === "hands";
    if (carry && !hasHandsUp) this.raiseArms(CARRIES[carry].pitch, 0, CARRIES[carry].roll);
  }

  /** The right arm mirrors the left one's swing and roll. */
  raiseArms(pitch: number, swing: number, roll: number): void {
    this.armL = pitch + swing;
    this.armR = pitch - swing;
    this.rollL = roll;
    this.rollR = -roll;
  }

  applyTo({ rig, head, legL, legR, armL, armR }: RigParts): void {
    rig.position.y = this.height;
    rig.rotation.x = this.lean;
    legL.rotation.x = this.stride;
    legR.rotation.x = -this.stride;
    armL.rotation.set(this.armL, 0, this.rollL);
    armR.rotation.set(this.armR, 0, this.rollR);
    head.rotation.set(this.headPitch, this.headYaw, 0);
  }

  #stand(anim: CrewAnim): void {
    this.height = 0.012 * sin(2.2 * this.phase);
    STANDING_POSES[anim](this, this.phase);
  }

  #walk(gait: Gait, anim: CrewAnim): void {
    const { swing, bob, lean } = GAITS[gait];
    this.stride = sin(this.phase) * swing;
    this.height = abs(sin(this.phase)) * bob;
    this.lean = lean;
    if (anim === "panic") this.raiseArms(-2.6, 0.5 * sin(2 * this.phase), 0);
    else this.raiseArms(0, -0.9 * this.stride, 0);
  }
}
