/*
 * Builds the shell of the room: floor, rug, ceiling and four walls with panelling, pilasters,
 * door, pictures, screens and wall lamps. Walls are laid out in local frames turned to face
 * inwards, so the same helpers serve them all. buildWalls makes what stays visible, buildFrontWall
 * the side that can be hidden separately. The glows of the wall lamps are the one thing carried
 * back into the room's frame, where they are merged into a single mesh.
 */
import {
  type BufferGeometry,
  type Material,
  MeshBasicMaterial,
  PlaneGeometry,
  type Texture,
  type Vector2Tuple,
} from "three";
import { mergeGeometries } from "three/addons/utils/BufferGeometryUtils.js";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { paintTitleSign, paintWallPicture } from "../paintings/pictures";
import { paintPlankFloor, paintRug, paintSconceGlow, tuftedLeather } from "../paintings/surfaces";
import type { WallBoards } from "../paintings/WallBoards";
import { BACK_WALL_Z, CEILING_Y, DOOR_X, FRONT_WALL_Z, SIDE_WALL_X } from "./layout";
import { glowing, lit, type PokerBuilder } from "./roomMaterials";

// Each wall is a group whose +z points into the room. Its x is the room's x on the back wall, the room's z on the
// right wall, and the room's −z on the left one.

const WIDTH = 2 * SIDE_WALL_X;
const DEPTH = FRONT_WALL_Z - BACK_WALL_Z;
/**
 * The room isn't centred on the table: from −6.5 to 8.7 the middle lies at 1.1.
 */
const MIDDLE_Z = (FRONT_WALL_Z + BACK_WALL_Z) / 2;
/**
 * Slightly more than the ceiling's 6.18, so no gap shows where they meet.
 */
const WALL_HEIGHT = 6.2;
const WAINSCOT_HEIGHT = 1.3;
const SCONCE_Y = 3;

/** Floor, ceiling, and the three walls that always stand. Each shows only its inner face, so the camera looks in. */
export function buildWalls(room: PokerBuilder, boards: WallBoards): void {
  buildFloorAndCeiling(room);
  const back = room.at({ x: 0, z: BACK_WALL_Z });
  const left = room.at({ x: -SIDE_WALL_X, z: 0 }, Math.PI / 2);
  const right = room.at({ x: SIDE_WALL_X, z: 0 }, -Math.PI / 2);
  panelWall(back, WIDTH, room.mats.longPanelling);
  // The left wall's x runs against the room's z, hence the minus sign here and for its sconces
  // below.
  panelWall(left.at({ x: -MIDDLE_Z, z: 0 }), DEPTH, room.mats.sidePanelling);
  panelWall(right.at({ x: MIDDLE_Z, z: 0 }), DEPTH, room.mats.sidePanelling);
  for (const x of [-8.45, -4.55, 6.15, 8.45]) buildPilaster(back, x);
  buildDoor(back.at({ x: DOOR_X, z: 0 }));

  const hang = (
    wall: PokerBuilder,
    at: Vector2Tuple,
    frame: Vector2Tuple,
    picture: Vector2Tuple,
    material: Material,
  ) => {
    // The frame is 0.1 deep and its front lies at 0.1, so the picture at 0.11 floats a centimetre
    // before it. The difference in size leaves a visible border, 0.07 wide for the history board.
    wall.box(room.mats.brass, [...frame, 0.1], [...at, 0.05]);
    wall.panel(material, ...picture, [...at, 0.11]);
  };
  // Unlit and free of fog, so the boards stay readable anywhere. The color merely dims them. They
  // use the boards' own textures, so later repaints show up here.
  const screen = (map: Texture, color: string) => new MeshBasicMaterial({ map, color, fog: false });
  hang(back, [-2.85, 3.12], [2.8, 1.85], [2.66, 1.71], screen(boards.history.texture, "#ddd5c6"));
  hang(back, [3.95, 3.15], [3.7, 2.38], [3.52, 2.2], screen(boards.score.texture, "#e2dacc"));
  hang(
    left,
    [1.6, 3.35],
    [1.66, 2.16],
    [1.5, 2],
    lit({ map: makePaintedTexture(384, 512, paintWallPicture) }),
  );
  const title = makePaintedTexture(1024, 220, paintTitleSign);
  // The same picture serves as color and as glow, so its bright parts shine a little by themselves
  // and its dark parts stay dark.
  const titleMaterial = lit({ map: title, emissiveMap: title, emissive: "#ffffff", emissiveIntensity: 0.32 });
  back.panel(titleMaterial, 2.8, 0.6, [0, 4.12, 0.06]);

  const glows = [
    ...[-0.8, 0.8, 7.3].map((x) => buildSconce(back, x)),
    ...[-3.9, 0.6, 4.6].map((z) => buildSconce(left, -z)),
    ...[0.4, 4.4].map((z) => buildSconce(right, z)),
  ];
  const glow = glowing({ map: makePaintedTexture(128, 192, paintSconceGlow), color: "#B8682A" });
  // The shapes are already in the room's frame, so the mesh goes to the room and not to a wall.
  // Merging works because all of them are plain planes with the same attributes.
  room.mesh(glow, mergeGeometries(glows));
}

