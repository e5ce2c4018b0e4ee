/*
 * Drives a RaceCamera frame by frame with a plain clock and race, and judges each shot by its
 * result: how far the camera stands from a target, or where a point lands in the picture. The
 * camera keeps hold of both objects, so a test changes the shot by altering them, or the camera's
 * modes, and running on. Most shots are eased, so a test runs for some seconds before it measures;
 * a cut needs one frame.
 */
import { Box3, Ray, Vector3 } from "three";
import { expect, test } from "vitest";
import { makePosition, makeSignal } from "../kit/testing/fixtures";
import { TOTE_SIZE, TOTE_SPOT } from "./course/courseGeometry";
import { RaceCamera } from "./RaceCamera";
import { GateRunner } from "./rules/GateRunner";
import { positionEntry, Racer } from "./rules/Racer";

const CUE = { tx: -3, ty: 0, tz: -6, yaw: 0, pitch: 0.3, dist: 8.5, hold: 3 };
const OVERVIEW_TARGET = { x: 2.6, y: 0, z: -1.5 };

function startCamera(aspect = 16 / 9) {
  const clock = { time: 0 };
  const race = { runners: [] as GateRunner[], lastBreak: null as Racer | null };
  const camera = new RaceCamera({}, race, clock);
  const run = (seconds: number, hasFireworks = false) => {
    // Steps are counted instead of summing time, so run(4) takes exactly 80 frames whatever the
    // rounding error of 0.05.
    for (let steps = Math.round(seconds / 0.05); steps > 0; steps--) {
      clock.time += 0.05;
      camera.update(0.05, aspect, hasFireworks);
    }
  };
  const distanceTo = ({ x, z }: { x: number; z: number }, y = 0) =>
    camera.orbit.camera.position.distanceTo(new Vector3(x, y, z));
  const makeRacer = () => new Racer(positionEntry(makePosition(1)), clock.time);
  return { camera, race, run, distanceTo, makeRacer };
}

// The field of view takes the larger of two needs. At 16:9 the width asks for 2·atan(0.64 / 1.78)
// = 39.6°, and at 4 the depth asks for 2·atan(11.2 / 33) = 37.5°. Upright, the width would ask for
// 97°, so the angle stops at 56° and the camera stands back instead.
test.for([
  [16 / 9, 39.6],
  [9 / 16, 56],
  [4, 37.5],
] as const)(
  "at an aspect of %d the overview shows both turns, in a field of view of %d°",
  ([aspect, fov]) => {
    const { camera, run } = startCamera(aspect);
    run(10);
    expect(camera.orbit.camera.fov).toBeCloseTo(fov, 1);
    // Projected coordinates run from -1 to 1 across the picture, so a size below 1 lies between
    // its left and right edges.
    for (const x of [-16, 16])
      expect(Math.abs(new Vector3(x, 0, 0).project(camera.orbit.camera).x)).toBeLessThan(1);
  },
);

test("only the tour cuts to a cue, and leaves it when its time is up", () => {
  const { camera, run, distanceTo } = startCamera();
  // Set at 0 with a hold of 3, so it is still alive when the tour starts at about 1 s.
  camera.cue(CUE);
  run(1);
  expect(distanceTo(OVERVIEW_TARGET)).toBeCloseTo(33);
  camera.modes.setTour(true);
  // One frame is enough, because a cue's first shot is a cut.
  run(0.05);
  expect(distanceTo({ x: CUE.tx, z: CUE.tz })).toBeCloseTo(CUE.dist);
  run(8);
  expect(distanceTo(OVERVIEW_TARGET)).toBeCloseTo(30);
});

