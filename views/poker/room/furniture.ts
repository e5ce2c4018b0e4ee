import { ConeGeometry, type Group, LatheGeometry, MeshBasicMaterial, PlaneGeometry, Vector2 } from "three";
import { RoundedBoxGeometry } from "three/addons/geometries/RoundedBoxGeometry.js";
import { randomPick, seededRandom } from "../../kit/random";
import { makePokerTexture, verticalGradient } from "../paintings/pokerTexture";
import { box, cylinder, placeGroup, placeMesh, SIDES } from "../placeMesh";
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
import { lit, type RoomMaterials } from "./roomMaterials";

const BAR_LENGTH = 4.2;
const SHELF_HEIGHTS = [1.55, 2.3, 3.05];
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

export function buildFurniture(room: Group, materials: RoomMaterials): void {
  for (const seat of SEAT_ANGLES.keys()) {
    const { x, z } = seatPosition(seat, CHAIR_OUT);
    buildChair(placeGroup(room, [x, 0, z], chairYaw(seat)), materials);
  }
  buildBar(room, materials);
  buildSofa(placeGroup(room, [-8.15, 0, 5.6], Math.PI / 2), materials);
  buildSideTable(placeGroup(room, [SIDE_TABLE_SPOT.x, 0, SIDE_TABLE_SPOT.z]), materials);
  buildPlant(placeGroup(room, [PLANT_SPOT.x, 0, PLANT_SPOT.z]), materials);
}

function cushion(width: number, height: number, depth: number): RoundedBoxGeometry {
  return new RoundedBoxGeometry(width, height, depth, 2, 0.06);
}

/** Its seat reaches forward under the member, who sits nearer to the table than the chair stands. */
function buildChair(chair: Group, { leather, brass }: RoomMaterials): void {
  placeMesh(chair, cushion(1, 0.42, 0.9), leather, [0, 0.57, 0.17]);
  placeMesh(chair, cushion(1.06, 1.15, 0.18), leather, [0, 1.05, -0.36]);
  placeMesh(chair, box(1.02, 0.04, 0.16), brass, [0, 1.63, -0.36]);
  for (const side of SIDES) {
    placeMesh(chair, cushion(0.14, 0.48, 0.66), leather, [side * 0.54, 0.72, -0.04]);
    for (const z of [-0.3, 0.52]) placeMesh(chair, cylinder(0.04, 0.5, 0.025), brass, [side * 0.42, 0.25, z]);
  }
}

function buildBar(room: Group, { wood, brass, leather, longPanelling }: RoomMaterials): void {
  const amber = verticalGradient({ 0: "#2a1404", 0.5: "#FFB458", 1: "#2a1404" });
  const backLight = new MeshBasicMaterial({ map: makePokerTexture(64, 256, amber) });
  placeMesh(room, new PlaneGeometry(BAR_LENGTH, 2.2), backLight, [SIDE_WALL_X - 0.05, 2.5, BAR_Z], {
    turn: [0, -Math.PI / 2, 0],
  });
  for (const y of SHELF_HEIGHTS) placeMesh(room, box(0.32, 0.04, BAR_LENGTH), wood, [8.6, y, BAR_Z]);

  const random = seededRandom(23);
  const bottle = new LatheGeometry(
    BOTTLE_PROFILE.map((point) => new Vector2(...point)),
    8,
  );
  const glasses = BOTTLE_COLORS.map((color) => lit({ color, roughness: 0.15, metalness: 0.2 }));
  for (let index = 0; index < BOTTLES; index++) {
    const y = (SHELF_HEIGHTS[index % 3] ?? 0) + 0.02;
    const z = -5.55 + (Math.floor(index / 3) / 16) * 3.9 + 0.05 * random();
    const height = 0.8 + 0.45 * random();
    placeMesh(room, bottle, randomPick(glasses, random), [8.58, y, z], { scale: [1, height, 1] });
  }

  placeMesh(room, box(0.8, 1.05, BAR_LENGTH), longPanelling, [8, 0.525, BAR_Z]);
  placeMesh(room, box(1, 0.08, BAR_LENGTH + 0.1), wood, [8, 1.09, BAR_Z]);
  placeMesh(room, cylinder(0.03, BAR_LENGTH), brass, [7.57, 0.22, BAR_Z], { turn: [Math.PI / 2, 0, 0] });
  for (const { x, z } of STOOL_SPOTS) {
    placeMesh(room, cylinder(0.24, 0.12), leather, [x, 0.8, z]);
    placeMesh(room, cylinder(0.035, 0.76), brass, [x, 0.38, z]);
    placeMesh(room, cylinder(0.2, 0.04), brass, [x, 0.02, z]);
  }
}

function buildSofa(sofa: Group, { leather }: RoomMaterials): void {
  placeMesh(sofa, cushion(2.6, 0.5, 0.95), leather, [0, 0.25, 0]);
  placeMesh(sofa, cushion(2.6, 1.1, 0.26), leather, [0, 0.55, -0.4]);
  for (const side of SIDES) placeMesh(sofa, cushion(0.26, 0.76, 1), leather, [side * 1.36, 0.38, 0]);
}

function buildSideTable(table: Group, { wood, brass, lampShade }: RoomMaterials): void {
  placeMesh(table, cylinder(0.32, 0.05), wood, [0, 0.68, 0]);
  placeMesh(table, cylinder(0.2, 0.04), brass, [0, 0.02, 0]);
  placeMesh(table, cylinder(0.03, 1.04), brass, [0, 0.52, 0]);
  placeMesh(table, cylinder(0.11, 0.24, 0.19), lampShade, [0, 1.14, 0]);
}

function buildPlant(plant: Group, { brass }: RoomMaterials): void {
  const random = seededRandom(31);
  const green = lit({ color: "#1d4a26" });
  placeMesh(plant, cylinder(0.42, 0.66, 0.3), brass, [0, 0.33, 0]);
  for (let leaf = 0; leaf < PLANT_LEAVES; leaf++) {
    const height = 1.6 + 0.6 * random();
    const stem = placeGroup(plant, [0, 0.55, 0], (leaf / PLANT_LEAVES) * 2 * Math.PI);
    const blade = new ConeGeometry(0.16, height, 5).translate(0, height / 2, 0);
    placeMesh(stem, blade, green, [0, 0, 0.1], { turn: [leaf % 2 ? 0.25 : 0.4, 0, 0] });
  }
}
