/*
 * Builds the space that a walker moves through, from the hall's and the club's layout: line
 * segments for walls and counters, circles for furniture, and the club's raised platforms. The
 * walls are exported on their own as well, because a counter stops a walker but not a
 * conversation. The walker starts near the left wall with a yaw of -π/2, which for a walker looks
 * along +x, and the exit is a stretch of that wall. The arrays are filled while the module loads,
 * and the helpers at the end can serve them because function declarations are hoisted.
 */
import type { Circle, Segment, WalkSpace } from "../../kit/walk/walkSpace";
import {
  CLUB_BAR,
  CLUB_BOUNCER,
  CLUB_BOUNDS,
  CLUB_DJ,
  CLUB_DOOR,
  CLUB_HUMIDOR,
  CLUB_PLATFORMS,
  CLUB_POLES,
  CLUB_RINGSIDE_CHAIRS,
  CLUB_SOFAS,
  CLUB_TABLES,
} from "./clubLayout";
import { type FloorPoint, offsetPoint } from "./floorPoint";
import {
  BAR_STOOLS,
  BLACKJACK_TABLES,
  HALL_ANCHORS,
  HALL_PALMS,
  LOUNGE_SOFAS,
  SLOT_MACHINES,
  SPORTSBOOK_ARMCHAIRS,
} from "./furniture";
import { CAGE_COUNTER_Z, HIGH_LIMIT_DOOR, HIGH_LIMIT_FRONT_Z, ROOM_BY_ID } from "./rooms";

const WALL_THICKNESS = 0.2;
/** The middle of the hall's outer walls. */
const [WALL_X, WALL_Z] = [14.1, 10.1];

const { desk, vault } = ROOM_BY_ID;
const club = CLUB_BOUNDS;

/** What nobody can talk through, unlike a counter. */
export const SOLID_WALLS: readonly Segment[] = [
  [-WALL_X, -WALL_Z, WALL_X, -WALL_Z],
  [-WALL_X, -WALL_Z, -WALL_X, WALL_Z],
  [WALL_X, -WALL_Z, WALL_X, WALL_Z],
  ...wallWithDoor(-WALL_X, WALL_X, WALL_Z, CLUB_DOOR),

  ...wallWithDoor(desk.x0, desk.x1, HIGH_LIMIT_FRONT_Z, HIGH_LIMIT_DOOR),
  [desk.x0, desk.z0, desk.x0, HIGH_LIMIT_FRONT_Z],
  [desk.x1, desk.z0, desk.x1, HIGH_LIMIT_FRONT_Z],
  [vault.x0, vault.z0, vault.x0, CAGE_COUNTER_Z],

  [club.x0, club.z0, club.x0, club.z1],
  [club.x1, club.z0, club.x1, club.z1],
  [club.x0, club.z1, club.x1, club.z1],
  [CLUB_BAR.x, CLUB_BAR.z0, club.x1, CLUB_BAR.z0],
  [CLUB_BAR.x, club.z0, CLUB_BAR.x, CLUB_BAR.z0],
  [CLUB_BAR.x, CLUB_BAR.z1, club.x1, CLUB_BAR.z1],
];

/**
 * These join the walls only in the walk space. Moving one into `SOLID_WALLS` would also cut off
 * talk across it.
 */
const counters: readonly Segment[] = [
  [desk.x1, CAGE_COUNTER_Z, vault.x1, CAGE_COUNTER_Z],
  [CLUB_BAR.x, CLUB_BAR.z0, CLUB_BAR.x, CLUB_BAR.z1],
];

const at = HALL_ANCHORS;

/**
 * A long piece is covered by a row of circles. Three of radius 0.32 at -0.35, 0 and 0.35 cover a
 * window counter from -0.67 to 0.67 along z.
 */
