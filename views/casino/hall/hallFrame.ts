/*
 * Builds the fixed shell of the hall around the origin: plinth, layered floors, two high walls
 * with their trim, low kerbs and pools of light. Most parts go through one builder, and thin
 * layers are kept apart by small steps in height so that they don't flicker against each other.
 * The entrance is built by a separate call, since its doors need a builder of their own. The
 * tables of positions at the top drive the loops below, and their numbers are hall coordinates.
 */
import { Color, type Material, Matrix4, PlaneGeometry, type Texture } from "three";
import type { Room } from "../../kit/beats/roomBeat";
import { segmentLength } from "../../kit/meshes/MeshBuilder";
import type { Segment } from "../../kit/walk/walkSpace";
import { clubMaterial } from "../materials/clubMaterial";
import { CLUB_DOOR } from "../plan/clubLayout";
import { FACING } from "../plan/floorPoint";
import { HALL_BOUNDS, KERB_HEIGHT, ROOM_BY_ID, ROOM_WALL_HEIGHT, ROOMS } from "../plan/rooms";
import { carpetTexture, marbleTexture, wallpaperTexture } from "../textures/surfaceTextures";
import { goldLight, sconce, sign, warmLamp } from "./furnishings";
import { type HallBuilder, lightMaterial } from "./hallMaterials";

/**
 * The floors are centred on the origin and the west and north walls mirror the east and south
 * ones, so the bounds must be symmetric about 0.
 */
export const HALL_WIDTH = HALL_BOUNDS.x1 - HALL_BOUNDS.x0;
export const HALL_DEPTH = HALL_BOUNDS.z1 - HALL_BOUNDS.z0;
/** From the hall's centre to the middle of its outer walls. */
export const WALL_X = HALL_BOUNDS.x1 + 0.1;
/**
 * With walls 0.22 thick, the inner face lies 0.01 inside the bounds: 0.1 out to the middle, 0.11
 * back.
 */
export const WALL_Z = HALL_BOUNDS.z1 + 0.1;
export const WALL_COLOR = "#2a170f";

/** The opening in the west wall, centred on z 0. */
export const ENTRANCE = { faceX: -13.97, width: 1.5, height: 2.2 } as const;

const WALL_THICKNESS = 0.22;
const NIGHT_STONE = "#120b10";

type Carpet = readonly [base: string, line: string, accent: string];

const HALL_CARPET: Carpet = ["#2a0f1c", "#c9a04a", "#e0607e"];
/**
 * A room without an entry here gets marble.
 */
const ROOM_CARPETS: Partial<Record<Room, Carpet>> = {
  research: ["#211a3e", "#c9a04a", "#a78bfa"],
  desk: ["#3a1022", "#d4a650", "#f472b6"],
  vault: ["#12301f", "#d4a650", "#4ade80"],
  forge: ["#0f2a1e", "#d9a646", "#fbbf24"],
  optimizer: ["#2a1630", "#c9a04a", "#7dd3fc"],
  backtest: ["#102c30", "#c9a04a", "#5eead4"],
};

/** Where two cross, the later one lies on top. */
const RUNNERS: readonly Segment[] = [
  [-14, 0, -7, 0],
  [-7, -3.2, -7, 2.75],
  [6.7, -3.2, 6.7, 2.75],
  [-7.6, -3.75, 7.3, -3.75],
  [-7.6, 3.3, 7.3, 3.3],
];

/**
 * Places along the back wall are x values, those along the west wall z values.
 */
const BACK_WALL = { pilasters: [-13.4, -5.4, -3.4, 2.6, 4.6, 6.6, 8.6, 10.6], sconces: [-4.4, 5.2, 13.2] };
/**
 * The pilasters are 2 apart but skip 0.6, which would fall in the entrance, open from -0.75 to
 * 0.75.
 */
