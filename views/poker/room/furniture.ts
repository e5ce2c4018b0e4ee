/*
 * Furnishes the room with a chair per seat, a bar with bottles and stools, a sofa, a side table
 * with its lamp, and a plant. buildFurniture places a builder at each free-standing piece's spot,
 * and the helpers then work in that local frame, where +z is the front. The bar is the exception:
 * it is laid out in the room's own coordinates. Bottles and leaves vary by seeded random numbers,
 * so the room looks the same on each run.
 */
import { ConeGeometry, LatheGeometry, MeshBasicMaterial, Vector2 } from "three";
import { RoundedBoxGeometry } from "three/addons/geometries/RoundedBoxGeometry.js";
import { cylinderZ } from "../../kit/meshes/meshAt";
import { randomPick, seededRandom } from "../../kit/random";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { verticalGradient } from "../paintings/paintingKit";
import {
  BAR_Z,
  CHAIR_OUT,
  chairYaw,
  PLANT_SPOT,
  SEAT_ANGLES,
  SIDE_TABLE_SPOT,
  SIDE_WALL_X,
  STOOL_SPOTS,
  seatPosition,
} from "./layout";
import { lit, type PokerBuilder } from "./roomMaterials";

const BAR_LENGTH = 4.2;
const SHELF_HEIGHTS = [1.55, 2.3, 3.05];
/**
 * Sixteen for each of the three shelves; the loop in buildBar has both numbers written into it.
 */
const BOTTLES = 48;
const BOTTLE_COLORS = ["#3d1f0a", "#16301a", "#2b0d0d", "#5a3a12", "#0f1f2e", "#4a4030"];
/** Radius and height. */
const BOTTLE_PROFILE = [
  [0.06, 0],
  [0.06, 0.24],
  [0.022, 0.31],
  [0.022, 0.42],
  [0, 0.42],
];
const PLANT_LEAVES = 9;

export function buildFurniture(room: PokerBuilder): void {
  for (const seat of SEAT_ANGLES.keys()) {
    buildChair(room.at(seatPosition(seat, CHAIR_OUT), chairYaw(seat)));
  }
  buildBar(room);
  // The quarter turn points the sofa's front towards +x, which puts its backrest against the left
  // wall.
  buildSofa(room.at({ x: -8.15, z: 5.6 }, Math.PI / 2));
  buildSideTable(room.at(SIDE_TABLE_SPOT));
  buildPlant(room.at(PLANT_SPOT));
}

/**
 * The edges are rounded by 0.06, so no side should be thinner than 0.12. The thinnest here is the
 * armrest's 0.14.
 */
function cushion(width: number, height: number, depth: number): RoundedBoxGeometry {
  return new RoundedBoxGeometry(width, height, depth, 2, 0.06);
}

/** Its seat reaches forward under the member, who sits nearer to the table than the chair stands. */
function buildChair(chair: PokerBuilder): void {
  const { leather, brass } = chair.mats;
  chair.mesh(leather, cushion(1, 0.42, 0.9), [0, 0.57, 0.17]);
  chair.mesh(leather, cushion(1.06, 1.15, 0.18), [0, 1.05, -0.36]);
  chair.box(brass, [1.02, 0.04, 0.16], [0, 1.63, -0.36]);
  for (const side of [-1, 1]) {
    chair.mesh(leather, cushion(0.14, 0.48, 0.66), [side * 0.54, 0.72, -0.04]);
    for (const z of [-0.3, 0.52])
      chair.cylinder(brass, { r: 0.04, foot: 0.025, h: 0.5 }, [side * 0.42, 0, z]);
  }
}

