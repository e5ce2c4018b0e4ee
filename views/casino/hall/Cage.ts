/*
 * Builds the cashier's counter, the vault door and the alarm beacon, and moves the parts that
 * react to play. The constructor places the fixed furniture and keeps the vault wheel, the
 * beacon's head and the materials whose light changes. A call to deposit fires two flashes, which
 * update spends on turning the wheel and brightening the glow around the pile. The alarm keeps no
 * state here: update takes the seconds left and derives the beacon, its beams and the red floor
 * light from them.
 */
import {
  ConeGeometry,
  Float32BufferAttribute,
  type Group,
  type MeshBasicMaterial,
  type MeshStandardMaterial,
  SphereGeometry,
  type Texture,
  TorusGeometry,
} from "three";
import { segmentLength, spread } from "../../kit/meshes/MeshBuilder";
import { cylinderZ } from "../../kit/meshes/meshAt";
import { FACING } from "../plan/floorPoint";
import { HALL_ANCHORS } from "../plan/furniture";
import { CAGE_COUNTER_Z, ROOM_BY_ID } from "../plan/rooms";
import { Flash } from "./Flash";
import { CHIP_COLORS, chipStack, inlay, PALE_STONE, sign } from "./furnishings";
import { type HallBuilder, lightMaterial } from "./hallMaterials";

const COUNTER = { x0: 4.5, x1: 14, bays: 7 };
/** The barred stretch of the counter, and the teller windows in it. */
const GRILLE = { x0: 6.6, x1: 11.4, bars: 41, windows: [7.6, 10.4], windowHalfWidth: 0.32 };
const SIGN = { text: "CASHIER", sub: "CHIPS · REFILLS", color: "#4ADE80", width: 1.8, height: 0.42 };
const STACKS = [
  { x: -1.5, z: 0.6, color: CHIP_COLORS.red, count: 6 },
  { x: -1.6, z: 0, color: CHIP_COLORS.green, count: 4 },
  { x: 1.5, z: 0.7, color: CHIP_COLORS.black, count: 5 },
  { x: 1.55, z: 0.1, color: CHIP_COLORS.blue, count: 7 },
  { x: 1.2, z: 1.1, color: CHIP_COLORS.white, count: 3 },
];
/**
 * A big deposit mainly differs by a longer and faster spin; its glow is just twice as strong.
 */
const DEPOSITS = { small: { spin: 1.6, glow: 1 }, big: { spin: 6, glow: 2 } };
const ALARM_RED = "#ff2a2a";
const BEAM_LENGTH = 2.6;

/** The cashier's cage, with the vault and the alarm. */
export class Cage {
  readonly #vaultSpin = new Flash(1.2);
  readonly #glow = new Flash(1.2);
  readonly #vaultWheel: Group;
  readonly #beaconHead: Group;
  readonly #dome: MeshStandardMaterial;
  readonly #beams = lightMaterial({ color: ALARM_RED, opacity: 0, vertexColors: true });
  readonly #cagePool: MeshBasicMaterial;
  readonly #alarmPool: MeshBasicMaterial;

