/*
 * Furnishes the room by adding simple shapes to the batches of the RoomParts it is given; only the
 * fridge also adds panels with materials of their own. Positions are in metres with the floor at y
 * 0, and boxes and cylinders are placed by their centres. The add functions share no state and can
 * run in any order, and the plants look the same at every start because their generator is seeded
 * within the call.
 */
import { Color, ConeGeometry, CylinderGeometry, MeshBasicMaterial, type Vector3Tuple } from "three";
import { RoundedBoxGeometry } from "three/addons/geometries/RoundedBoxGeometry.js";
import { seededRandom } from "../../kit/random";
import type { RoomParts } from "./RoomParts";

type Spot = readonly [x: number, z: number];

export const PLANTS: readonly Spot[] = [
  [-12.3, -7.2],
  [12.2, -7.4],
  [-12.3, 1.6],
];
export const STOOLS: readonly Spot[] = [
  [5.6, 5.2],
  [6.8, 5.2],
  [8, 5.2],
];
export const FLOOR_LAMP: Spot = [-11.9, 5.5];

const DARK_METAL = "#15171b";
/**
 * Seats 0.4 high are centred at 0.2 to stand on the floor. Backs begin at 0.37, slightly sunk into
 * the seats, and cushions rest on top at 0.4.
 */
const UPHOLSTERY: { color: string; size: Vector3Tuple; at: Vector3Tuple }[] = [
  { color: "#2c3038", size: [3.6, 0.4, 1], at: [-9.3, 0.2, 5.2] },
  { color: "#2c3038", size: [3.6, 0.5, 0.24], at: [-9.3, 0.62, 5.62] },
  { color: "#2c3038", size: [1, 0.4, 3.2], at: [-7.2, 0.2, 4.1] },
  { color: "#2c3038", size: [0.24, 0.5, 3.2], at: [-6.8, 0.62, 4.1] },
  { color: "#4c3a7a", size: [0.55, 0.14, 0.5], at: [-10.4, 0.47, 5.05] },
  { color: "#1f5563", size: [0.55, 0.14, 0.5], at: [-9.1, 0.47, 5.05] },
  { color: "#4c3a7a", size: [0.55, 0.14, 0.5], at: [-7.3, 0.47, 3.4] },
];
const LEAVES = 9;
const FRIDGE = { x: 10.6, z: 6.05, width: 1.25, height: 1.9, depth: 0.75, wall: 0.1 };

export function addLounge({ matte, glossy, glowing }: RoomParts): void {
  matte.box("#241d33", [5.2, 0.012, 3.8], [-9.6, 0.006, 3.6]);
  // The corner radius of 0.06 must stay below half the thinnest side, which is 0.07 for the
  // cushions.
  for (const { color, size, at } of UPHOLSTERY)
    matte.add(color, new RoundedBoxGeometry(...size, 2, 0.06), { at });
  glossy.box("#0f1115", [1.6, 0.05, 0.9], [-9.4, 0.36, 3.7]);
  for (const x of [-10.1, -8.7]) {
    // The legs end at 0.34, just inside the table top that begins at 0.335, so no gap shows.
    for (const z of [3.35, 4.05]) glossy.box(DARK_METAL, [0.04, 0.34, 0.04], [x, 0.17, z]);
  }

  const [x, z] = FLOOR_LAMP;
  glossy.add(DARK_METAL, new CylinderGeometry(0.15, 0.16, 0.03, 16), { at: [x, 0.015, z] });
  glossy.rod(DARK_METAL, { from: [x, 0, z], to: [x, 1.7, z], radius: 0.018 });
  glowing.add(new Color(1.5, 1.25, 0.9), new CylinderGeometry(0.16, 0.24, 0.3, 20), { at: [x, 1.75, z] });
}

