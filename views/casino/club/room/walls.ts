/*
 * Encloses the club's room: floor, ceiling, three full walls, a strip above the fourth, and the
 * frames, neon tubes and sign on them. buildWalls works from two rectangles: solid parts are laid
 * out on CLUB_BOUNDS, the centre lines of the walls, and what hangs on a wall is placed from
 * CLUB_INTERIOR, their inner faces. Stage code uses the latter as well, to hang its curtain.
 */
import { PlaneGeometry } from "three";
import type { FloorRect } from "../../../kit/meshes/MeshBuilder";
import { clubMaterial } from "../../materials/clubMaterial";
import { CLUB_BOUNDS, CLUB_CEILING_HEIGHT, CLUB_DOOR, CLUB_WALL_THICKNESS } from "../../plan/clubLayout";
import { FACING, type FloorPose } from "../../plan/floorPoint";
import { HALL_CEILING_HEIGHT } from "../../plan/rooms";
import type { ClubBuilder } from "./clubMaterials";
import { clubFloorTexture } from "./clubTextures";

/** The walls stand on the lines of the bounds; this is the room between their faces. */
export const CLUB_INTERIOR = grown(CLUB_BOUNDS, -CLUB_WALL_THICKNESS / 2);

const FLOOR_TILE = 1.6;
const WAINSCOT_HEIGHT = 1.1;
/** Frames on the velvet, centred on the west booths' sconces and at the same distance on the other walls. */
const PANEL = { width: 2.7, y0: 1.45, y1: 4.75, moulding: 0.045 };
/**
 * Frames stand 3.6 apart, which leaves 0.9 between them. On the back wall the two pairs keep x
 * from −4.25 to 5.25 free, on the same wall as the stage's curtain, 8.6 wide.
 */
const PANELS: readonly FloorPose[] = [
  ...[13.6, 17.2, 20.8].map((z) => ({ x: CLUB_INTERIOR.x0, z, yaw: FACING.right })),
  ...[-9.2, -5.6, 6.6, 10.2].map((x) => ({ x, z: CLUB_INTERIOR.z1, yaw: FACING.back })),
];
const TUBE = { radius: 0.03, y0: 0.2, y1: 3.6, offWall: 0.08 };

/** The rectangle, larger by the margin on every side. */
export function grown({ x0, x1, z0, z1 }: FloorRect, margin: number): FloorRect {
  // A negative margin shrinks it: −0.5 turns 0 to 10 into 0.5 to 9.5. This must stay a hoisted
  // function declaration, because CLUB_INTERIOR calls it further up while the module loads.
  return { x0: x0 - margin, x1: x1 + margin, z0: z0 - margin, z1: z1 + margin };
}

export function buildWalls(room: ClubBuilder): void {
  buildFloorAndCeiling(room);

  const { x0, x1, z0, z1 } = CLUB_BOUNDS;
  const half = CLUB_WALL_THICKNESS / 2;
  const { z0: north } = CLUB_INTERIOR;
  // The side walls start at the north wall's inner face, where the strip below ends, so the two
  // don't overlap.
  for (const wall of [
    { x0: x0 - half, x1: x0 + half, z0: north, z1 },
    { x0: x1 - half, x1: x1 + half, z0: north, z1 },
    { x0, x1, z0: z1 - half, z1: z1 + half },
  ]) {
    room.block(room.mats.darkWood, wall, 0, WAINSCOT_HEIGHT);
    room.block(room.mats.wallVelvet, wall, WAINSCOT_HEIGHT, CLUB_CEILING_HEIGHT);
    // The rail stands out 0.02 on every side and covers the seam between wood and velvet.
    room.block(room.mats.brass, grown(wall, 0.02), WAINSCOT_HEIGHT - 0.005, WAINSCOT_HEIGHT + 0.045);
  }
  // Below this strip the north wall is the hall's.
  room.block(
    room.mats.wallVelvet,
    { x0, x1, z0: z0 - half, z1: north },
    HALL_CEILING_HEIGHT,
    CLUB_CEILING_HEIGHT,
  );

  for (const panel of PANELS) buildPanel(room.at(panel, panel.yaw));
  buildNeonTubes(room);
  room.at({ x: CLUB_DOOR.x, z: north + 0.02 }).panel(room.mats.clubSign, 2.4, 0.75, [0, 3.15, 0]);
}

function buildFloorAndCeiling(room: ClubBuilder): void {
  const { x0, x1, z0, z1 } = CLUB_BOUNDS;
  const [width, depth, x, z] = [x1 - x0, z1 - z0, (x0 + x1) / 2, (z0 + z1) / 2];
  const map = clubFloorTexture();
  // One repeat covers 1.6 m, so a floor 16 m wide would show ten.
  map.repeat.set(width / FLOOR_TILE, depth / FLOOR_TILE);
  // A new geometry for each call, since rotateX changes it in place. A plane faces +z: −π/2 turns
  // it up for the floor, π/2 down for the ceiling.
  const plane = (tilt: number) => new PlaneGeometry(width, depth).rotateX(tilt);
  room.mesh(clubMaterial("#ffffff", { map, rough: 0.9 }), plane(-Math.PI / 2), [x, 0, z]);
  room.mesh(clubMaterial("#0d070c", { e: "#1c0a18", ei: 0.8 }), plane(Math.PI / 2), [
    x,
    CLUB_CEILING_HEIGHT,
    z,
  ]);
}

function buildPanel(panel: ClubBuilder): void {
  const { brass } = panel.mats;
  const { width, y0, y1, moulding } = PANEL;
  for (const side of [-1, 1])
    panel.box(brass, [moulding, y1 - y0, moulding], [(side * width) / 2, (y0 + y1) / 2, 0]);
  for (const y of [y0, y1]) panel.box(brass, [width, moulding, moulding], [0, y, 0]);
}

function buildNeonTubes(room: ClubBuilder): void {
  const { pulse } = room.mats;
  // Tube centres keep 0.08 from the wall faces; with a radius of 0.03, a gap of 0.05 remains
  // behind the glass.
  const { x0, x1, z0 } = grown(CLUB_INTERIOR, -TUBE.offWall);
  for (const { material, sideZ, northXs } of [
    { material: pulse.violetTubes, sideZ: 23.4, northXs: [-3, 4] },
    { material: pulse.pinkTubes, sideZ: 25.6, northXs: [-6, 7] },
  ]) {
    const places = [...[x0, x1].map((x) => ({ x, z: sideZ })), ...northXs.map((x) => ({ x, z: z0 }))];
    for (const place of places)
      room.at(place).cylinder(material, { r: TUBE.radius, h: TUBE.y1 - TUBE.y0, sides: 8 }, [0, TUBE.y0, 0]);
  }
}
