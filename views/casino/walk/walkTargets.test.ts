/*
 * Checks what E would pick from a given place and yaw, against the real floor plan, so moving
 * furniture or walls can change the results. `targetId` reduces a target to an id.
 */
import { expect, it } from "vitest";
import { resolveCollision } from "../../kit/walk/walkSpace";
import { CASINO_WALK_SPACE } from "../plan/casinoWalkSpace";
import { PLAY_SPOTS } from "../plan/playSpots";
import { findTarget } from "./walkTargets";

/**
 * Yaw 0 looks toward −z, and a half turn looks toward +z.
 */
const NORTH = 0;
const SOUTH = Math.PI;

function targetId(x: number, z: number, yaw: number, people: [x: number, z: number][] = []) {
  const named = people.map(([x, z], index) => ({ x, z, id: `person${index}` }));
  const target = findTarget({ x, z, yaw }, named);
  return target?.kind === "play" ? target.spot.id : (target?.person.id ?? null);
}

it("offers every play spot to whoever stands as near to it as the furniture allows", () => {
  for (const spot of PLAY_SPOTS) {
    // A spot may lie inside furniture, so the viewer is first pushed out to where a walker could
    // stand.
    const [x, z] = resolveCollision(spot.x, spot.z, CASINO_WALK_SPACE);
    expect(targetId(x, z, Math.atan2(x - spot.lx, z - spot.lz))).toBe(spot.id);
  }
});

// biome-ignore format: a table
it.each<[string, Parameters<typeof targetId>, string | null]>([
  ["a table behind one's back", [-4.5, 1.2, SOUTH], null],
  ["a table out of reach", [-4.5, 3, NORTH], null],
  ["a table only a little farther than a person", [-4.5, 2.3, NORTH, [[-4.5, 1.3]]], "bj0"],
  ["a person clearly nearer than the table", [-4.5, 2.5, NORTH, [[-4.5, 1.5]]], "person0"],
  ["the nearer of two people", [8, 3, NORTH, [[8, 1], [8.1, 2]]], "person1"],
  ["a person off to the side", [-9, 0, NORTH, [[-8, -1]]], null],
  ["a person behind a partition", [3, -4, NORTH, [[3, -5]]], null],
  ["a person through the doorway beside it", [0.5, -4, NORTH, [[0.5, -5]]], "person0"],
  ["a cashier's window with the keeper behind it", [10.4, -4.9, NORTH, [[10.4, -7.2]]], "cgB"],
  ["the keeper, from beside her window", [9, -6.1, -0.9, [[10.4, -7.2]]], "person0"],
  ["the club's bartender, from the stools", [8.7, 17, -0.87, [[10.35, 15.6]]], "person0"],
  ["the bar, from the stools while nobody serves", [8.7, 17, -0.87], "bar0"],
  ["a person on the very same spot", [-9, 0, NORTH, [[-9, 0]]], null],
])("%s", (_, situation, expected) => {
  // Someone 1 unit straight ahead scores 1 × (2 − 1) = 1, and beats a table only if its score
  // exceeds 1.4. At 45 degrees the cosine is 0.71, below the 0.86 a talk needs. On the very same
  // spot the cosine is 0 / 0, which fails the comparison and counts as out of reach.
  expect(targetId(...situation)).toBe(expected);
});