  constructor(b: HallBuilder, glowTexture: Texture) {
    const { vaultDoor, pile, security, beacon } = HALL_ANCHORS;
    // Shifted along z alone, so the x values of the counter and the grille stay hall coordinates.
    buildCounter(b.at({ x: 0, z: CAGE_COUNTER_Z }));
    const { x0, z0 } = ROOM_BY_ID.vault;
    b.wall(b.mats.wood, [x0, z0, x0, CAGE_COUNTER_Z], { height: 2.26, thickness: 0.12 });
    // A brass cap that starts where the wood ends and is slightly thicker, so that it shows on
    // both sides.
    b.wall(b.mats.brass, [x0, z0, x0, CAGE_COUNTER_Z], { base: 2.26, height: 0.04, thickness: 0.14 });
    this.#vaultWheel = buildVaultDoor(b.at(vaultDoor));
    for (const { x, z, color, count } of STACKS) chipStack(b, color, count, [pile.x + x, 0.04, pile.z + z]);
    buildSecurityDesk(b.at(security, FACING.left));
    // Has to come before the beacon is built, because #buildBeacon puts this material on the head.
    this.#dome = b.mats.own("#7f1d1d", "#EF4444", 0.3);
    this.#beaconHead = this.#buildBeacon(b.at(beacon));

    this.#cagePool = lightMaterial({ map: glowTexture, color: "#E0A23A", opacity: 0.5 });
    this.#alarmPool = lightMaterial({ map: glowTexture, color: ALARM_RED, opacity: 0 });
    b.sheet(this.#cagePool, 3.6, 3.6, [pile.x, 0.055, pile.z]);
    b.sheet(this.#alarmPool, 6.5, 6.5, [9.5, 0.055, -5.6]);
  }

  deposit(isBig: boolean): void {
    const { spin, glow } = isBig ? DEPOSITS.big : DEPOSITS.small;
    this.#vaultSpin.fire(spin);
    this.#glow.fire(glow);
  }

  /** The alarm fades over its last second. */
  update(dt: number, time: number, alarmSecondsLeft: number): void {
    // The fading strength is the speed, so the wheel runs down gently. At strength 1 it turns 2.2
    // radians a second.
    this.#vaultWheel.rotation.z -= 2.2 * this.#vaultSpin.fade(dt) * dt;
    // Rests at 0.45 and reaches 0.85 at strength 1. The opacity given in the constructor lasts
    // until the first update.
    this.#cagePool.opacity = 0.45 + 0.4 * this.#glow.fade(dt);

    // Full strength until one second is left, then falling with the time: 5 seconds give 1, and
    // 0.25 gives 0.25. Just the upper end is limited, so pass 0, not a negative number, when there
    // is no alarm.
    const alarm = Math.min(1, alarmSecondsLeft);
    const throb = Math.sin(18 * time);
    // The head keeps turning slowly without an alarm, and speeds up as soon as there is one.
    this.#beaconHead.rotation.y += (alarm > 0 ? 9 : 0.4) * dt;
    // Swings between 1.8 and 4.8 at full alarm, nearly three times a second, and settles at 0.3
    // without one.
    this.#dome.emissiveIntensity = 0.3 + alarm * (3 + 1.5 * throb);
    this.#beams.opacity = 0.22 * alarm;
    this.#alarmPool.opacity = alarm * (0.5 + 0.3 * throb);
  }

  /** Returns its head. */
  #buildBeacon(b: HallBuilder): Group {
    b.cylinder(b.mats.brass, { r: 0.035, h: 2 });
    b.cylinder(b.mats.brass, { r: 0.21, foot: 0.1, h: 0.08 }, [0, 2, 0]);
    const head = b.moving([0, 2.08, 0]);
    head.mesh(this.#dome, new SphereGeometry(0.2, 12, 6, 0, 2 * Math.PI, 0, Math.PI / 2));
    // Two beams pointing opposite ways along x. Each needs a geometry of its own, since rotateZ
    // changes the one it is called on.
    for (const side of [-1, 1]) head.mesh(this.#beams, beamGeometry().rotateZ((side * Math.PI) / 2));
    return head.group;
  }
}

/** Opens downward from its tip at the origin, and fades toward its mouth. */
function beamGeometry(): ConeGeometry {
  // Three.js centres a cone on its height, with the tip up. Moving it down by half its length puts
  // the tip at the origin, so the beam turns about the lamp.
  const cone = new ConeGeometry(0.5, BEAM_LENGTH, 12, 1, true).translate(0, -BEAM_LENGTH / 2, 0);
  const position = cone.getAttribute("position");
  // y is 0 at the tip and -2.6 at the mouth, which gives shades of 1 and 0. They multiply the
  // material's colour, so the beam runs out into black.
  const shades = Array.from(
    { length: position.count },
    (_, vertex) => 1 + position.getY(vertex) / BEAM_LENGTH,
  );
  return cone.setAttribute(
    "color",
    new Float32BufferAttribute(
      shades.flatMap((shade) => [shade, shade, shade]),
      3,
    ),
  );
}

function buildCounter(b: HallBuilder): void {
  const between = (from: number, to: number) => [from, 0, to, 0] as const;
  const whole = between(COUNTER.x0, COUNTER.x1);
  b.wall(b.mats.wood, whole, { height: 1, thickness: 0.3 });
  b.wall(b.mats.get(PALE_STONE), whole, { height: 0.05, thickness: 0.4, base: 1 });
  b.wall(b.mats.brass, whole, { height: 0.06, thickness: 0.14, base: 2.24 });
  // Solid panels fill the counter on both sides of the bars, from the stone top at 1.05 up to the
  // brass rail.
  for (const panel of [between(COUNTER.x0, GRILLE.x0), between(GRILLE.x1, COUNTER.x1)]) {
    b.wall(b.mats.wood, panel, { height: 1.2, thickness: 0.08, base: 1.05 });
    inlay(b.along(panel), segmentLength(panel) - 0.4, 0.84, [0, 1.65, 0.04]);
  }
  // Seven bays over 9.5 are about 1.36 wide each. Spreading them over the length less one bay puts
  // the outer inlays half a bay in from the ends.
  const bay = segmentLength(whole) / COUNTER.bays;
  for (const x of spread(COUNTER.bays, segmentLength(whole) - bay)) {
    inlay(b.along(whole), bay - 0.3, 0.56, [x, 0.52, 0.15]);
  }

  const { x0, x1, bars, windows, windowHalfWidth } = GRILLE;
  for (const offset of spread(bars, x1 - x0)) {
    const x = (x0 + x1) / 2 + offset;
    // The bars stand 0.12 apart, so one falls at 7.92, exactly 0.32 from the window at 7.6. The
    // 0.001 keeps such a bar in place as the window's edge, whatever way the subtraction rounds.
    const isInWindow = windows.some((centre) => Math.abs(x - centre) < windowHalfWidth - 0.001);
    if (!isInWindow) b.cylinder(b.mats.brass, { r: 0.014, h: 1.2 }, [x, 1.05, 0]);
  }
  for (const x of windows) {
    b.box(b.mats.brass, [0.72, 0.04, 0.1], [x, 1.62, 0]);
    // Fills the space from the crossbar's top at 1.64 to the rail at 2.24, which leaves the
    // opening below the crossbar for the teller.
    b.box(b.mats.get("#6b5320", { e: "#B8862B", ei: 0.25 }), [0.66, 0.6, 0.03], [x, 1.94, 0]);
    buildChipEmblem(b.at({ x, z: 0.015 }, 0, 1.94));
  }
  sign(b.at({ x: 9, z: 0.02 }, 0, 2.52), SIGN);
}

function buildChipEmblem(b: HallBuilder): void {
  b.mesh(b.mats.felt, cylinderZ(0.2, 0.2, 0.02, 24));
  b.mesh(b.mats.brass, new TorusGeometry(0.12, 0.012, 5, 24), [0, 0, 0.02]);
  // Three bars across the full width, 60 degrees apart, make the six marks on the chip's edge. The
  // smaller felt disc added afterwards stands further forward and hides where they cross.
  for (let turn = 0; turn < 3; turn++) {
    b.box(b.mats.get(CHIP_COLORS.white), [0.4, 0.05, 0.02], [0, 0, 0.004]).rotation.z = (turn * Math.PI) / 3;
  }
  b.mesh(b.mats.felt, cylinderZ(0.12, 0.12, 0.02, 24), [0, 0, 0.008]);
}

/** Returns its wheel. */
function buildVaultDoor(b: HallBuilder): Group {
  const steel = b.mats.get("#3b3f46", { metal: 0.6, rough: 0.45 });
  b.boxAt(steel, [2.3, 2.4, 0.3], [0, 0, 0.2]);
  b.boxAt(b.mats.brass, [2.5, 0.12, 0.4], [0, 2.4, 0.2]);

  // All that hangs on this group turns together. The brass disc's back lies at 0.35, flush with
  // the front of the steel slab, so the round door seems to turn in its frame.
  const wheel = b.moving([0, 1.2, 0.44]);
  wheel.mesh(b.mats.brass, cylinderZ(1, 0.96, 0.12, 32), [0, 0, -0.03]);
  wheel.mesh(steel, cylinderZ(0.18, 0.15, 0.16, 14), [0, 0, 0.1]);
  wheel.mesh(steel, new TorusGeometry(0.78, 0.045, 6, 32), [0, 0, 0.05]);
  // Each spoke spans both sides of the hub, so three of them look like six.
  for (let spoke = 0; spoke < 3; spoke++) {
    wheel.box(steel, [1.3, 0.07, 0.06], [0, 0, 0.1]).rotation.z = (spoke * Math.PI) / 3;
  }
  return wheel.group;
}

function buildSecurityDesk(b: HallBuilder): void {
  b.boxAt(b.mats.wood, [1, 0.74, 0.5]);
  b.boxAt(b.mats.brass, [1.04, 0.03, 0.54], [0, 0.74, 0]);
  for (const [x, color] of [
    [-0.24, "#EF4444"],
    [0.24, "#38BDF8"],
  ] as const) {
    b.boxAt(b.mats.lacquer, [0.4, 0.32, 0.08], [x, 0.77, -0.1]);
    // The lit face stands 0.008 out of the case, whose front is at z -0.06, so the case doesn't
    // cover it.
    b.box(b.mats.neon(color, 1.2), [0.34, 0.24, 0.01], [x, 0.94, -0.057]);
  }
}
