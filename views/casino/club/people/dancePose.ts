import { smoothstep } from "../../../kit/math";
import type { DanceMove } from "./danceClock";
import { type DancePose, neutralPose } from "./pose";

type Move = (beat: number, member: number) => Partial<DancePose>;

const { PI, abs, cos, max, min, sin } = Math;

/** A bump in the first of every two beats. */
const downbeat = (beat: number) => max(0, sin(PI * beat));

const MOVES: Record<DanceMove, Move> = {
  bounce(beat) {
    const bump = downbeat(beat);
    const [arm, leg] = [-2.45 + 0.7 * bump, -0.2 * bump];
    return {
      dip: -0.15 * bump,
      armL: arm,
      armR: arm,
      armLz: -0.4,
      armRz: 0.4,
      headX: 0.28 * bump,
      legL: leg,
      legR: leg,
    };
  },

  wave(beat, member) {
    const crest = sin((PI * beat) / 2 - 0.7 * member);
    return {
      armLz: -1.45 + 0.55 * crest,
      armRz: 1.45 - 0.55 * crest,
      tiltZ: 0.2 * crest,
      headZ: 0.25 * crest,
      dip: -0.08 * downbeat(beat),
    };
  },

  runningman(beat) {
    const stride = sin(PI * beat);
    return {
      legL: stride,
      legR: -stride,
      armL: -1.1 * stride - 0.5,
      armR: 1.1 * stride - 0.5,
      dip: -0.11 * abs(stride),
      tiltX: 0.2,
      headX: 0.15 * abs(stride),
    };
  },

  switch(beat) {
    const stride = sin(PI * beat);
    return {
      legL: 0.6 * stride,
      legR: -0.6 * stride,
      armL: -0.8 * stride,
      armR: 0.8 * stride,
      dip: -0.07 * abs(stride),
      headY: 0.4,
      tiltZ: 0.08 * stride,
    };
  },

  floss(beat) {
    const swing = sin(2 * PI * beat);
    return {
      armL: 0.3,
      armR: 0.3,
      armLz: swing,
      armRz: swing,
      tiltZ: -0.28 * swing,
      legLz: 0.14 * swing,
      legRz: 0.14 * swing,
      dip: -0.05 * abs(swing),
    };
  },

  kickline(beat) {
    const kick = sin(PI * min(1, (beat % 1) / 0.7));
    const isLeft = beat % 2 < 1;
    return {
      legL: isLeft ? -1.5 * kick : 0,
      legR: isLeft ? 0 : -1.5 * kick,
      armL: -0.3,
      armR: -0.3,
      armLz: -1.35,
      armRz: 1.35,
      tiltX: -0.15 * kick,
      jump: 0.05 * kick,
      headX: -0.1 * kick,
    };
  },

  jumpclap(beat) {
    const height = sin(PI * (beat % 1));
    const spread = 0.12 + 0.5 * abs(cos(PI * beat));
    return {
      jump: 0.34 * height,
      legL: -0.75 * height,
      legR: -0.75 * height,
      armL: -2.85,
      armR: -2.85,
      armLz: -spread,
      armRz: spread,
      headX: -0.2,
    };
  },

  spin(beat) {
    const turn = (beat % 2) / 2 / 0.7;
    const spin = 2 * PI * smoothstep(turn);
    return turn < 1
      ? { spin, armL: -1.3, armR: -1.3, armLz: 0.45, armRz: -0.45, jump: 0.06 }
      : { spin, armL: -0.5, armR: -0.5, armLz: -1.5, armRz: 1.5, dip: -0.08 };
  },

  shuffle(beat) {
    const swing = sin(2 * PI * beat);
    const [left, right] = [max(0, swing), max(0, -swing)];
    return {
      legL: -0.3 * left,
      legR: -0.3 * right,
      legLz: -0.8 * left,
      legRz: 0.8 * right,
      armL: -1.1,
      armR: -1.1,
      armLz: -0.45 + 0.2 * swing,
      armRz: 0.45 + 0.2 * swing,
      dip: -0.08 * abs(swing),
      headX: 0.15 * abs(swing),
    };
  },

  bodyroll(beat) {
    const roll = PI * beat;
    const [crouch, arm] = [1 - cos(roll), -0.6 - 0.5 * sin(roll)];
    return {
      tiltX: 0.3 * sin(roll),
      headX: -0.35 * sin(roll + 0.8),
      dip: -0.06 * crouch,
      legL: -0.15 * crouch,
      legR: -0.15 * crouch,
      armL: arm,
      armR: arm,
      armLz: -0.3,
      armRz: 0.3,
    };
  },

  dab(beat) {
    const snap = min(1, (beat % 2) / 0.25);
    const isLeft = beat % 4 < 2;
    const left = isLeft ? snap : -snap;
    return {
      armL: (isLeft ? -2.3 : -1.7) * snap,
      armR: (isLeft ? -1.7 : -2.3) * snap,
      armLz: -0.9 * left,
      armRz: -0.9 * left,
      headX: 0.45 * snap,
      headY: 0.5 * left,
      tiltZ: 0.1 * left,
      dip: -0.07 * snap,
    };
  },
};

export function dancePose(move: DanceMove, beat: number, member: number): DancePose {
  return Object.assign(neutralPose(), MOVES[move](beat, member));
}
