import { Euler } from "three";
import type { RigParts } from "../../../kit/crew/figureParts";

/**
 * Angles are radians. A limb hangs down at 0, swings forward when negative and is overhead at about −2.8; the
 * fields ending in z swing it sideways.
 */
export type DancePose = ReturnType<typeof neutralPose>;

/** For figures that neither jump nor spin. */
export type CharacterPose = Omit<DancePose, "jump" | "spin">;

export function neutralPose() {
  return {
    legL: 0,
    legR: 0,
    legLz: 0,
    legRz: 0,
    armL: 0,
    armR: 0,
    armLz: 0,
    armRz: 0,
    tiltX: 0,
    tiltZ: 0,
    headX: 0,
    headY: 0,
    headZ: 0,
    /** Metres added to the body's height. */
    dip: 0,
    jump: 0,
    /** An extra turn of the whole figure. */
    spin: 0,
  };
}

const NEUTRAL = neutralPose();

export function resetPose(pose: DancePose): DancePose {
  blendPose(pose, NEUTRAL, 1);
  return pose;
}

/** Moves the pose that share of the way to the target. Spelled out, because a loop over the keys boxes every number. */
export function blendPose(pose: DancePose, target: DancePose, share: number): void {
  pose.legL += (target.legL - pose.legL) * share;
  pose.legR += (target.legR - pose.legR) * share;
  pose.legLz += (target.legLz - pose.legLz) * share;
  pose.legRz += (target.legRz - pose.legRz) * share;
  pose.armL += (target.armL - pose.armL) * share;
  pose.armR += (target.armR - pose.armR) * share;
  pose.armLz += (target.armLz - pose.armLz) * share;
  pose.armRz += (target.armRz - pose.armRz) * share;
  pose.tiltX += (target.tiltX - pose.tiltX) * share;
  pose.tiltZ += (target.tiltZ - pose.tiltZ) * share;
  pose.headX += (target.headX - pose.headX) * share;
  pose.headY += (target.headY - pose.headY) * share;
  pose.headZ += (target.headZ - pose.headZ) * share;
  pose.dip += (target.dip - pose.dip) * share;
  pose.jump += (target.jump - pose.jump) * share;
  pose.spin += (target.spin - pose.spin) * share;
}

/** Approaches the target exponentially, at the same pace whatever the frame rate. */
export function easePose(pose: DancePose, target: DancePose, rate: number, dt: number): void {
  blendPose(pose, target, 1 - Math.exp(-rate * dt));
}

/** Both hands up, shaken against each other by the tremor. */
export function raiseHands(pose: CharacterPose, tremor: number): void {
  pose.armL = -2.75 + tremor;
  pose.armR = -2.75 - tremor;
  pose.armLz = -0.5;
  pose.armRz = 0.5;
}

const turn = new Euler();

/** The turns are copied, because a number that is passed on gets boxed. */
export function applyPose(parts: RigParts, pose: CharacterPose, base: number): void {
  parts.legL.rotation.copy(turn.set(pose.legL, 0, pose.legLz));
  parts.legR.rotation.copy(turn.set(pose.legR, 0, pose.legRz));
  parts.armL.rotation.copy(turn.set(pose.armL, 0, pose.armLz));
  parts.armR.rotation.copy(turn.set(pose.armR, 0, pose.armRz));
  parts.head.rotation.copy(turn.set(pose.headX, pose.headY, pose.headZ));
  parts.rig.rotation.copy(turn.set(pose.tiltX, 0, pose.tiltZ));
  parts.rig.position.y = base + pose.dip;
}
