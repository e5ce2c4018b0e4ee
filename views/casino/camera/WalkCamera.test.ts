/*
 * Takes one WalkCamera through a whole visit to a seat: walking, sitting down, leaning and gliding
 * back. The steps share that camera, and each starts from where the one before left it, so their
 * order matters.
 */
import { Vector3 } from "three";
import { expect, it } from "vitest";
import { Walker } from "../../kit/walk/Walker";
import { CASINO_WALK_SPACE } from "../plan/casinoWalkSpace";
import { WalkCamera } from "./WalkCamera";

const shot = { eye: new Vector3(-11, 1.2, 0), look: new Vector3(-11, 1.2, -2), fov: 40 };

it("eases into a seat without a jump, leans toward the pointer, and glides back in 0.45 s", () => {
  const walker = new Walker(CASINO_WALK_SPACE);
  const eyes = new WalkCamera();
  const { camera } = eyes;
  const direction = () => camera.getWorldDirection(new Vector3());
  eyes.followWalker(walker, 0, 2);
  const standing = { position: camera.position.clone(), direction: direction() };

  eyes.sitDown();
  eyes.followSeat(shot, null, 0, 2);
  expect(camera.position).toEqual(standing.position);
  expect(direction().distanceTo(standing.direction)).toBeCloseTo(0);

  eyes.followSeat(shot, { x: 1, y: -1 }, 10, 2);
  expect(camera.fov).toBeCloseTo(40);
  // The eye is 2 from the point looked at, so a full lean shifts that point by 0.2 and −0.12,
  // which is 0.1 and −0.06 per unit of depth.
  expect(direction().distanceTo(new Vector3(0.1, -0.06, -1).normalize())).toBeCloseTo(0, 4);

  eyes.standUp();
  // Half of 0.45 s puts the glide at a share of 0.5, hence a fov of 54, midway between 40 and 68.
  eyes.followWalker(walker, 0.225, 2);
  expect([camera.position.x, camera.fov]).toEqual([expect.closeTo(-11.8), expect.closeTo(54)]);
  eyes.followWalker(walker, 0.225, 2);
  expect(camera.position).toEqual(standing.position);
  expect(camera.fov).toBe(68);
});
