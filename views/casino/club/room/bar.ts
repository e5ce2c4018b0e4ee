/*
 * Builds the bar along the club's x1 wall: counter, shelves with bottles, staff room, stools and
 * glasses. The plan gives the counter's guest side and its two ends, and the rest is measured from
 * those or from the wall, so moving the bar in the plan moves most of it along. The bottles' first
 * z and the glasses' z are fixed numbers and have to be changed by hand. Larger x leads from the
 * guests towards the wall.
 */
import { Color, InstancedMesh, LatheGeometry, Matrix4, Vector2 } from "three";
import { cycled } from "../../../kit/cycled";
import { clubMaterial } from "../../materials/clubMaterial";
import { CLUB_BAR } from "../../plan/clubLayout";
import { FACING } from "../../plan/floorPoint";
import { type ClubBuilder, NEON, signMaterial } from "./clubMaterials";
import { clubNeonTexture } from "./clubTextures";
import { CLUB_INTERIOR, grown } from "./walls";

/** The bartenders stand on a raised floor, or only their hats would show over the counter. */
export const BAR_FLOOR_HEIGHT = 0.45;

const { x: FRONT, z0: NORTH, z1: SOUTH } = CLUB_BAR;
const WALL = CLUB_INTERIOR.x1;
/**
 * Height is where the body ends and top is the upper face of the slab on it, so the slab is 0.04
 * thick. Lip is how far it juts out on every side.
 */
const COUNTER = { depth: 0.5, height: 1.05, top: 1.09, lip: 0.1 };
/**
 * The upper faces of the boards, so that a bottle placed at the same height stands on its shelf.
 */
const SHELF_HEIGHTS = [1.2, 1.65, 2.1, 2.55];
/**
 * The last bottle of a shelf stands at z = 12.5 + 53 * 0.16 = 20.98. The highest board gets none.
 */
const BOTTLES = { perShelf: 54, fromZ: 12.5, spacing: 0.16, shelves: SHELF_HEIGHTS.slice(0, 3) };
const BOTTLE_COLORS = ["#2f7d3a", "#8a4a12", "#d9d4c0", "#8e1b2c", "#2b5fa8", "#c98a1b", "#5b2a86"];
// biome-ignore format: radius and height, from the foot up
const BOTTLE_OUTLINE = [[0.045, 0], [0.045, 0.18], [0.016, 0.24], [0.016, 0.32], [0, 0.32]];
const STAFF_ROOM_HEIGHT = 3;
const GLASSES = [
  { z: 13.6, color: "#ec4f82" },
  { z: 17.6, color: "#e9f0cf" },
  { z: 20, color: "#7b2fe0" },
];

export function buildBar(room: ClubBuilder): void {
  buildCounter(room);
  buildBackBar(room);
  buildStaffRoom(room);

  const { chrome, cushion } = room.mats;
  for (const point of CLUB_BAR.stools) {
    const stool = room.at(point);
    stool.cylinder(chrome, { r: 0.05, foot: 0.19, h: 0.05 });
    stool.cylinder(chrome, { r: 0.028, h: 0.74, sides: 8 });
    stool.cylinder(cushion, { r: 0.19, h: 0.09 }, [0, 0.74, 0]);
  }
  for (const { z, color } of GLASSES) {
    // The origin is the counter's upper face. The bowl starts at 0.09, where the stem ends.
    const glass = room.at({ x: FRONT + 0.1, z }, 0, COUNTER.top);
    glass.cylinder(chrome, { r: 0.006, foot: 0.04, h: 0.012, sides: 8 });
    glass.cylinder(chrome, { r: 0.006, h: 0.09, sides: 6 });
    glass.cylinder(
      clubMaterial(color, { rough: 0.2, e: color, ei: 0.35 }),
      { r: 0.07, foot: 0.006, h: 0.08, sides: 10 },
      [0, 0.09, 0],
    );
  }
}

