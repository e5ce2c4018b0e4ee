import { expect, test } from "vitest";
import { mapMembers } from "./cast/tableMembers";
import type { PokerHand } from "./hands/PokerHand";
import { type CameraSubjects, PokerCamera } from "./PokerCamera";
import { DOOR_X, seatPosition } from "./room/layout";

const STEP_S = 0.05;
/**
 * Heads above the real seats, all at 1.7, since close-ups aim at them.
 */
const members = mapMembers((_, seat) => ({ head: { ...seatPosition(seat), y: 1.7 } }));
const OVERVIEW = { x: 0, y: 1.9, z: -1 };

function startCamera() {
  // A random value of 0.5 makes each jolt exactly zero.
  const camera = new PokerCamera({ view: {}, random: () => 0.5, nameOf: (id) => id, onWalk: () => {} });
  const subjects: CameraSubjects = {
    table: { hand: null, paydayT: 0 },
    world: { speaker: null, members, room: { tableShake: 0, setExitNear: () => {} } },
  };
  const play = (seconds: number, aspect = 16 / 9) => {
    // The second argument stays 0, which keeps the sine sway at zero while the steps still move
    // the camera.
    for (let time = 0; time < seconds; time += STEP_S) camera.update(STEP_S, 0, aspect, subjects);
  };
  return { camera, subjects, play };
}

test.for([
  { name: "between hands", at: OVERVIEW, distance: 15 },
  { name: "late in a hand", phase: "verdict", at: OVERVIEW, distance: 13 },
  {
    name: "touring an argument",
    tours: true,
    phase: "argue",
    speaker: "risk",
    at: members.risk.head,
    distance: 7.4,
  },
  {
    name: "touring while the dealer speaks",
    tours: true,
    phase: "argue",
    speaker: "dealer",
    at: OVERVIEW,
    distance: 13,
  },
  { name: "touring the vote", tours: true, phase: "vote", at: { x: 0, y: 1.1, z: -0.4 }, distance: 10.5 },
  { name: "at a payday", paydayT: 3, at: { x: 0, y: 1.4, z: -0.3 }, distance: 9.5 },
  { name: "following through a payday", follows: "panic", paydayT: 3, at: members.panic.head, distance: 7.2 },
] as const)("$name the camera stands $distance m off", (row) => {
  const { camera, subjects, play } = startCamera();
  // At 8 seconds the slow approach, which takes 7, has ended: 15 - 2 = 13.
  if ("phase" in row) subjects.table.hand = { phase: row.phase, t: 8 } as PokerHand;
  if ("speaker" in row) subjects.world.speaker = row.speaker ?? null;
  if ("paydayT" in row) subjects.table.paydayT = row.paydayT ?? 0;
  if ("follows" in row) camera.modes.follow(row.follows ?? null);
  camera.modes.setTour("tours" in row);
  // The orbit eases towards its framing, so it needs time to arrive before the distance is
  // measured.
  play(8);
  expect(camera.camera.position.distanceTo(row.at)).toBeCloseTo(row.distance);
});

// At 16:9 the half height is 4, and 2 * atan(4 / 15) is 29.86 degrees. At 2.5 it is 7.8 / 2.5 =
// 3.12, which gives about 23.5 and is raised to the minimum of 24.
test.for([
  [16 / 9, 29.86],
  [2.5, 24],
] as const)("at the aspect %d the field of view is %d degrees", ([aspect, fov]) => {
  const { camera, play } = startCamera();
  play(8, aspect);
  expect(camera.camera.fov).toBeCloseTo(fov);
});

test("the table stops someone on foot; the door hands back to the orbit in the same frame", () => {
  const { camera, play } = startCamera();
  const { modes, walker } = camera;
  modes.setWalk(true);
  walker.keys.add("forward");
  play(6);
  expect(camera.camera.position.z).toBeCloseTo(2.25, 1);
  walker.x = DOOR_X;
  // One step at a time, to stop in the very frame that ends the walk; the limit of 200 steps keeps
  // a failure from looping forever.
  for (let step = 0; step < 200 && modes.isWalking; step++) play(STEP_S);
  expect(camera.camera.position.distanceTo(OVERVIEW)).toBeCloseTo(15);
  expect(camera.camera.fov).toBeCloseTo(29.86);
});