const hallProps: readonly Circle[] = [
  ...[at.windowA, at.windowB].flatMap((window) => [-0.35, 0, 0.35].map((dz) => circle(window, 0.32, 0, dz))),
  circle(at.printer, 0.35),
  circle(at.kiosk, 0.55),
  ...circles(SPORTSBOOK_ARMCHAIRS, 0.38),

  ...BLACKJACK_TABLES.flatMap((table) => [
    circle(table, 0.55, 0, 0.45),
    circle(table, 0.38, -0.55, 0.2),
    circle(table, 0.38, 0.55, 0.2),
  ]),
  ...circles([at.shoe, at.inbox, at.shelf], 0.4),

  circle(at.wheel, 0.85),
  ...[-0.75, 0, 0.75].map((dx) => circle(at.layout, 0.55, dx)),
  circle(at.marquee, 0.3),

  ...circles(SLOT_MACHINES, 0.42),
  circle(at.practice, 0.95),
  circle(at.slot, 0.45),
  circle(at.discard, 0.3),

  ...[-1.15, 0, 1.15].map((dx) => circle(at.table, 0.68, dx)),
  circle(at.rail, 0.35),
  circle(at.betChute, 0.42, 0, 0.5),
  ...[-0.4, 0.4].map((dx) => circle(at.payout, 0.3, dx, 0.35)),

  circle(at.bar, 1.35),
  ...circles(BAR_STOOLS, 0.2),
  circle(at.podium, 0.5),
  circle(at.lectern, 0.4),
  ...LOUNGE_SOFAS.flatMap((sofa) => [circle(sofa, 0.75), circle(offsetPoint(sofa, 0.85), 0.42)]),
  ...circles(HALL_PALMS, 0.32),
];

/**
 * A sofa's circles scale with its length: at 2.2 long they sit 0.77 to either side of its middle
 * and, with a radius of 0.42, end at 1.19.
 */
const clubProps: readonly Circle[] = [
  ...circles(CLUB_TABLES, 0.4),
  ...circles([...CLUB_TABLES.flatMap(({ chairs }) => chairs), ...CLUB_RINGSIDE_CHAIRS], 0.32),
  ...circles(CLUB_POLES, 0.1),
  ...[-0.6, 0, 0.6].map((aside) => circle(offsetPoint(CLUB_DJ, 0.55, aside), 0.35)),
  ...CLUB_SOFAS.flatMap((sofa) => [
    ...[-0.35, 0, 0.35].map((share) => circle(offsetPoint(sofa, 0, share * sofa.length), 0.42)),
    circle(sofa.front, 0.35),
  ]),
  circle(CLUB_HUMIDOR, 0.42),
  circle(CLUB_BOUNCER, 0.3),
];

/** The walk begins just inside the exit doors, looking into the hall. */
export const CASINO_WALK_SPACE: WalkSpace = {
  wallT: WALL_THICKNESS,
  walls: [...SOLID_WALLS, ...counters],
  props: [...hallProps, ...clubProps],
  platforms: CLUB_PLATFORMS,
  start: { x: -12.6, z: 0, yaw: -Math.PI / 2 },
  exits: [[-WALL_X, -0.75, -WALL_X, 0.75]],
  eye: 1.55,
  speed: 2.6,
};

/**
 * Only for walls of constant z. The club door at x 0.5, 1.7 wide, leaves an opening from -0.35 to
 * 1.35. The doorway must lie between `x0` and `x1`, or a piece would run backwards.
 */
function wallWithDoor(x0: number, x1: number, z: number, door: { x: number; width: number }): Segment[] {
  return [
    [x0, z, door.x - door.width / 2, z],
    [door.x + door.width / 2, z, x1, z],
  ];
}

/**
 * `dx` and `dz` run along the floor's axes and ignore any heading, so turned furniture goes
 * through `offsetPoint` first.
 */
function circle({ x, z }: FloorPoint, radius: number, dx = 0, dz = 0): Circle {
  return [x + dx, z + dz, radius];
}

function circles(points: readonly FloorPoint[], radius: number): Circle[] {
  return points.map((point) => circle(point, radius));
}