export function addPlants({ matte }: RoomParts): void {
  const random = seededRandom(5);
  // Centred on zero: a range of 0.25 gives offsets up to 0.125 either way.
  const spread = (range: number) => (random() - 0.5) * range;
  const pot = new CylinderGeometry(0.28, 0.22, 0.6, 20);
  const soil = new CylinderGeometry(0.25, 0.25, 0.01, 20);
  // Moved to stand on its root, so that stretching and tilting a leaf leaves its foot in the soil.
  const leaf = new ConeGeometry(0.07, 1, 4).translate(0, 0.5, 0);
  for (const [x, z] of PLANTS) {
    matte.add("#d9d4cb", pot, { at: [x, 0.3, z] });
    matte.add("#1c140e", soil, { at: [x, 0.6, z] });
    for (let count = 0; count < LEAVES; count++) {
      // The draws are taken in the order written here, so reordering these properties would
      // reshape the plants.
      matte.add("#2f5d3a", leaf, {
        at: [x + spread(0.25), 0.6, z + spread(0.25)],
        scale: [1, 0.7 + 0.7 * random(), 0.3],
        turn: [spread(0.35), random() * Math.PI, spread(0.35)],
      });
    }
  }
}

export function addBar({ matte, glossy }: RoomParts): void {
  matte.box("#5a3a24", [4, 0.96, 0.7], [6.8, 0.48, 5.9]);
  // Its underside at 0.955 sinks slightly into the counter, which ends at 0.96.
  glossy.box("#e4e1db", [4.2, 0.05, 0.85], [6.8, 0.98, 5.85]);
  for (const [x, z] of STOOLS) {
    matte.add("#2c3038", new CylinderGeometry(0.2, 0.2, 0.06, 18), { at: [x, 0.69, z] });
    // Ends within the seat, which spans 0.66 to 0.72.
    glossy.rod("#6b7078", { from: [x, 0, z], to: [x, 0.68, z], radius: 0.025, sides: 8 });
    glossy.add("#6b7078", new CylinderGeometry(0.17, 0.18, 0.02, 18), { at: [x, 0.01, z] });
  }
}

/** A cabinet that is open to the room, with `light` as its lining, so that the cans stand out against it. */
export function addFridge(parts: RoomParts, light: MeshBasicMaterial): void {
  const { glossy, glowing } = parts;
  const { x, z, width, height, depth, wall } = FRIDGE;
  // The two side walls take 0.2 of the 1.25, leaving 1.05 for the opening, the shelves and the
  // lining.
  const inner = width - 2 * wall;
  for (const side of [-1, 1])
    glossy.box(DARK_METAL, [wall, height, depth], [x + (side * (width - wall)) / 2, height / 2, z]);
  for (const y of [wall / 2, height - wall / 2]) glossy.box(DARK_METAL, [inner, wall, depth], [x, y, z]);
  const opening = [inner, height - 2 * wall] as const;
  // The lining stands at half the depth and faces -z, so only the front half is hollow, from z
  // 5.675 to 6.05. The flanks are half as deep to match.
  parts.panel(light, { size: opening, at: [x, height / 2, z], side: "back" });
  const flank = [depth / 2, opening[1]] as const;
  // The 0.005 keeps the lining off the wall's own face, where the two would flicker.
  parts.panel(light, { size: flank, at: [x - inner / 2 + 0.005, height / 2, z - depth / 4], side: "left" });
  parts.panel(light, { size: flank, at: [x + inner / 2 - 0.005, height / 2, z - depth / 4], side: "right" });
  const glass = new MeshBasicMaterial({
    color: "#a8c0e8",
    opacity: 0.05,
    transparent: true,
    depthWrite: false,
  });
  parts.panel(glass, { size: opening, at: [x, height / 2, z - depth / 2], side: "back" });

  const can = new CylinderGeometry(0.05, 0.05, 0.17, 10);
  // Slightly wider than the can, or the band would be hidden inside it.
  const band = new CylinderGeometry(0.052, 0.052, 0.05, 10);
  for (const y of [0.35, 0.87, 1.39]) {
    // The shelf's upper face lies at y - 0.085, exactly where a can 0.17 high ends.
    glossy.box("#9aa1ab", [inner, 0.015, 0.3], [x, y - 0.0925, 5.85]);
    for (let index = 0; index < 10; index++) {
      // Two rows of five: index 7 is the third can of the back row, at x 10.59. These positions
      // and the shelf's z are written out, so they have to be moved along with FRIDGE.
      const at: Vector3Tuple = [10.15 + 0.22 * (index % 5), y, index < 5 ? 5.78 : 5.92];
      glowing.add("#0c1a10", can, { at });
      glowing.add("#39FF6A", band, { at });
    }
  }
}