const WEST_WALL = {
  pilasters: [-9.4, -7.4, -5.4, -3.4, -1.4, 2.6, 4.6, 6.6, 8.6],
  sconces: [-3.2, 3.2, 5.6, 7.6],
  strips: [
    { z: 7.1, color: ROOM_BY_ID.backtest.accent },
    { z: -7.1, color: ROOM_BY_ID.research.accent },
  ],
};

const AISLE_POOL = "#a07a52";
/**
 * Eleven pools set by hand, then five along each of the two long runners at z -3.75 and 3.3.
 */
const LIGHT_POOLS = [
  { x: -9.5, z: -7.2, size: 6, color: "#8a6ac0" },
  { x: 0.5, z: -7.2, size: 4.6, color: "#c0607e" },
  { x: 9.4, z: -8, size: 3.6, color: "#6aa86a" },
  { x: -4.5, z: -0.4, size: 3.2, color: "#c08a46" },
  { x: -1.2, z: -0.4, size: 3.2, color: "#c08a46" },
  { x: 2.4, z: -0.5, size: 3.6, color: "#6a9cc0" },
  { x: -11.6, z: 6.8, size: 4.6, color: "#4aa898" },
  { x: -6.7, z: 7, size: 3.2, color: "#4aa898" },
  { x: 10.6, z: -1.2, size: 4, color: "#c09a46" },
  { x: 10.4, z: 6.4, size: 5, color: "#c09a46" },
  { x: -11.6, z: 0, size: 3, color: AISLE_POOL },
  ...[-3.75, 3.3].flatMap((z) =>
    [-6.4, -3.2, 0, 3.2, 6.4].map((x) => ({ x, z, size: 2.2, color: AISLE_POOL })),
  ),
];

/** The room without its furniture: high walls at the back and on the west, kerbs toward the camera. */
export function buildHallFrame(b: HallBuilder, glowTexture: Texture): void {
  buildPlinth(b);
  layFloors(b);
  buildHighWalls(b);
  decorateWalls(b);
  buildKerbs(b);
  castLightPools(b, glowTexture);
}

/** The south wall's two pieces, either side of the club's door, reaching `overhang` beyond the corners. */
export function southWalls(overhang = 0): Segment[] {
  // The overhang moves only the outer ends; the gap stays as wide as the door.
  return [
    [-WALL_X - overhang, WALL_Z, CLUB_DOOR.x - CLUB_DOOR.width / 2, WALL_Z],
    [CLUB_DOOR.x + CLUB_DOOR.width / 2, WALL_Z, WALL_X + overhang, WALL_Z],
  ];
}

/** The doors go to `doors`, which is hidden on foot, where sliding ones stand in the same opening. */
export function buildEntrance(b: HallBuilder, doors: HallBuilder): void {
  const { faceX, width, height } = ENTRANCE;
  const door = doors.at({ x: faceX, z: 0 }, FACING.right);
  door.boxAt(b.mats.lacquer, [width, height, 0.2], [0, 0, -0.1]);
  // Here x runs along the wall. Each leaf spans 0.03 to 0.69 from the middle and each post 0.74 to
  // 0.85, which is why the beam above is 1.7 wide.
  for (const side of [-1, 1]) {
    door.boxAt(b.mats.wood, [0.66, height - 0.1, 0.06], [side * 0.36, 0.05, 0.03]);
    door.box(b.mats.brass, [0.04, 0.4, 0.05], [side * 0.1, 1.1, 0.085]);
    door.boxAt(b.mats.brass, [0.11, height, 0.14], [side * 0.795, 0, 0.04]);
  }
  door.boxAt(b.mats.brass, [1.7, 0.15, 0.14], [0, height, 0.04]);
  door.box(b.mats.get("#14532d", { e: "#4ADE80", ei: 2.2 }), [0.5, 0.08, 0.06], [0, height + 0.06, 0.13]);

  const name = { text: "TAVREK CASINO", color: "#FDE68A", width: 3, height: 0.4 };
  // The board reaches back 0.12, from x -13.87 to -13.99, and so ends behind the door's face at
  // -13.97.
  sign(b.at({ x: -13.87, z: 0 }, FACING.right, 2.58), name, 0.12);
}

