/*
 * Sets a character's joint angles for one moment, with a function for each role looked up by name.
 * A function assigns just the fields its current branch needs, so the pose must be reset before
 * each call, or an arm from a previous branch stays where it was. The clubber and the DJ take
 * their rhythm from the scene's clock through beatAngle, while the patron, bartender and bouncer
 * move on the character's own phase alone. No state is kept here between calls.
 */
import { beatsAt } from "./danceClock";
import type { CharacterPose } from "./pose";

export type ClubRole = "patron" | "clubber" | "bartender" | "dj" | "bouncer";

/** What a role's pose follows from. */
export interface RoleState {
  /** The character's own clock, so that no two move alike. */
  phase: number;
  /** The scene's clock, which keeps the beat. */
  time: number;
  danceStyle: number;
  clapSec: number;
  mixSec: number;
}

const { PI, abs, max, sin } = Math;

/** Each writes its pose over a neutral one. */
export const ROLE_POSES: Record<ClubRole, (pose: CharacterPose, state: RoleState) => void> = {
  patron(pose, { phase, clapSec }) {
    pose.legL = -1.35;
    pose.legR = -1.3;
    pose.tiltX = -0.12;
    if (clapSec > 0) {
      pose.armL = pose.armR = -1.3;
      pose.armLz = 0.35 + 0.18 * sin(22 * phase);
      pose.armRz = -pose.armLz;
      pose.headX = -0.15;
      return;
    }
    // The sixth power keeps the arm low for most of the cycle: a sine of 0.5 gives about 0.016,
    // and a sine of 1 gives 1, which takes armR from -0.6 to -2.1. The power is even, so without
    // max the negative half would lift the arm a second time.
    const puff = max(0, sin(0.5 * phase)) ** 6;
    pose.armL = -0.6;
    pose.armLz = 0.15;
    pose.armR = -0.6 - 1.5 * puff;
    pose.armRz = -0.15 - 0.3 * puff;
  },

  clubber(pose, { time, danceStyle }) {
    const beat = beatAngle(time);
    // Half the beat's angle makes the dip, which uses abs, come once a beat, while the signed step
    // needs two beats and so alternates the legs.
    const step = sin(beat / 2);
    pose.dip = -0.08 * abs(step);
    if (danceStyle % 3 === 0) {
      pose.armR = -2.6 + 0.4 * sin(beat);
      pose.armRz = 0.2;
      pose.armL = -0.5 + 0.2 * sin(beat);
      pose.headX = 0.1 * sin(beat);
    } else if (danceStyle % 3 === 1) {
      const sway = sin(beat / 4);
      pose.armL = pose.armR = -2.8;
      pose.armLz = -0.45 + 0.3 * sway;
      pose.armRz = 0.45 + 0.3 * sway;
      pose.tiltZ = 0.12 * sway;
    } else {
      pose.legL = 0.4 * step;
      pose.legR = -0.4 * step;
      pose.armL = -1.2 + 0.4 * step;
      pose.armR = -1.2 - 0.4 * step;
      pose.headY = 0.4 * sin(beat / 8);
    }
  },

  bartender(pose, { phase, mixSec }) {
    if (mixSec > 0) {
      pose.armR = -2.3 + 0.28 * sin(28 * phase);
      pose.armRz = -0.3;
      pose.armL = -2.1 + 0.28 * sin(28 * phase + 0.6);
      pose.armLz = 0.3;
      pose.headX = 0.1;
      pose.dip = 0.01 * sin(28 * phase);
      return;
    }
    pose.armR = -1.3 + 0.15 * sin(5 * phase);
    pose.armRz = 0.3 * sin(5 * phase + 1);
    pose.armL = -1.15;
    pose.headY = 0.5 * sin(0.4 * phase);
    pose.dip = 0.012 * sin(2.2 * phase);
  },

  dj(pose, { phase, time }) {
    const beat = beatAngle(time);
    const nod = abs(sin(beat / 2));
    // True for about 18% of each cycle of the sine.
    const isHandUp = sin(0.4 * phase) > 0.85;
    pose.armL = -1.25 + 0.06 * sin(beat);
    pose.armLz = 0.25;
    pose.armR = isHandUp ? -2.8 : -1.25 + 0.1 * sin(2 * beat);
    pose.armRz = isHandUp ? 0.3 : -0.25;
    pose.headX = 0.12 + 0.15 * nod;
    pose.dip = -0.04 * nod;
  },

  bouncer(pose, { phase }) {
    pose.armL = -1.25;
    pose.armLz = 0.55;
    pose.armR = -1.35;
    pose.armRz = -0.55;
    pose.headY = 0.6 * sin(0.3 * phase);
    pose.dip = 0.01 * sin(2 * phase);
  },
};

/** One full turn for each beat. */
function beatAngle(time: number): number {
  return 2 * PI * beatsAt(time);
}
