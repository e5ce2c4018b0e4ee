import { clamp } from "#model/values/clamp";
import type { MemberId } from "../cast/tableMembers";
import type { Pose } from "../hands/tableHost";

/** How a figure holds itself in one frame. Metres and radians. */
export class FigureMotion {
  /** The body's offsets, up and sideways. */
  bob = 0;
  jitter = 0;
  /** Forwards. */
  lean = 0;
  /** Turns the whole figure. */
  twist = 0;
  /** Negative raises an arm forwards. */
  armL = 0;
  armR = 0;
  /** Rolls an arm; away from the body is positive on the left and negative on the right. */
  splayL = 0;
  splayR = 0;
  nod = 0;
  /** Turns the head, beyond its gaze. */
  glance = 0;
  browL = 0;
  browR = 0;
  /** Of both brows. */
  raise = 0;
  /** Of the mouth. */
  open = 0;
  /** Of the closed mouth: 1 smiles, 0 is flat, −1 frowns. */
  curve = 0;

  /** Works out the values: the member's own idling, its pose over that, and talking over both. */
  compose(state: FigureState, time: number): void {
    this.bob = this.jitter = this.lean = this.twist = this.nod = this.glance = this.raise = this.open = 0;
    this.curve = 1;
    this.arms(0.15).splay(0.2).brows(0);
    idling[state.id](this, state.phase);
    posing[state.pose](this, time, state);
    if (state.talking > 0 && state.pose === "idle") this.open = 0.5 + 0.8 * bounce(16 * time);
  }

  arms(left: number, right = left): this {
    this.armL = left;
    this.armR = right;
    return this;
  }

  splay(outwards: number): this {
    this.splayL = outwards;
    this.splayR = -outwards;
    return this;
  }

  /** Positive scowls, negative worries. */
  brows(left: number, right = -left): this {
    this.browL = left;
    this.browR = right;
    return this;
  }
}

export interface FigureState {
  id: MemberId;
  pose: Pose;
  /** Seconds in the pose. */
  poseT: number;
  /** The figure's own clock, so that no two move in step. */
  phase: number;
  /** Seconds of talking left. */
  talking: number;
}

const { sin } = Math;
const BANG_S = 0.55;

export function bounce(angle: number): number {
  return Math.abs(sin(angle));
}

const idling: Record<MemberId, (motion: FigureMotion, phase: number) => void> = {
  greed(motion, phase) {
    motion.arms(-0.5).splay(0.6).brows(0.35);
    motion.bob = 0.02 * sin(1.6 * phase);
  },
  panic(motion, phase) {
    motion.arms(-0.3).brows(-0.45);
    motion.jitter = 0.015 * sin(41 * phase);
    motion.bob = 0.01 * sin(37 * phase);
    motion.raise = 0.04;
    motion.curve = -1;
  },
  quant(motion) {
    motion.arms(-1.2, -0.2);
    motion.splayL = 0.5;
    motion.nod = 0.08;
    motion.curve = 0;
  },
  fomo(motion, phase) {
    motion.arms(-0.9 + 0.2 * sin(6 * phase), -0.4 - 0.3 * sin(6 * phase));
    motion.bob = 0.12 * bounce(6 * phase);
    motion.glance = 0.3 * sin(2.2 * phase);
  },
  doubt(motion, phase) {
    motion.arms(-1.35).splay(-0.9).brows(0, 0.4);
    motion.bob = 0.025 * sin(0.7 * phase);
    motion.raise = 0.03;
    motion.nod = 0.12;
    motion.curve = 0;
  },
  risk(motion, phase) {
    motion.arms(0.35).splay(0.1).brows(0.25);
    motion.glance = 0.35 * sin(0.8 * phase);
    motion.curve = 0;
  },
};

/** What each member adds to the gestures of talking. */
const talking: Record<MemberId, (motion: FigureMotion, time: number) => void> = {
  greed(motion, time) {
    motion.armL = -1.3 + 0.4 * sin(7 * time + 1);
  },
  panic(motion, time) {
    motion.arms(-2.4 + 0.3 * sin(20 * time), -2.4 - 0.3 * sin(20 * time));
    motion.jitter = 0.03 * sin(50 * time);
  },
  quant(motion) {
    motion.armR = -1;
    motion.nod = 0.18;
    motion.open *= 0.5;
  },
  fomo(motion, time) {
    motion.armR = -2.6 + 0.4 * sin(12 * time);
    motion.bob = 0.2 * bounce(9 * time);
  },
  doubt(motion) {
    motion.open *= 0.4;
    motion.glance = -0.25;
  },
  risk(motion) {
    motion.armR = -2.2;
    motion.splayR = -0.2;
    motion.lean = 0.1;
  },
};

const posing: Record<Pose, (motion: FigureMotion, time: number, state: FigureState) => void> = {
  idle() {},
  talk(motion, time, { id }) {
    motion.open = 0.6 + 0.9 * bounce(16 * time);
    motion.armR = -1.4 + 0.45 * sin(7 * time);
    talking[id](motion, time);
    motion.lean += 0.06;
  },
  bang(motion, _time, { poseT }) {
    const swing = (poseT % BANG_S) / BANG_S;
    const areFistsUp = swing < 0.55;
    motion
      .arms(areFistsUp ? -2.7 + 0.6 * swing : -1)
      .splay(0.15)
      .brows(0.5);
    motion.lean = areFistsUp ? -0.05 : 0.22;
    motion.open = 1.2;
  },
  cower(motion, time, { poseT }) {
    motion.arms(-2.2).splay(-0.6);
    motion.bob = -0.55 * Math.min(1, 4 * poseT) + 0.02 * sin(40 * time);
    motion.open = 1;
    motion.curve = -1;
  },
  nod(motion, _time, { poseT }) {
    motion.nod = 0.25 + 0.18 * sin(9 * poseT);
  },
  gloat(motion, time) {
    motion.arms(-0.6).splay(1.1);
    motion.lean = -0.2;
    motion.bob += 0.04 * bounce(14 * time);
    motion.open = 1.2;
    motion.curve = 1;
  },
  whistle(motion) {
    motion.arms(-2.6, -2.2);
    motion.splayR = 0.5;
    motion.open = 0.4;
    motion.lean = 0.12;
  },
  vote(motion, _time, { poseT }) {
    const reach = Math.min(1, poseT / 0.35);
    const settle = clamp((poseT - 0.6) / 0.5, 0, 1);
    motion.arms(-reach + 0.4 * settle, -1.25 * reach + 0.4 * settle).splay(0.05);
    motion.lean = 0.22 * reach * (1 - 0.6 * settle);
  },
  cheer(motion, time, state) {
    celebrate(motion, time, state, 0.25);
  },
  wild(motion, time, state) {
    celebrate(motion, time, state, 0.45);
    motion.twist = 0.6 * sin(3 * time + state.phase);
  },
};

function celebrate(motion: FigureMotion, time: number, { id, phase }: FigureState, jump: number): void {
  const wave = 0.3 * sin(16 * time);
  motion.arms(-2.8 + wave, -2.8 - wave).splay(0.35);
  motion.bob = jump * bounce(9 * time + phase);
  motion.open = 1.3;
  motion.curve = 1;
  if (id !== "panic") return;
  motion.arms(-2.6);
  motion.jitter = 0.05 * sin(50 * time);
  motion.curve = -1;
}