function buildPlinth(b: HallBuilder): void {
  // The glowing slab sticks out 0.08 beyond the stone above it and 0.16 beyond the one below, so
  // that its edge shows as a line of light.
  const slabs = [
    { material: b.mats.get(NIGHT_STONE), margin: 0.12, thickness: 0.5, top: -0.035 },
    { material: goldLight(b, 1.15), margin: 0.2, thickness: 0.07, top: -0.56 },
    { material: b.mats.get(NIGHT_STONE), margin: 0.04, thickness: 0.5, top: -0.63 },
  ];
  for (const { material, margin, thickness, top } of slabs) {
    const size = [HALL_WIDTH + 2 * margin, thickness, HALL_DEPTH + 2 * margin] as const;
    b.boxAt(material, size, [0, top - thickness, 0]).castShadow = false;
  }
}

function layFloors(b: HallBuilder): void {
  // The tops of the layers climb in small steps: hall carpet 0.03, room carpets 0.04, marble
  // 0.042, runners 0.043 to 0.047. The light pools lie above them all at 0.05, so a thicker floor
  // would hide them.
  const carpet = flooring(carpetTexture(...HALL_CARPET), HALL_WIDTH / 2.4, HALL_DEPTH / 2.4);
  b.box(carpet, [HALL_WIDTH, 0.06, HALL_DEPTH], [0, 0, 0]).castShadow = false;

  for (const { id, x0, x1, z0, z1, cx, cz } of ROOMS) {
    // Leaves 0.05 of the hall's carpet showing along each side of a room.
    const [width, depth] = [x1 - x0 - 0.1, z1 - z0 - 0.1];
    const colors = ROOM_CARPETS[id];
    const [texture, tile, y] = colors ? [carpetTexture(...colors), 2.2, 0.01] : [marbleTexture(), 1.4, 0.012];
    b.box(flooring(texture, width / tile, depth / tile), [width, 0.06, depth], [cx, y, cz]).castShadow =
      false;
  }

  const band = wallpaperTexture();
  for (const [layer, runner] of RUNNERS.entries()) {
    const length = segmentLength(runner);
    // Each runner needs its own clone, because the repeat is stored on the texture: the first is 7
    // long and repeats 3.5 times, the second 5.95 long and repeats 2.975 times.
    const material = flooring(band.clone(), length / 2, 1);
    b.along(runner).box(material, [length, 0.02, 1.15], [0, 0.033 + 0.001 * layer, 0]).castShadow = false;
  }
}

function flooring(map: Texture, repeatX: number, repeatZ: number): Material {
  // Changes the texture it is given, so a map passed in twice would take the later repeat on both
  // floors.
  map.repeat.set(repeatX, repeatZ);
  return clubMaterial("#FFFFFF", { map, rough: 0.95 });
}

function buildHighWalls(b: HallBuilder): void {
  const plaster = b.mats.get(WALL_COLOR);
  const doorZ = ENTRANCE.width / 2;
  const [west, north] = [-WALL_X, -WALL_Z];
  // The back wall starts half a thickness further west, which fills the corner where it meets the
  // west wall.
  const pieces: Segment[] = [
    [west - WALL_THICKNESS / 2, north, WALL_X, north],
    [west, north, west, -doorZ],
    [west, doorZ, west, WALL_Z],
  ];
  for (const piece of pieces) {
    b.wall(plaster, piece, { height: ROOM_WALL_HEIGHT, thickness: WALL_THICKNESS });
    // Each of these runs toward +x or +z, which puts the hall on opposite sides.
    const inward = piece[1] === piece[3] ? 1 : -1;
    const [face, length] = [b.along(piece), segmentLength(piece)];
    // Half the wall plus half the panel's depth of 0.04, so the panel's back touches the plaster.
    const z = inward * (WALL_THICKNESS / 2 + 0.02);
    face.boxAt(b.mats.wood, [length, 0.9, 0.04], [0, 0, z]);
    face.box(b.mats.brass, [length, 0.04, 0.07], [0, 0.92, z]);
    face.box(b.mats.brass, [length, 0.05, 0.07], [0, 2.76, z]);
  }
  const lintel = {
    base: ENTRANCE.height,
    height: ROOM_WALL_HEIGHT - ENTRANCE.height,
    thickness: WALL_THICKNESS,
  };
  // Closes the wall over the door. It stays out of the loop above, or panel and rails would run
  // across the opening.
  b.wall(plaster, [west, -doorZ, west, doorZ], lintel);
}

