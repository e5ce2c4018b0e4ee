import {
  type BufferGeometry,
  type Group,
  type Material,
  MeshBasicMaterial,
  PlaneGeometry,
  type Texture,
  type Vector2Tuple,
} from "three";
import { mergeGeometries } from "three/addons/utils/BufferGeometryUtils.js";
import { paintTitleSign, paintWallPicture } from "../paintings/pictures";
import { makePokerTexture } from "../paintings/pokerTexture";
import { paintPlankFloor, paintRug, paintSconceGlow, tuftedLeather } from "../paintings/surfaces";
import type { WallBoards } from "../paintings/WallBoards";
import { box, cylinder, FACE_UP, placeGroup, placeMesh, SIDES } from "../placeMesh";
import { BACK_WALL_Z, CEILING_Y, DOOR_X, FRONT_WALL_Z, SIDE_WALL_X } from "./layout";
import { glowing, lit, type RoomMaterials } from "./roomMaterials";

// Each wall is a group whose +z points into the room. Its x is the room's x on the back wall, the room's z on the
// right wall, and the room's −z on the left one.

const WIDTH = 2 * SIDE_WALL_X;
const DEPTH = FRONT_WALL_Z - BACK_WALL_Z;
const MIDDLE_Z = (FRONT_WALL_Z + BACK_WALL_Z) / 2;
const WALL_HEIGHT = 6.2;
const WAINSCOT_HEIGHT = 1.3;
const SCONCE_Y = 3;
/** The one light that casts shadows doesn't reach the walls. */
const NO_SHADOW = { castShadow: false };

/** Floor, ceiling, and the three walls that always stand. Each shows only its inner face, so the camera looks in. */
export function buildWalls(room: Group, materials: RoomMaterials, boards: WallBoards): void {
  buildFloorAndCeiling(room);
  const back = placeGroup(room, [0, 0, BACK_WALL_Z]);
  const left = placeGroup(room, [-SIDE_WALL_X, 0, 0], Math.PI / 2);
  const right = placeGroup(room, [SIDE_WALL_X, 0, 0], -Math.PI / 2);
  panelWall(back, materials, WIDTH, materials.longPanelling);
  panelWall(placeGroup(left, [-MIDDLE_Z, 0, 0]), materials, DEPTH, materials.sidePanelling);
  panelWall(placeGroup(right, [MIDDLE_Z, 0, 0]), materials, DEPTH, materials.sidePanelling);
  for (const x of [-8.45, -4.55, 6.15, 8.45]) buildPilaster(back, materials, x);
  buildDoor(placeGroup(back, [DOOR_X, 0, 0]), materials);

  const hang = (
    wall: Group,
    at: Vector2Tuple,
    frame: Vector2Tuple,
    picture: Vector2Tuple,
    material: Material,
  ) => {
    placeMesh(wall, box(...frame, 0.1), materials.brass, [...at, 0.05], NO_SHADOW);
    placeMesh(wall, new PlaneGeometry(...picture), material, [...at, 0.11], NO_SHADOW);
  };
  const screen = (map: Texture, color: string) => new MeshBasicMaterial({ map, color, fog: false });
  hang(back, [-2.85, 3.12], [2.8, 1.85], [2.66, 1.71], screen(boards.history.texture, "#ddd5c6"));
  hang(back, [3.95, 3.15], [3.7, 2.38], [3.52, 2.2], screen(boards.score.texture, "#e2dacc"));
  hang(left, [1.6, 3.35], [1.66, 2.16], [1.5, 2], lit({ map: makePokerTexture(384, 512, paintWallPicture) }));
  const title = makePokerTexture(1024, 220, paintTitleSign);
  const titleMaterial = lit({ map: title, emissiveMap: title, emissive: "#ffffff", emissiveIntensity: 0.32 });
  placeMesh(back, new PlaneGeometry(2.8, 0.6), titleMaterial, [0, 4.12, 0.06], NO_SHADOW);

  const glows = [
    ...[-0.8, 0.8, 7.3].map((x) => buildSconce(back, materials, x)),
    ...[-3.9, 0.6, 4.6].map((z) => buildSconce(left, materials, -z)),
    ...[0.4, 4.4].map((z) => buildSconce(right, materials, z)),
  ];
  const glow = glowing({ map: makePokerTexture(128, 192, paintSconceGlow), color: "#B8682A" });
  placeMesh(room, mergeGeometries(glows), glow, [0, 0, 0], NO_SHADOW);
}