/** It would hide the room from the overview, so it is for someone on foot only. */
export function buildFrontWall(parent: PokerBuilder): void {
  // The half turn makes the wall face −z, into the room. It also mirrors x, which doesn't matter
  // to the symmetric pilasters.
  const wall = parent.at({ x: 0, z: FRONT_WALL_Z }, Math.PI);
  panelWall(wall, WIDTH, parent.mats.longPanelling);
  for (const side of [-1, 1]) buildPilaster(wall, side * 4.5);
}

function buildFloorAndCeiling(room: PokerBuilder): void {
  const planks = lit({ map: makePaintedTexture(512, 512, paintPlankFloor, [5, 7]), roughness: 0.45 });
  room.sheet(planks, WIDTH, DEPTH, [0, 0, MIDDLE_Z]);
  const rug = lit({
    map: makePaintedTexture(1024, 640, paintRug),
    roughness: 1,
    transparent: true,
    depthWrite: false,
  });
  // Before all else that is transparent, or it would cover the haze and the dust.
  room.sheet(rug, 12.2, 8.8, [0, 0.006, -0.25]).renderOrder = -1;
  // Turned to face downwards, the ceiling is invisible from above, so the overview camera can see
  // through it.
  room.panel(lit({ color: "#120a06" }), WIDTH, DEPTH, [0, CEILING_Y, MIDDLE_Z]).rotation.x = Math.PI / 2;
}

function panelWall(wall: PokerBuilder, length: number, panelling: Material): void {
  const { damask, wood, darkWood } = wall.mats;
  wall.panel(damask, length, WALL_HEIGHT, [0, WALL_HEIGHT / 2, 0]);
  // Stands 4 cm before the damask. The rail at 1.33 covers its upper edge, and the cornice ends
  // exactly at the ceiling: 6.05 + 0.13 = 6.18.
  wall.panel(panelling, length, WAINSCOT_HEIGHT, [0, WAINSCOT_HEIGHT / 2, 0.04]);
  wall.box(wood, [length, 0.09, 0.1], [0, 1.33, 0.05]);
  wall.box(wood, [length, 0.26, 0.2], [0, 6.05, 0.1]);
  wall.box(darkWood, [length, 0.12, 0.08], [0, 0.06, 0.04]);
}

function buildPilaster(wall: PokerBuilder, x: number): void {
  const { wood, darkWood, brass } = wall.mats;
  wall.box(wood, [0.42, 6, 0.18], [x, 3, 0.09]);
  wall.box(brass, [0.54, 0.16, 0.26], [x, 5.82, 0.13]);
  wall.box(darkWood, [0.54, 0.34, 0.26], [x, 0.17, 0.13]);
}

function buildDoor(door: PokerBuilder): void {
  const { wood, brass } = door.mats;
  const leather = lit({ map: makePaintedTexture(256, 384, tuftedLeather("#3a1010")), roughness: 0.5 });
  door.box(wood, [2.7, 3.45, 0.12], [0, 1.725, 0.06]);
  door.box(brass, [2.8, 0.08, 0.18], [0, 3.3, 0.09]);
  for (const side of [-1, 1]) {
    // Each leaf spans 0.02 to 1.1 from the middle, which leaves a 4 cm gap between the two where
    // the wood shows.
    door.box(leather, [1.08, 3.05, 0.06], [side * 0.56, 1.56, 0.14]);
    door.box(brass, [1, 0.28, 0.02], [side * 0.56, 0.22, 0.18]);
    door.cylinder(brass, { r: 0.025, h: 0.6 }, [side * 0.13, 1.2, 0.195]);
  }
}

/** Returns the shape of its glow on the wall, in the room's frame. */
function buildSconce(wall: PokerBuilder, x: number): BufferGeometry {
  const { brass, lampShade } = wall.mats;
  wall.box(brass, [0.14, 0.34, 0.04], [x, SCONCE_Y - 0.14, 0.02]);
  wall.box(brass, [0.04, 0.04, 0.22], [x, SCONCE_Y - 0.14, 0.13]);
  wall.cylinder(lampShade, { r: 0.09, foot: 0.15, h: 0.24 }, [x, SCONCE_Y - 0.12, 0.22]);
  // three.js normally composes the matrix from position and rotation at render time, so it must be
  // brought up to date before it is read. It covers one level only: the wall has to be placed
  // directly in the room.
  wall.group.updateMatrix();
  return new PlaneGeometry(1.7, 2.6).translate(x, SCONCE_Y, 0.02).applyMatrix4(wall.group.matrix);
}