test("the tour rides with a runner, then with the racer that broke, then circles", () => {
  const { camera, race, run, distanceTo, makeRacer } = startCamera();
  const runner = new GateRunner(makeSignal(1));
  camera.modes.setTour(true);
  race.runners.push(runner);
  race.lastBreak = makeRacer();
  run(4);
  expect(distanceTo(runner.pose, 0.6)).toBeCloseTo(6.5, 1);
  race.runners.pop();
  // The first racer dates from the clock's start, so its 4.5 s break shot would be over by 8 s.
  // This one is 4 s old when it is measured.
  race.lastBreak = makeRacer();
  run(4);
  expect(distanceTo(race.lastBreak.pose, 0.6)).toBeCloseTo(7, 1);
  expect(camera.orbit.camera.position.x).toBeLessThan(race.lastBreak.pose.x);
  run(6);
  expect(distanceTo(OVERVIEW_TARGET)).toBeCloseTo(30, 1);
});

test("fireworks draw the overview closer, but take nobody away from a followed racer", () => {
  const { camera, run, distanceTo, makeRacer } = startCamera();
  run(6, true);
  expect(distanceTo({ x: -2, z: 0 }, 3)).toBeCloseTo(26, 1);
  const highestBurst = new Vector3(-2, 8.5, -13);
  // The picture's top edge is at 1, so the burst must keep a small margin below it.
  expect(highestBurst.project(camera.orbit.camera).y).toBeLessThan(0.9);
  const racer = makeRacer();
  camera.modes.follow(racer);
  run(6, true);
  expect(distanceTo(racer.pose, 0.6)).toBeCloseTo(6.8, 1);
});

// The fill price picks the lane, so the four prices try the sight line from different distances to
// the board.
test.for([99, 70, 40, 1])("the tote board never hides a followed racer at %d¢", (avgFillPriceCents) => {
  const { camera, run } = startCamera();
  const { width, height, lift } = TOTE_SIZE;
  // The added 1 gives the flat board some thickness and leaves half a unit of margin on each side.
  const board = new Box3().setFromCenterAndSize(
    new Vector3(TOTE_SPOT.x, lift + height / 2, TOTE_SPOT.z),
    new Vector3(width, height, 0).addScalar(1),
  );
  const racer = new Racer(positionEntry(makePosition(1, { avgFillPriceCents })), 0);
  // This is the camera's own position vector, not a copy, so each ray below starts where the
  // camera stands in that frame.
  const eye = camera.orbit.camera.position;
  camera.modes.follow(racer);
  run(3);
  for (let step = 0; step < 600; step++) {
    racer.update(0.05);
    run(0.05);
    // The ray runs on past the racer, so a board in line behind it fails the test as well.
    const sight = new Vector3(racer.pose.x, 0.6, racer.pose.z).sub(eye).normalize();
    expect(new Ray(eye, sight).intersectsBox(board)).toBe(false);
  }
});

test("a followed racer stays near the middle of the picture through its sprint", () => {
  const { camera, run, makeRacer } = startCamera();
  const racer = makeRacer();
  camera.modes.follow(racer);
  run(3);
  racer.sprint();
  while (!racer.isGone) {
    // The racer moves before the camera, as in the scene's own frame, so the camera aims at the
    // pose that is then measured.
    racer.update(0.05);
    run(0.05);
    const { x, y } = new Vector3(racer.pose.x, 0.6, racer.pose.z).project(camera.orbit.camera);
    expect(Math.hypot(x, y)).toBeLessThan(0.3);
  }
});

test("a trailer's shot takes the camera at once to the last racer, unless that is fading", () => {
  const { camera, race, run, distanceTo, makeRacer } = startCamera();
  race.lastBreak = makeRacer();
  camera.modes.cine({ kind: "orbit", dur: 3, seed: 0 });
  run(0.05);
  expect(distanceTo(race.lastBreak.pose, 0.6)).toBeCloseTo(6.8 * 1.25);
  race.lastBreak.enter("fade");
  run(0.05);
  // With no racer to show, the trailer turns to the infield, which shares its x and z with the
  // overview, at a height of 0.6 and a base distance of 14.
  expect(distanceTo(OVERVIEW_TARGET, 0.6)).toBeCloseTo(14 * 1.25);
});
