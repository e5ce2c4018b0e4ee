/*
 * Turns a dance move and a beat into a full body pose for one member of the crew. dancePose clears
 * the pose it is given and lets the chosen entry of MOVES write over it in place, so nothing is
 * allocated or returned. The moves keep no state: the same beat and member give the same pose.
 * Most of them repeat every one, two or four beats, and the beat is expected to count from the
 * start of the move.
 */
import { smoothstep } from "../../../kit/math";
import type { DanceMove } from "./danceClock";
import { type DancePose, resetPose } from "./pose";

/** Each writes its pose over a neutral one. */
type Move = (pose: DancePose, beat: number, member: number) => void;

const { PI, abs, cos, max, min, sin } = Math;

/** A bump in the first of every two beats. */
const downbeat = (beat: number) => max(0, sin(PI * beat));

const MOVES: Record<DanceMove, Move> = {
  // At beat 0.5 the bump is 1: the body is 0.15 lower and the arms have come from -2.45 to -1.75.
  // Through the second beat it stays 0.
  bounce(pose, beat) {
    const bump = downbeat(beat);
    pose.dip = -0.15 * bump;
    pose.armL = pose.armR = -2.45 + 0.7 * bump;
    pose.armLz = -0.4;
    pose.armRz = 0.4;
    pose.headX = 0.28 * bump;
    pose.legL = pose.legR = -0.2 * bump;
  },

  wave(pose, beat, member) {
    // Each member trails the one before by 0.7 radians, a little under half a beat, so the wave
    // travels along the line.
    const crest = sin((PI * beat) / 2 - 0.7 * member);
    pose.armLz = -1.45 + 0.55 * crest;
    pose.armRz = 1.45 - 0.55 * crest;
    pose.tiltZ = 0.2 * crest;
    pose.headZ = 0.25 * crest;
    pose.dip = -0.08 * downbeat(beat);
  },

  runningman(pose, beat) {
    const stride = sin(PI * beat);
    pose.legL = stride;
    pose.legR = -stride;
    pose.armL = -1.1 * stride - 0.5;
    pose.armR = 1.1 * stride - 0.5;
    pose.dip = -0.11 * abs(stride);
    pose.tiltX = 0.2;
    pose.headX = 0.15 * abs(stride);
  },

  switch(pose, beat) {
    const stride = sin(PI * beat);
    pose.legL = 0.6 * stride;
    pose.legR = -0.6 * stride;
    pose.armL = -0.8 * stride;
    pose.armR = 0.8 * stride;
    pose.dip = -0.07 * abs(stride);
    pose.headY = 0.4;
    pose.tiltZ = 0.08 * stride;
  },

  floss(pose, beat) {
    // The body tilts against the arms, and the whole swing takes one beat.
    const swing = sin(2 * PI * beat);
    pose.armL = pose.armR = 0.3;
    pose.armLz = pose.armRz = swing;
    pose.tiltZ = -0.28 * swing;
    pose.legLz = pose.legRz = 0.14 * swing;
    pose.dip = -0.05 * abs(swing);
  },

  kickline(pose, beat) {
    // The kick fills the first 0.7 of a beat, peaking at 0.35, and the leg is down for the rest.
    // Even beats kick left, odd ones right.
    const kick = sin(PI * min(1, (beat % 1) / 0.7));
    if (beat % 2 < 1) pose.legL = -1.5 * kick;
    else pose.legR = -1.5 * kick;
    pose.armL = pose.armR = -0.3;
    pose.armLz = -1.35;
    pose.armRz = 1.35;
    pose.tiltX = -0.15 * kick;
    pose.jump = 0.05 * kick;
    pose.headX = -0.1 * kick;
  },

  jumpclap(pose, beat) {
    const height = sin(PI * (beat % 1));
    // Opposed to the height: the hands are closest, at 0.12, at the top of the jump and widest, at
    // 0.62, on landing.
    const spread = 0.12 + 0.5 * abs(cos(PI * beat));
    pose.jump = 0.34 * height;
    pose.legL = pose.legR = -0.75 * height;
    pose.armL = pose.armR = -2.85;
    pose.armLz = -spread;
    pose.armRz = spread;
    pose.headX = -0.2;
  },

  spin(pose, beat) {
    // Runs past 1 on purpose: the turn is done 1.4 beats into each pair, and the remaining 0.6
    // hold the finish. Dropping from 2π back to 0 leaves the same heading, so the restart does not
    // show.
    const turn = (beat % 2) / 2 / 0.7;
    pose.spin = 2 * PI * smoothstep(turn);
    if (turn < 1) {
      pose.armL = pose.armR = -1.3;
      pose.armLz = 0.45;
      pose.armRz = -0.45;
      pose.jump = 0.06;
    } else {
      pose.armL = pose.armR = -0.5;
      pose.armLz = -1.5;
      pose.armRz = 1.5;
      pose.dip = -0.08;
    }
  },

  shuffle(pose, beat) {
    const swing = sin(2 * PI * beat);
    const left = max(0, swing);
    const right = max(0, -swing);
    pose.legL = -0.3 * left;
    pose.legR = -0.3 * right;
    pose.legLz = -0.8 * left;
    pose.legRz = 0.8 * right;
    pose.armL = pose.armR = -1.1;
    pose.armLz = -0.45 + 0.2 * swing;
    pose.armRz = 0.45 + 0.2 * swing;
    pose.dip = -0.08 * abs(swing);
    pose.headX = 0.15 * abs(swing);
  },

  bodyroll(pose, beat) {
    const roll = PI * beat;
    // Ranges from 0 to 2, so the dip reaches -0.12 at beat 1.
    const crouch = 1 - cos(roll);
    pose.tiltX = 0.3 * sin(roll);
    pose.headX = -0.35 * sin(roll + 0.8);
    pose.dip = -0.06 * crouch;
    pose.legL = pose.legR = -0.15 * crouch;
    pose.armL = pose.armR = -0.6 - 0.5 * sin(roll);
    pose.armLz = -0.3;
    pose.armRz = 0.3;
  },

  dab(pose, beat) {
    // The arms snap into place within a quarter beat and stay there until the side changes, every
    // two beats.
    const snap = min(1, (beat % 2) / 0.25);
    const isLeft = beat % 4 < 2;
    const left = isLeft ? snap : -snap;
    pose.armL = (isLeft ? -2.3 : -1.7) * snap;
    pose.armR = (isLeft ? -1.7 : -2.3) * snap;
    pose.armLz = pose.armRz = -0.9 * left;
    pose.headX = 0.45 * snap;
    pose.headY = 0.5 * left;
    pose.tiltZ = 0.1 * left;
    pose.dip = -0.07 * snap;
  },
};

/** Overwrites the whole pose. */
export function dancePose(pose: DancePose, move: DanceMove, beat: number, member: number): void {
  // A move sets only the fields it uses; without the reset, the kicks of one move would linger in
  // the next.
  resetPose(pose);
  MOVES[move](pose, beat, member);
}
