/*
 * Describes the penthouse floor for walking, seen from above in x and z. Walls, furniture and desk
 * tops become line segments, round things and desk chairs become circles with a radius as third
 * number, and the elevator doorway becomes the exit. Desks come from the caller, so a changed set
 * of desks needs a new walk space.
 */
import type { Circle, Segment, WalkSpace } from "../../kit/walk/walkSpace";
import { CHAIR_OFFSET, DESK_DEPTH, DESK_WIDTH, ELEVATOR_DOOR, ROOM_BOX, WALK_START } from "../layout";
import type { DeskPlace } from "../rules/deskPlaces";
import { FLOOR_LAMP, PLANTS, STOOLS } from "./furnishings";

const { x0, x1, z0, z1 } = ROOM_BOX;

/**
 * The wall at `z1` leaves a gap between the door's two x values; the exit segment fills exactly
 * this gap.
 */
const ROOM_WALLS: Segment[] = [
  [x0, z0, x1, z0],
  [x1, z0, x1, z1],
  [x0, z0, x0, z1],
  [x0, z1, ELEVATOR_DOOR.x0, z1],
  [ELEVATOR_DOOR.x1, z1, x1, z1],
];

const FURNITURE = {
  sofa: rectSegments(-11.1, 4.7, -7.5, 5.75),
  sideSofa: rectSegments(-7.7, 2.5, -6.7, 5.7),
  coffeeTable: rectSegments(-10.2, 3.25, -8.6, 4.15),
  bar: rectSegments(4.8, 5.5, 8.8, 6.3),
  fridge: rectSegments(9.97, 5.67, 11.23, 6.43),
};

export function penthouseWalkSpace(desks: readonly DeskPlace[]): WalkSpace {
  const [halfWidth, halfDepth] = [DESK_WIDTH / 2, DESK_DEPTH / 2];
  return {
    walls: [
      ...ROOM_WALLS,
      ...Object.values(FURNITURE).flat(),
      ...desks.flatMap(({ x, z }) =>
        rectSegments(x - halfWidth, z - halfDepth, x + halfWidth, z + halfDepth),
      ),
    ],
    props: [
      ...STOOLS.map((spot): Circle => [...spot, 0.22]),
      ...PLANTS.map((spot): Circle => [...spot, 0.32]),
      [...FLOOR_LAMP, 0.16],
      ...desks.map(({ x, z }): Circle => [x, z + CHAIR_OFFSET, 0.36]),
    ],
    exits: [[ELEVATOR_DOOR.x0, z1, ELEVATOR_DOOR.x1, z1]],
    start: WALK_START,
    wallT: 0.12,
    eye: 1.55,
    speed: 2.6,
  };
}

/**
 * Each side starts where the one before ends, so the outline is closed.
 */
function rectSegments(left: number, near: number, right: number, far: number): Segment[] {
  return [
    [left, near, right, near],
    [right, near, right, far],
    [right, far, left, far],
    [left, far, left, near],
  ];
}
