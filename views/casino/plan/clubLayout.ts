/*
 * Holds the club's measures and works out where its furniture stands, in the same floor
 * coordinates as the hall. Chairs and the DJ take their heading from the stage, and sofas take
 * their seats and low table from their own pose. The stage, runway, back stage, podiums and riser
 * are gathered at the end into the platforms that a walker can step on. The constants are computed
 * as the module loads, so the stage has to be defined before whatever is turned toward it.
 */
import type { Platform } from "../../kit/walk/walkSpace";
import { FACING, type FloorPoint, type FloorPose, offsetPoint, polarPoint, yawToward } from "./floorPoint";

/**
 * The pose is the sofa's middle, and `length` runs across its heading.
 */
export interface ClubSofa extends FloorPose {
  length: number;
  seats: readonly FloorPose[];
  /** Where its low table stands. */
  front: FloorPoint;
}

export interface ClubTable extends FloorPoint {
  chairs: readonly FloorPose[];
}

/** The club adjoins the hall's front side. */
export const CLUB_BOUNDS = { x0: -11, x1: 12, z0: 10.1, z1: 28 } as const;
export const CLUB_CEILING_HEIGHT = 5.2;
export const CLUB_WALL_THICKNESS = 0.24;
export const CLUB_RIG_HEIGHT = CLUB_CEILING_HEIGHT - 0.75;

/** `x` and `z` are the middle of the doorway. */
export const CLUB_DOOR = { x: 0.5, z: CLUB_BOUNDS.z0, width: 1.7, height: 2.45 } as const;
export const CLUB_SIGN = { title: "The Velvet Tail", sub: "GENTLEMEN’S CLUB · COCKTAILS · JAZZ" } as const;

/** The runway, the back stage and the podiums are as high as the stage. */
export const CLUB_STAGE = { x: 0.5, z: 19.2, r: 2.6, h: 0.6 } as const;
/**
 * Its near end reaches into the stage's disc, whose rim is at about z 21.56 at the runway's edges,
 * so no gap opens between them. Its far end meets the back stage at 25.6.
 */
export const CLUB_RUNWAY = { x0: -0.6, x1: 1.6, z0: 21.5, z1: 25.6 } as const;
export const CLUB_BACK_STAGE = { x0: -3.2, x1: 4.2, z0: 25.6, z1: 28 } as const;
export const CLUB_PODIUMS = [
  { x: -6.4, z: 22.6, r: 1.1 },
  { x: 7, z: 23.6, r: 1.1 },
] as const;

/**
 * Two stand on the stage, 1.1 either side of its centre, and one in the middle of each podium.
 */
export const CLUB_POLES: readonly FloorPoint[] = [
  { x: -0.6, z: CLUB_STAGE.z },
  { x: 1.6, z: CLUB_STAGE.z },
  ...CLUB_PODIUMS.map(({ x, z }) => ({ x, z })),
];

export const CLUB_DJ = facingStage({ x: -8.8, z: 26.6 });
export const CLUB_DJ_RISER = { x0: -10.85, x1: -6.9, z0: 24.9, z1: 27.85, h: 0.3 } as const;

/** The counter runs along `x`. */
export const CLUB_BAR = {
  x: 9.3,
  z0: 12.4,
  z1: 21.2,
  bartenders: [15.6, 19.2].map((z): FloorPose => ({ x: 10.35, z, yaw: FACING.left })),
  stools: [13, 14.1, 17, 18.1, 20.4].map((z): FloorPoint => ({ x: 8.75, z })),
} as const;

export const CLUB_HUMIDOR: FloorPoint = { x: -10.5, z: 11.3 };
/** Far enough in that the open door doesn't hide him from whoever enters. */
export const CLUB_BOUNCER: FloorPose = { x: -0.9, z: 11.35, yaw: FACING.right };

export const CLUB_SOFAS: readonly ClubSofa[] = [
  ...[13.6, 17.2, 20.8].map((z) => sofa({ x: -10.35, z, yaw: FACING.right }, 2.2)),
  sofa({ x: 10, z: 27.45, yaw: FACING.back }, 2.6),
];

export const CLUB_TABLES: readonly ClubTable[] = [
  { x: -7.6, z: 12.6 },
  { x: -7.4, z: 15.6 },
  { x: 6.4, z: 12.4 },
  { x: 6.6, z: 15.6 },
].map(tableWithChairs);

/**
 * The chairs stand 0.75 outside the stage's rim. The wide gap from 15° to 165° leaves the +z side
 * free, where the runway joins.
 */
export const CLUB_RINGSIDE_CHAIRS: readonly FloorPose[] = [-165, -135, -105, -75, -45, -15, 15, 165].map(
  (degrees) => facingStage(polarPoint(CLUB_STAGE.x, CLUB_STAGE.z, degrees, CLUB_STAGE.r + 0.75)),
);

export const CLUB_PLATFORMS: readonly Platform[] = [
  { kind: "disc", ...CLUB_STAGE },
  { kind: "rect", ...CLUB_RUNWAY, h: CLUB_STAGE.h },
  { kind: "rect", ...CLUB_BACK_STAGE, h: CLUB_STAGE.h },
  ...CLUB_PODIUMS.map((podium): Platform => ({ kind: "disc", ...podium, h: CLUB_STAGE.h })),
  { kind: "rect", ...CLUB_DJ_RISER },
];

export const CLUB_LIGHT_COLOURS = ["#ff2d95", "#b0367f", "#8b5cf6", "#e6a336", "#e0368f", "#7d4dff"] as const;
export const CLUB_BEAM_LENGTH = 6.5;

/** The doorway itself still belongs to the hall. */
export function insideClub({ x, z }: FloorPoint): boolean {
  // The comparisons are strict, so a point at z 10.1, in the line of the doorway, is not inside.
  return x > CLUB_BOUNDS.x0 && x < CLUB_BOUNDS.x1 && z > CLUB_BOUNDS.z0 && z < CLUB_BOUNDS.z1;
}

function facingStage(point: FloorPoint): FloorPose {
  return { ...point, yaw: yawToward(point, CLUB_STAGE) };
}

function sofa(pose: FloorPose, length: number): ClubSofa {
  // The shares keep both seats within any length: at 2.2 they are 0.66 either side of the middle.
  // For a sofa at z 13.6 that faces right, the seats are at z 14.26 and 12.94, in that order.
  const seats = [-0.3, 0.3].map((share) => ({ ...offsetPoint(pose, 0, share * length), yaw: pose.yaw }));
  return { ...pose, length, seats, front: offsetPoint(pose, 0.95) };
}

function tableWithChairs(table: FloorPoint): ClubTable {
  const pose = facingStage(table);
  // A negative distance ahead puts the chairs on the far side of the table from the stage, so
  // guests look across it. Each chair is then turned to the stage from its own place, and the
  // table's temporary heading is dropped.
  return { ...table, chairs: [-0.48, 0.48].map((aside) => facingStage(offsetPoint(pose, -0.78, aside))) };
}
