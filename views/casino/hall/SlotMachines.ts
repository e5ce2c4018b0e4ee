/*
 * Builds the slot cabinets and runs their reels, toppers and levers. Each cabinet has its own
 * motion and flashes, but the moving parts are instanced across all cabinets, so a change means
 * writing one cabinet's entries into shared buffers. Calls by machine number start a spin, a blink
 * or a pull, and the update carries them on and writes just what moved. A cabinet's index serves
 * as machine number and instance number alike, so the order of the list matters. The last cabinet
 * spins freely during a replay.
 */
import {
  BoxGeometry,
  Color,
  CylinderGeometry,
  InstancedBufferAttribute,
  type InstancedMesh,
  Matrix4,
  SphereGeometry,
} from "three";
import { cycled } from "../../kit/cycled";
import type { Rng } from "../../kit/random";
import { rollSlotReels } from "../games/slots/reels";
import { REPLAY_TOPPER_COLOR, TOPPER_COLORS } from "../materials/hallPalette";
import { FACING, type FloorPose } from "../plan/floorPoint";
import { HALL_ANCHORS, SLOT_MACHINES, slotStandPoint } from "../plan/furniture";
import { SLOT_REELS } from "../plan/measures";
import { ROOM_BY_ID } from "../plan/rooms";
import { Flash } from "./Flash";
import { sign, stool } from "./furnishings";
import type { HallBuilder } from "./hallMaterials";
import { ReelMotion } from "./ReelMotion";
import {
  buildSlotCabinet,
  cabinetGlass,
  LEVER_PIVOT,
  reelGeometry,
  reelMaterial,
  topperMaterial,
} from "./slotCabinet";

interface Cabinet {
  index: number;
  frame: Matrix4;
  tint: Color;
  motion: ReelMotion;
  blink: Flash;
  /** The part of a pull that is still to come. */
  pull: Flash;
}

const CABINET_COLORS = ["#2a0f2e", "#0f1d3a", "#2e1a0b", "#0f2e1d"];
/** The playable ones by machine number, then the one that runs while a backtest replays. */
const CABINETS: readonly (FloorPose & { color: string; topper: string })[] = [
  ...SLOT_MACHINES.map(({ x, z, fx, fz }, machine) => ({
    x,
    z,
    yaw: Math.atan2(fx, fz),
    color: cycled(CABINET_COLORS, machine),
    topper: cycled(TOPPER_COLORS, machine),
  })),
  { ...HALL_ANCHORS.slot, yaw: FACING.back, color: "#0b2a30", topper: REPLAY_TOPPER_COLOR },
];
/**
 * The index of the entry that follows the playable ones.
 */
const REPLAY_CABINET = SLOT_MACHINES.length;

const SIGN = {
  text: "SLOTS",
  sub: "94% RTP · PLAY CHIPS",
  color: ROOM_BY_ID.backtest.accent,
  width: 1.6,
  height: 0.48,
};
/**
 * The color is above 1 so that the blink outshines the usual tint.
 */
const BLINK = { seconds: 3, perSecond: 8, color: new Color(1.6, 1.6, 1.6) };
const LEVER = { pullsPerSecond: 2.2, swing: 1.05 };

/**
 * Overwritten by each use, so its value must be consumed before the next one.
 */
const scratch = new Matrix4();

export class SlotMachines {
  readonly #cabinets: Cabinet[];
  readonly #reelOffsets: InstancedBufferAttribute;
  readonly #toppers: InstancedMesh;
  readonly #levers: InstancedMesh[];