function decorateWalls(b: HallBuilder): void {
  const onBackWall = (x: number) => b.at({ x, z: HALL_BOUNDS.z0 }, FACING.front);
  const onWestWall = (z: number) => b.at({ x: HALL_BOUNDS.x0, z }, FACING.right);

  for (const place of [...BACK_WALL.pilasters.map(onBackWall), ...WEST_WALL.pilasters.map(onWestWall)]) {
    // Rises from just above the lower rail, whose top is at 0.94, to 0.05 below the top of the
    // wall.
    place.boxAt(b.mats.brass, [0.08, ROOM_WALL_HEIGHT - 1, 0.04], [0, 0.95, 0.02]);
  }
  for (const place of [...BACK_WALL.sconces.map(onBackWall), ...WEST_WALL.sconces.map(onWestWall)]) {
    sconce(place, warmLamp(b), 1.9);
  }

  // An exact match: only rooms whose edge lies on the hall's own back bound get a strip there, 0.2
  // short of the room at either end.
  const backRooms = ROOMS.filter(({ z0 }) => z0 === HALL_BOUNDS.z0);
  const strips = [
    ...backRooms.map(({ cx, x0, x1, accent }) => ({
      place: onBackWall(cx),
      length: x1 - x0 - 0.4,
      color: accent,
    })),
    ...WEST_WALL.strips.map(({ z, color }) => ({ place: onWestWall(z), length: 5.4, color })),
  ];
  for (const { place, length, color } of strips) {
    place.box(b.mats.neon(color, 1.8), [length, 0.05, 0.06], [0, 2.64, 0.04]);
  }
}

function buildKerbs(b: HallBuilder): void {
  const east: Segment = [WALL_X, -WALL_Z, WALL_X, WALL_Z + 0.09];
  for (const kerb of [...southWalls(), east]) {
    // Reaches down to the plinth's top at -0.035, while its own top stays at the kerb height,
    // where the brass begins.
    b.wall(b.mats.get(WALL_COLOR), kerb, { height: KERB_HEIGHT + 0.035, base: -0.035 });
    // A hair narrower than the walls that stand here on foot, so that it doesn't show through them.
    b.wall(b.mats.brass, kerb, { height: 0.03, thickness: 0.23, base: KERB_HEIGHT });
  }
}

function castLightPools(b: HallBuilder, map: Texture): void {
  // The plane is 1 by 1 and already lies flat, so the scale is the pool's size in x and z. Setting
  // the position afterwards leaves that scale alone.
  const places = LIGHT_POOLS.map(({ x, z, size }) =>
    new Matrix4().makeScale(size, 1, size).setPosition(x, 0.05, z),
  );
  const pools = b.instances(
    lightMaterial({ map, opacity: 0.6 }),
    new PlaneGeometry(1, 1).rotateX(-Math.PI / 2),
    places,
  );
  // Colors are matched by index, so the instances must keep the order of the table.
  for (const [pool, { color }] of LIGHT_POOLS.entries()) pools.setColorAt(pool, new Color(color));
}
