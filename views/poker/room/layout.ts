import type { Circle, WalkSpace } from "../../kit/walk/walkSpace";

// In metres. The table stands at the origin; +z is the open front, −z the back wall.

export interface FloorPoint {
  x: number;
  z: number;
}

export const TABLE_HEIGHT = 0.95;
/** Half-axes of the felt, of the padded rail round it, and of the ellipse on which the members sit. */
export const FELT_RX = 2.72;
export const FELT_RZ = 1.4;
export const RAIL_RX = 3.12;
export const RAIL_RZ = 1.79;
const SEAT_RX = 3.95;
const SEAT_RZ = 2.62;
export const RAIL_TUBE = 0.17;
/** In degrees; all on the far half, so that everyone faces the camera. */
export const SEAT_ANGLES = [195, 220, 245, 295, 320, 345] as const;
/** How much further out than its member a chair stands. */
export const CHAIR_OUT = 0.32;

export const DEALER_SPOT = { x: 0, z: -2.45 } as const;
export const CARD_SHOE = { x: 0.8, z: -1.05 } as const;
/** Where the hand's card lands. */
export const CARD_SPOT = { x: 0, y: TABLE_HEIGHT + 0.02, z: 0.35 } as const;

export const DOOR_X = -6.35;
export const BACK_WALL_Z = -6.5;
export const FRONT_WALL_Z = 8.7;
export const SIDE_WALL_X = 8.8;
export const CEILING_Y = 6.18;

export const BAR_Z = -3.6;
export const STOOL_SPOTS = [-4.6, -3.5, -2.4].map((z) => ({ x: 7.1, z }));
export const SIDE_TABLE_SPOT = { x: -8.2, z: 3.5 } as const;
export const PLANT_SPOT = { x: 8, z: 6.6 } as const;

/** Where an ellipse about the table's centre passes a seat. */
export function pointAtSeat(seat: number, halfX: number, halfZ: number): FloorPoint {
  const angle = ((SEAT_ANGLES[seat] ?? 0) * Math.PI) / 180;
  return { x: Math.cos(angle) * halfX, z: Math.sin(angle) * halfZ };
}

export function seatPosition(seat: number, furtherOut = 0): FloorPoint {
  return pointAtSeat(seat, SEAT_RX + furtherOut, SEAT_RZ + furtherOut);
}

/** `share` of the way from the centre to the felt's edge. */
function feltPoint(seat: number, share: number): FloorPoint {
  return pointAtSeat(seat, FELT_RX * share, FELT_RZ * share);
}

export const stackPoint = (seat: number) => feltPoint(seat, 0.8);
export const betPoint = (seat: number) => feltPoint(seat, 0.52);

/** A chair faces the table's centre. */
export function chairYaw(seat: number): number {
  const { x, z } = seatPosition(seat, CHAIR_OUT);
  return Math.atan2(-x, -z);
}

const around = ({ x, z }: FloorPoint, radius: number): Circle => [x, z, radius];
const mirrored = (x: number, radius: number): Circle[] => [
  [-x, 0, radius],
  [x, 0, radius],
];

const tableCircles: Circle[] = [
  [0, 0, 1.97],
  ...mirrored(1.3, 1.87),
  ...mirrored(2.35, 1.5),
  ...mirrored(2.95, 1),
];

export const POKER_WALK_SPACE: WalkSpace = {
  wallT: 0.2,
  walls: [
    [-8.8, -6.35, 8.8, -6.35],
    [-8.7, -6.35, -8.7, 8.6],
    [8.7, -6.35, 8.7, 8.6],
    [-8.8, 8.6, 8.8, 8.6],
  ],
  props: [
    ...tableCircles,
    ...SEAT_ANGLES.map((_, seat) => around(seatPosition(seat), 0.55)),
    ...SEAT_ANGLES.map((_, seat) => around(seatPosition(seat, CHAIR_OUT + 0.2), 0.5)),
    around(DEALER_SPOT, 0.55),
    // The bar's counter, and further down the sofa.
    ...[-5.2, -4.2, -3.2, -2.2].map((z) => around({ x: 8, z }, 0.6)),
    ...STOOL_SPOTS.map((spot) => around(spot, 0.25)),
    ...[4.6, 5.6, 6.6].map((z) => around({ x: -8.1, z }, 0.55)),
    around(SIDE_TABLE_SPOT, 0.32),
    around(PLANT_SPOT, 0.45),
  ],
  start: { x: 0, z: 7.4, yaw: 0, pitch: -0.12 },
  exits: [[DOOR_X - 1.6, -6.35, DOOR_X + 1.6, -6.35]],
  eye: 1.65,
  speed: 2.4,
};