function buildBar(room: PokerBuilder): void {
  const { wood, brass, leather, longPanelling } = room.mats;
  const amber = verticalGradient({ 0: "#2a1404", 0.5: "#FFB458", 1: "#2a1404" });
  // A basic material ignores the lights, so the strip behind the bottles looks lit by itself.
  const backLight = new MeshBasicMaterial({ map: makePaintedTexture(64, 256, amber) });
  room.at({ x: SIDE_WALL_X - 0.05, z: BAR_Z }, -Math.PI / 2).panel(backLight, BAR_LENGTH, 2.2, [0, 2.5, 0]);
  for (const y of SHELF_HEIGHTS) room.box(wood, [0.32, 0.04, BAR_LENGTH], [8.6, y, BAR_Z]);

  const random = seededRandom(23);
  const bottle = new LatheGeometry(
    BOTTLE_PROFILE.map((point) => new Vector2(...point)),
    8,
  );
  const glasses = BOTTLE_COLORS.map((color) => lit({ color, roughness: 0.15, metalness: 0.2 }));
  for (let index = 0; index < BOTTLES; index++) {
    // Successive bottles go to successive shelves, and after three the next column begins. Bottle
    // 7 stands on the second shelf at 2.3 + 0.02, half a board above the board's middle, in column
    // 2 at z = −5.55 + 0.4875 plus a jitter below 0.05.
    const y = (SHELF_HEIGHTS[index % 3] ?? 0) + 0.02;
    const z = -5.55 + (Math.floor(index / 3) / 16) * 3.9 + 0.05 * random();
    // Scales the profile's 0.42 to between about 0.34 and 0.53, which fits under the next shelf
    // 0.75 higher. Position, height and color draw from the same generator in this order, so an
    // extra draw would change all the bottles after it.
    const height = 0.8 + 0.45 * random();
    room.mesh(randomPick(glasses, random), bottle, [8.58, y, z]).scale.set(1, height, 1);
  }

  room.box(longPanelling, [0.8, 1.05, BAR_LENGTH], [8, 0.525, BAR_Z]);
  room.box(wood, [1, 0.08, BAR_LENGTH + 0.1], [8, 1.09, BAR_Z]);
  // With radius 0.03 at x = 7.57, the foot rail just touches the counter's front at 7.6.
  room.mesh(brass, cylinderZ(0.03, 0.03, BAR_LENGTH, 10), [7.57, 0.22, BAR_Z]);
  for (const { x, z } of STOOL_SPOTS) {
    room.cylinder(leather, { r: 0.24, h: 0.12 }, [x, 0.74, z]);
    room.cylinder(brass, { r: 0.035, h: 0.76 }, [x, 0, z]);
    room.cylinder(brass, { r: 0.2, h: 0.04 }, [x, 0, z]);
  }
}

function buildSofa(sofa: PokerBuilder): void {
  const { leather } = sofa.mats;
  sofa.mesh(leather, cushion(2.6, 0.5, 0.95), [0, 0.25, 0]);
  sofa.mesh(leather, cushion(2.6, 1.1, 0.26), [0, 0.55, -0.4]);
  for (const side of [-1, 1]) sofa.mesh(leather, cushion(0.26, 0.76, 1), [side * 1.36, 0.38, 0]);
}

function buildSideTable(table: PokerBuilder): void {
  const { wood, brass, lampShade } = table.mats;
  table.cylinder(wood, { r: 0.32, h: 0.05 }, [0, 0.655, 0]);
  table.cylinder(brass, { r: 0.2, h: 0.04 });
  // One pole serves as the table's leg and the lamp's stem: it passes through the top and ends
  // inside the shade.
  table.cylinder(brass, { r: 0.03, h: 1.04 });
  table.cylinder(lampShade, { r: 0.11, foot: 0.19, h: 0.24 }, [0, 1.02, 0]);
}

function buildPlant(plant: PokerBuilder): void {
  const { brass } = plant.mats;
  const random = seededRandom(31);
  const green = lit({ color: "#1d4a26" });
  plant.cylinder(brass, { r: 0.42, foot: 0.3, h: 0.66 });
  for (let leaf = 0; leaf < PLANT_LEAVES; leaf++) {
    const height = 1.6 + 0.6 * random();
    const stem = plant.turned((leaf / PLANT_LEAVES) * 2 * Math.PI, 0.55);
    // Moves the cone's base to the origin, so that the tilt below bends the leaf from its foot and
    // not about its middle. Even leaves lean by 0.4 and odd ones by 0.25.
    const blade = new ConeGeometry(0.16, height, 5).translate(0, height / 2, 0);
    stem.mesh(green, blade, [0, 0, 0.1]).rotation.x = leaf % 2 ? 0.25 : 0.4;
  }
}
