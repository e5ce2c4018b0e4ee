/*
 * Builds a round counter with a bottle tower in its middle, a turning sign on top and stools
 * around it. Everything but the stools is placed relative to the bar's anchor; the stools have
 * hall positions of their own. After construction the update touches two things, the glow at the
 * foot of the counter and the angle of the sign.
 */
import { CylinderGeometry, DoubleSide, type Group, type MeshStandardMaterial, RingGeometry } from "three";
import { cycled } from "../../kit/cycled";
import { FACING } from "../plan/floorPoint";
import { BAR_STOOLS, HALL_ANCHORS, ROUND_BAR_RADIUS } from "../plan/furniture";
import { PALE_STONE, signFace, stool } from "./furnishings";
import type { HallBuilder } from "./hallMaterials";

const SIGN = { text: "BAR", sub: "COCKTAILS · ORDER HERE", color: "#FBBF24", width: 1, height: 0.38 };
const BOTTLE_COLORS = ["#F59E0B", "#22C55E", "#EC4899", "#38BDF8", "#FDE68A"];
const BOTTLES_PER_SHELF = 12;
/** `y` is the middle of the bottles. */
const SHELVES = [
  { y: 1, radius: 0.46 },
  { y: 1.3, radius: 0.44 },
  { y: 1.58, radius: 0.42 },
];
const SIGN_TURN_SPEED = 0.7;

export class RoundBar {
  readonly #footLight: MeshStandardMaterial;
  readonly #sign: Group;

  constructor(hall: HallBuilder) {
    const b = hall.at(HALL_ANCHORS.bar);
    // Its glow changes each frame, so it can't come from the shared materials.
    this.#footLight = b.mats.own("#1a1205", "#FBBF24", 1.4);
    b.ring(this.#footLight, ROUND_BAR_RADIUS + 0.02, 0.03, [0, 0.12, 0]);
    buildCounter(b);
    buildBackBar(b);
    this.#sign = buildSign(b.moving([0, 2.15, 0]));
    for (const spot of BAR_STOOLS) stool(hall.at(spot));
  }

  update(dt: number, time: number): void {
    // Breathes between 0.9 and 1.5, once in about 4.8 seconds.
    this.#footLight.emissiveIntensity = 1.2 + 0.3 * Math.sin(1.3 * time);
    this.#sign.rotation.y += SIGN_TURN_SPEED * dt;
  }
}

function buildCounter(b: HallBuilder): void {
  // The counter is an open tube that is also seen from inside. The shared wood is cloned first, or
  // all other wooden parts would become double-sided too.
  const wood = Object.assign(b.mats.wood.clone(), { side: DoubleSide });
  b.mesh(wood, new CylinderGeometry(ROUND_BAR_RADIUS, ROUND_BAR_RADIUS, 1, 32, 1, true), [0, 0.5, 0]);
  // A ring is made upright, facing +z; the quarter turn lays it flat, facing up.
  b.mesh(b.mats.get(PALE_STONE), new RingGeometry(0.88, 1.38, 32).rotateX(-Math.PI / 2), [0, 1.02, 0]);
  b.ring(b.mats.brass, 1.38, 0.035, [0, 1.01, 0]);
  b.ring(b.mats.brass, 0.88, 0.015, [0, 1.01, 0]);
}

function buildBackBar(b: HallBuilder): void {
  b.cylinder(b.mats.darkWood, { r: 0.42, foot: 0.48, h: 0.89 });
  // Narrower behind the shelves, to leave the bottles their room.
  b.cylinder(b.mats.darkWood, { r: 0.36, foot: 0.4, h: 0.73 }, [0, 0.89, 0]);
  b.cylinder(b.mats.brass, { r: 0.37, h: 0.04 }, [0, 1.62, 0]);
  // Ends at 1.96, just inside the sign, whose lower edge is at 2.15 - 0.21 = 1.94.
  b.cylinder(b.mats.brass, { r: 0.02, h: 0.3 }, [0, 1.66, 0]);
  for (const { y, radius } of SHELVES) {
    b.cylinder(b.mats.brass, { r: radius + 0.05, h: 0.02 }, [0, y - 0.11, 0]);
    for (let bottle = 0; bottle < BOTTLES_PER_SHELF; bottle++) {
      // The shelf's height doubles as a starting angle, so that bottles on neighbouring shelves
      // don't line up. The second shelf is turned by 0.3 radians against the first, where bottles
      // are about 0.52 apart.
      const angle = y + (2 * Math.PI * bottle) / BOTTLES_PER_SHELF;
      const [x, z] = [radius * Math.cos(angle), radius * Math.sin(angle)];
      const glass = b.mats.neon(cycled(BOTTLE_COLORS, bottle), 0.9);
      // The shelf's top is at y - 0.09, where the body starts; the neck follows from y + 0.04.
      b.cylinder(glass, { r: 0.034, h: 0.13 }, [x, y - 0.09, z]);
      b.cylinder(glass, { r: 0.011, foot: 0.02, h: 0.07 }, [x, y + 0.04, z]);
    }
  }
}

function buildSign(b: HallBuilder): Group {
  const face = signFace(SIGN);
  b.box(b.mats.lacquer, [1.1, 0.42, 0.06], [0, 0, 0]);
  for (const yaw of [FACING.front, FACING.back]) {
    b.turned(yaw).panel(face, SIGN.width, SIGN.height, [0, 0, 0.035]);
  }
  return b.group;
}
