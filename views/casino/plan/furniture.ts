/*
 * Lists where the hall's furniture stands, as points and headings on a floor whose +z side is the
 * front. Some places are typed in, and others are computed from a centre, an angle or a machine's
 * front. The walk space, the waypoints and the play spots all read these values, so moving a piece
 * here moves its obstacle and the places computed from it, but not the waypoints typed in by hand.
 * Tables and machines are known by their index, so reordering them renumbers them everywhere.
 */
import { FACING, type FloorPoint, type FloorPose, polarPoint } from "./floorPoint";

/** Where the furniture stands, and where effects start and end. */
export const HALL_ANCHORS = {
  videoWall: { x: -9.5, z: -10 },
  kiosk: { x: -5.75, z: -8.9 },
  windowA: { x: -13, z: -8.6 },
  windowB: { x: -13, z: -6.8 },
  printer: { x: -13.1, z: -5.15 },

  shoe: { x: -2.85, z: -2.6 },
  inbox: { x: -0.1, z: -2.6 },
  shelf: { x: -5.7, z: -2.6 },

  practice: { x: -6.7, z: 7 },
  slot: { x: -6.7, z: 9.1 },
  discard: { x: -5.6, z: 5 },

  betChute: { x: 3.6, z: -10 },
  payout: { x: -2.5, z: -10 },
  table: { x: 0.5, z: -7.2 },
  tableA: { x: -0.4, z: -7.2 },
  tableB: { x: 1.4, z: -7.2 },
  rail: { x: 3.85, z: -5.6 },
  betsBoard: { x: 0.5, z: -10 },

  vaultDoor: { x: 12.4, z: -10 },
  pile: { x: 9.4, z: -8.7 },
  beacon: { x: 13.6, z: -6.95 },
  security: { x: 13.3, z: -7.6 },

  wheel: { x: 1.6, z: -0.5 },
  layout: { x: 3.4, z: -0.5 },
  marquee: { x: 5.3, z: -2.55 },

  bar: { x: 10.6, z: -1.2 },
  podium: { x: 11.7, z: 5.1 },
  lectern: { x: 12.9, z: 5.1 },
} as const satisfies Record<string, FloorPoint>;

/** Half-round, with the players on the +z side. */
export const BLACKJACK_TABLES: readonly (FloorPoint & { r: number })[] = [
  { x: -4.5, z: -0.9, r: 0.95 },
  { x: -1.2, z: -0.9, r: 0.95 },
];

/** Degrees. */
export const BLACKJACK_SEAT_ANGLES = [25, 65, 115, 155] as const;
/**
 * Puts a seat 0.4 beyond the table's rim of 0.95.
 */
const BLACKJACK_SEAT_RADIUS = 1.35;

/**
 * The seat angles lie between 0° and 180°, hence on the +z side. For the table at (-4.5, -0.9),
 * 25° gives about (-3.28, -0.33), and 155° mirrors it at x -5.72.
 */
export function blackjackSeatPoint(table: FloorPoint, degrees: number): FloorPoint {
  return polarPoint(table.x, table.z, degrees, BLACKJACK_SEAT_RADIUS);
}

export const ROULETTE_SEATS: readonly FloorPoint[] = [2.75, 3.6, 4.45].map((x) => ({ x, z: 0.5 }));

/** Its front faces (`fx`, `fz`). */
export interface SlotMachine extends FloorPoint {
  /**
   * With `fz` a vector of length 1. `slotStandPoint` scales it by the distance, so another length
   * would move the player nearer or farther.
   */
  fx: number;
  fz: number;
}

/**
 * Shared by both island rows, so that each machine has one directly behind it.
 */
const ISLAND_ROW_Z = [5.6, 6.5, 7.4, 8.3];
const SLOT_STAND_DISTANCE = 0.78;

/** A machine's number is its index: five along the left wall, then an island of two rows back to back. */
export const SLOT_MACHINES: readonly SlotMachine[] = [
  ...[5.2, 6.15, 7.1, 8.05, 9].map((z) => ({ x: -13.5, z, fx: 1, fz: 0 })),
  ...ISLAND_ROW_Z.map((z) => ({ x: -10.9, z, fx: -1, fz: 0 })),
  ...ISLAND_ROW_Z.map((z) => ({ x: -10.2, z, fx: 1, fz: 0 })),
];

export function slotStandPoint({ x, z, fx, fz }: SlotMachine): FloorPoint {
  // Machine 0 at x -13.5 faces +x, so its player stands at -12.72.
  return { x: x + fx * SLOT_STAND_DISTANCE, z: z + fz * SLOT_STAND_DISTANCE };
}

export const ROUND_BAR_RADIUS = 1.3;

/**
 * Starting at 22.5° leaves the directions along the axes free. The two places where the user
 * orders here, left of the bar and in front of it, fall between stools.
 */
export const BAR_STOOLS: readonly FloorPoint[] = Array.from({ length: 8 }, (_, stool) =>
  polarPoint(HALL_ANCHORS.bar.x, HALL_ANCHORS.bar.z, 22.5 + stool * 45, 1.85),
);

export const SPORTSBOOK_ARMCHAIRS: readonly FloorPoint[] = [-7.95, -6.35].flatMap((z) =>
  [-10.8, -9.8, -8.8, -7.8, -6.8].map((x) => ({ x, z })),
);

/** Each has a coffee table 0.85 in front of it. */
export const LOUNGE_SOFAS: readonly FloorPose[] = [
  { x: 8.4, z: 9, yaw: FACING.back },
  { x: 12, z: 9, yaw: FACING.back },
  { x: 13.3, z: 6.9, yaw: FACING.left },
];

export const HALL_PALMS: readonly FloorPoint[] = [
  { x: -13.25, z: -1.75 },
  { x: -13.25, z: 1.75 },
  { x: 13.3, z: 9.3 },
  { x: 6.5, z: 9.3 },
  { x: -4.4, z: -9.5 },
  { x: 13.35, z: -3.9 },
];