/** It would hide the room from the overview, so it is for someone on foot only. */
export function buildFrontWall(parent: Group, materials: RoomMaterials): void {
  const wall = placeGroup(parent, [0, 0, FRONT_WALL_Z], Math.PI);
  panelWall(wall, materials, WIDTH, materials.longPanelling);
  for (const side of SIDES) buildPilaster(wall, materials, side * 4.5);
}

function buildFloorAndCeiling(room: Group): void {
  const lying = { turn: FACE_UP, castShadow: false };
  const planks = lit({ map: makePokerTexture(512, 512, paintPlankFloor, [5, 7]), roughness: 0.45 });
  placeMesh(room, new PlaneGeometry(WIDTH, DEPTH), planks, [0, 0, MIDDLE_Z], lying);
  const rug = lit({
    map: makePokerTexture(1024, 640, paintRug),
    roughness: 1,
    transparent: true,
    depthWrite: false,
  });
  // Before all else that is transparent, or it would cover the haze and the dust.
  placeMesh(room, new PlaneGeometry(12.2, 8.8), rug, [0, 0.006, -0.25], lying).renderOrder = -1;
  placeMesh(room, new PlaneGeometry(WIDTH, DEPTH), lit({ color: "#120a06" }), [0, CEILING_Y, MIDDLE_Z], {
    turn: [Math.PI / 2, 0, 0],
    castShadow: false,
  });
}

function panelWall(wall: Group, materials: RoomMaterials, length: number, panelling: Material): void {
  const { damask, wood, darkWood } = materials;
  placeMesh(wall, new PlaneGeometry(length, WALL_HEIGHT), damask, [0, WALL_HEIGHT / 2, 0], NO_SHADOW);
  placeMesh(
    wall,
    new PlaneGeometry(length, WAINSCOT_HEIGHT),
    panelling,
    [0, WAINSCOT_HEIGHT / 2, 0.04],
    NO_SHADOW,
  );
  placeMesh(wall, box(length, 0.09, 0.1), wood, [0, 1.33, 0.05], NO_SHADOW);
  placeMesh(wall, box(length, 0.26, 0.2), wood, [0, 6.05, 0.1], NO_SHADOW);
  placeMesh(wall, box(length, 0.12, 0.08), darkWood, [0, 0.06, 0.04], NO_SHADOW);
}

function buildPilaster(wall: Group, { wood, darkWood, brass }: RoomMaterials, x: number): void {
  placeMesh(wall, box(0.42, 6, 0.18), wood, [x, 3, 0.09], NO_SHADOW);
  placeMesh(wall, box(0.54, 0.16, 0.26), brass, [x, 5.82, 0.13], NO_SHADOW);
  placeMesh(wall, box(0.54, 0.34, 0.26), darkWood, [x, 0.17, 0.13], NO_SHADOW);
}

function buildDoor(door: Group, { wood, brass }: RoomMaterials): void {
  const leather = lit({ map: makePokerTexture(256, 384, tuftedLeather("#3a1010")), roughness: 0.5 });
  placeMesh(door, box(2.7, 3.45, 0.12), wood, [0, 1.725, 0.06], NO_SHADOW);
  placeMesh(door, box(2.8, 0.08, 0.18), brass, [0, 3.3, 0.09], NO_SHADOW);
  for (const side of SIDES) {
    placeMesh(door, box(1.08, 3.05, 0.06), leather, [side * 0.56, 1.56, 0.14], NO_SHADOW);
    placeMesh(door, box(1, 0.28, 0.02), brass, [side * 0.56, 0.22, 0.18], NO_SHADOW);
    placeMesh(door, cylinder(0.025, 0.6), brass, [side * 0.13, 1.5, 0.195], NO_SHADOW);
  }
}

/** Returns the shape of its glow on the wall, in the room's frame. */
function buildSconce(wall: Group, { brass, lampShade }: RoomMaterials, x: number): BufferGeometry {
  placeMesh(wall, box(0.14, 0.34, 0.04), brass, [x, SCONCE_Y - 0.14, 0.02], NO_SHADOW);
  placeMesh(wall, box(0.04, 0.04, 0.22), brass, [x, SCONCE_Y - 0.14, 0.13], NO_SHADOW);
  placeMesh(wall, cylinder(0.09, 0.24, 0.15), lampShade, [x, SCONCE_Y, 0.22], NO_SHADOW);
  wall.updateMatrix();
  return new PlaneGeometry(1.7, 2.6).translate(x, SCONCE_Y, 0.02).applyMatrix4(wall.matrix);
}