function buildCounter(room: ClubBuilder): void {
  const { wood, darkWood, brass, steadyPink } = room.mats;
  const { depth, height, top, lip } = COUNTER;
  const front = { x0: FRONT, x1: FRONT + depth, z0: NORTH, z1: SOUTH };
  // The short arm of the L, from the back of the front part to the wall. It starts at front.x1, so
  // that the two bodies meet without overlapping.
  const end = { x0: FRONT + depth, x1: WALL, z0: SOUTH - depth, z1: SOUTH };
  const mahogany = clubMaterial("#4a1c12", { metal: 0.75, rough: 0.8 });
  for (const part of [front, end]) {
    room.block(wood, part, 0, height);
    room.block(mahogany, grown(part, lip), height, top);
  }
  // Fills what the L leaves free behind the counter, hence the limits front.x1 and end.z0.
  room.block(darkWood, { x0: front.x1, x1: WALL, z0: NORTH, z1: end.z0 }, 0, BAR_FLOOR_HEIGHT);
  room.block(steadyPink, { ...front, x0: FRONT - 0.03, x1: FRONT }, height - 0.11, height - 0.08);
  room.block(brass, { ...front, x0: FRONT - 0.19, x1: FRONT - 0.15 }, 0.18, 0.22);
  for (let z = NORTH + 0.4; z < SOUTH; z += 1) {
    room.box(brass, [0.16, 0.02, 0.02], [FRONT - 0.08, 0.2, z]);
    room.box(darkWood, [0.02, 0.55, 0.6], [FRONT, 0.58, z]);
  }
}

function buildBackBar(room: ClubBuilder): void {
  const { wood, darkWood } = room.mats;
  // Depth is measured out from the wall, so the glowing panel at 0.04 lies behind the shelves at
  // 0.3.
  const alongWall = (depth: number) => ({ x0: WALL - depth, x1: WALL, z0: NORTH, z1: SOUTH });
  room.block(clubMaterial("#1c0d04", { e: "#d9791e", ei: 0.36 }), alongWall(0.04), 0.9, 3.1);
  room.block(wood, alongWall(0.4), 0, 0.9);
  for (const y of SHELF_HEIGHTS) room.block(darkWood, alongWall(0.3), y - 0.04, y);

  const { perShelf, fromZ, spacing, shelves } = BOTTLES;
  const shape = new LatheGeometry(
    BOTTLE_OUTLINE.map((point) => new Vector2(...point)),
    6,
  );
  // One instanced mesh draws all 54 * 3 = 162 bottles. Its count has to match the loops below,
  // which fill every index once.
  const bottles = new InstancedMesh(
    shape,
    clubMaterial("#ffffff", { rough: 0.45 }),
    perShelf * shelves.length,
  );
  const matrix = new Matrix4();
  for (const [shelf, y] of shelves.entries()) {
    for (let place = 0; place < perShelf; place++) {
      const index = shelf * perShelf + place;
      // One matrix serves for all: setPosition changes just the translation, and setMatrixAt
      // copies the values into the instance buffer.
      bottles.setMatrixAt(index, matrix.setPosition(WALL - 0.18, y, fromZ + spacing * place));
      // Neighbours ask for colors five places apart, and the height shifts the start of each
      // shelf: 3, 4 and 6 for 1.2, 1.65 and 2.1. The second bottle on the lowest shelf thus asks
      // for 5 + 3 = 8, beyond the seven colors, which is why the index goes through cycled.
      bottles.setColorAt(index, new Color(cycled(BOTTLE_COLORS, 5 * index + Math.floor(3 * y))));
    }
  }
  room.group.add(bottles);

  const signPlace = room.at({ x: WALL - 0.08, z: (NORTH + SOUTH) / 2 }, FACING.left);
  signPlace.panel(signMaterial(clubNeonTexture("COCKTAILS", NEON.cyan)), 3.2, 1, [0, 3.35, 0]);
}

function buildStaffRoom(room: ClubBuilder): void {
  const { wallVelvet, darkWood, wood, brass } = room.mats;
  // A solid block that takes up the corner between the end of the counter and the club's z0 wall.
  const area = { x0: FRONT, x1: WALL, z0: CLUB_INTERIOR.z0, z1: NORTH };
  room.block(wallVelvet, area, 0, STAFF_ROOM_HEIGHT);
  room.block(brass, grown(area, 0.02), STAFF_ROOM_HEIGHT, STAFF_ROOM_HEIGHT + 0.05);

  const door = room.at({ x: FRONT, z: (area.z0 + area.z1) / 2 }, FACING.left);
  door.box(darkWood, [1.06, 2.1, 0.04], [0, 1.05, 0]);
  door.box(wood, [0.9, 2.02, 0.07], [0, 1.01, 0]);
  door.box(brass, [0.12, 0.03, 0.14], [0.33, 1, 0]);
  door
    .at({ x: 0, z: 0.02 })
    .panel(signMaterial(clubNeonTexture("STAFF ONLY", NEON.pink)), 1.28, 0.4, [0, 2.4, 0]);
}