  constructor(b: HallBuilder, random: Rng) {
    const glass = cabinetGlass();
    for (const cabinet of CABINETS) buildSlotCabinet(b.at(cabinet, cabinet.yaw), cabinet.color, glass);
    for (const machine of SLOT_MACHINES) stool(b.at(slotStandPoint(machine)));
    sign(b.at({ x: -13.82, z: 7.1 }, FACING.right, 2.15), SIGN, 0.17);

    // Reels start at rolled stops, one roll per cabinet in list order, all drawn from the given
    // generator.
    this.#cabinets = CABINETS.map(({ x, z, yaw, topper }, index) => ({
      index,
      frame: new Matrix4().makeRotationY(yaw).setPosition(x, 0, z),
      tint: new Color(topper).multiplyScalar(0.8),
      motion: new ReelMotion(rollSlotReels(random).stops),
      blink: new Flash(1),
      pull: new Flash(LEVER.pullsPerSecond),
    }));

    const inEach = (x: number, y: number, z: number) =>
      this.#cabinets.map(({ frame }) => frame.clone().multiply(scratch.makeTranslation(x, y, z)));
    const reelPlaces = SLOT_REELS.xs.flatMap((x) => inEach(x, SLOT_REELS.y, SLOT_REELS.z));
    // One number per reel instance, the share of a turn it has made.
    this.#reelOffsets = new InstancedBufferAttribute(new Float32Array(reelPlaces.length), 1);
    b.instances(reelMaterial(), reelGeometry().setAttribute("aOff", this.#reelOffsets), reelPlaces);
    this.#toppers = b.instances(topperMaterial(), new BoxGeometry(0.62, 0.2, 0.34), inEach(0, 1.72, -0.05));

    // Both lever parts are shifted up from the origin, so that rotating them swings them about the
    // pivot at the lower end.
    const arm = new CylinderGeometry(0.02, 0.02, 0.45, 6).translate(0, 0.225, 0);
    const knob = new SphereGeometry(0.06, 10, 7).translate(0, 0.475, 0);
    this.#levers = [
      b.instances(b.mats.brass.clone(), arm, inEach(...LEVER_PIVOT)),
      b.instances(b.mats.own("#DC2626", "#DC2626", 0.6), knob, inEach(...LEVER_PIVOT)),
    ];
    // Gives the reels and toppers their first look. The levers need none, as they were placed in
    // the resting position.
    for (const cabinet of this.#cabinets) {
      this.#showReels(cabinet);
      this.#showTopper(cabinet);
    }
  }

  frameOf(machine: number): Matrix4 {
    // Hands out a copy, so callers can't shift the cabinet; an unknown number gives the identity.
    return this.#cabinets[machine]?.frame.clone() ?? new Matrix4();
  }

  spin(machine: number, stops: readonly number[], seconds: number): void {
    this.#cabinets[machine]?.motion.spinTo(stops, seconds);
  }

  celebrate(machine: number): void {
    this.#cabinets[machine]?.blink.fire(BLINK.seconds);
  }

  pullLever(machine: number): void {
    this.#cabinets[machine]?.pull.fire();
  }

  update(dt: number, isReplaying: boolean): void {
    for (const cabinet of this.#cabinets) {
      const { motion, blink, pull } = cabinet;
      const runsFree = isReplaying && cabinet.index === REPLAY_CABINET;
      if (runsFree) motion.runFree(dt);
      // The motion's update has to stand first, or a free run would skip it and hold up a spin
      // that is under way.
      if (motion.update(dt) || runsFree) this.#showReels(cabinet);
      if (blink.level > 0) {
        // Fading before showing means that the last call sees level 0 and restores the tint. The
        // lever comes back to rest in the same way.
        blink.fade(dt);
        this.#showTopper(cabinet);
      }
      if (pull.level > 0) {
        pull.fade(dt);
        this.#showLever(cabinet);
      }
    }
  }

  /** The instances are ordered by reel, then by cabinet. */
  #showReels({ index, motion }: Cabinet): void {
    // Reel r of cabinet i is instance r * count + i: with five cabinets, cabinet 2 owns 2, 7 and
    // 12.
    let instance = index;
    for (const { angle } of motion.reels) {
      this.#reelOffsets.setX(instance, angle / (2 * Math.PI));
      instance += this.#cabinets.length;
    }
    this.#reelOffsets.needsUpdate = true;
  }

  #showTopper({ index, blink, tint }: Cabinet): void {
    // At level 3 the product is 24, even and so white; at 2.9 it is 23 and shows the tint. Level 0
    // would count as even, hence the first test.
    const isWhite = blink.level > 0 && Math.floor(blink.level * BLINK.perSecond) % 2 === 0;
    this.#toppers.setColorAt(index, isWhite ? BLINK.color : tint);
    if (this.#toppers.instanceColor) this.#toppers.instanceColor.needsUpdate = true;
  }

  #showLever({ index, frame, pull }: Cabinet): void {
    // The level runs from 1 to 0, and the sine makes that a swing out and back: none at 1, the
    // full 1.05 radians at 0.5, none at 0.
    scratch.makeRotationX(Math.sin(pull.level * Math.PI) * LEVER.swing);
    // Places the turned lever at its pivot within the cabinet, then moves it into the hall.
    scratch.setPosition(...LEVER_PIVOT).premultiply(frame);
    for (const part of this.#levers) {
      part.setMatrixAt(index, scratch);
      part.instanceMatrix.needsUpdate = true;
    }
  }
}
