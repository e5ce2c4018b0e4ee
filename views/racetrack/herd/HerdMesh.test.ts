/*
 * Draws frames without a renderer, by way of `begin`, `add` and `end`, and reads the instance
 * counts, matrices and colors back from the layers. Each pose is `STANDING` with a few fields
 * replaced.
 */
import { Color, type InstancedMesh, Matrix4, Texture, Vector3 } from "three";
import { expect, it } from "vitest";
import { HerdMesh } from "./HerdMesh";
import type { RacerPose } from "./racerPose";

const STANDING: RacerPose = {
  x: 0,
  y: 0,
  z: 0,
  yaw: 0,
  scale: 1,
  phase: 0,
  stride: 0,
  coat: "#ff0000",
  silks: "#00ff00",
  cap: "#0000ff",
  glow: 1,
};

function draw(poses: Partial<RacerPose>[], herd = new HerdMesh(new Texture())) {
  herd.begin();
  for (const pose of poses) herd.add({ ...STANDING, ...pose });
  herd.end();
  return herd.layers;
}

const placed = (layer: InstancedMesh, index: number, point: Vector3) =>
  point.applyMatrix4(layer.getMatrixAt(index, new Matrix4()));

it("draws at most 48 horses, none that has shrunk away, and none of the frame before", () => {
  const herd = new HerdMesh(new Texture());
  // In the order of the layers: body, legs, silks, caps, shadows, glows. A horse has four legs, so
  // 48 horses make 192.
  const counts = (poses: Partial<RacerPose>[]) => Object.values(draw(poses, herd)).map(({ count }) => count);
  expect(counts(Array(49).fill({}))).toEqual([48, 192, 48, 48, 48, 48]);
  expect(counts([{ scale: 0 }, {}])).toEqual([1, 4, 1, 1, 1, 1]);
});

it("places, turns, scales and colors each horse by its own pose", () => {
  const { body, legs, silks, caps } = draw([{ coat: "#ffffff" }, { x: 5, z: 2, yaw: Math.PI / 2, scale: 2 }]);
  // Scaled by 2 the point is (2, 2, 0), the quarter turn takes it to (0, 2, -2), and the move by
  // (5, 0, 2) ends at (5, 2, 0).
  expect(placed(body, 1, new Vector3(1, 1, 0)).distanceTo({ x: 5, y: 2, z: 0 })).toBeCloseTo(0);
  const colorOf = (layer: InstancedMesh, index: number) =>
    layer.getColorAt(index, new Color()).getHexString();
  // Leg 3 is the last of the first horse, leg 4 the first of the second.
  expect([colorOf(legs, 3), colorOf(legs, 4), colorOf(body, 1), colorOf(silks, 1), colorOf(caps, 1)]).toEqual(
    ["ffffff", "ff0000", "ff0000", "00ff00", "0000ff"],
  );
});

it("stands with its hooves on the ground, and swings hind and fore legs against each other at a gallop", () => {
  // The first horse has a phase but no stride, so its legs must not swing.
  const { legs } = draw([{ phase: 1 }, { stride: 1, phase: Math.PI / 2 }]);
  legs.geometry.computeBoundingBox();
  const hoof = (leg: number) => placed(legs, leg, new Vector3(0, legs.geometry.boundingBox?.min.y, 0));
  for (const leg of [0, 1, 2, 3]) expect(Math.abs(hoof(leg).y)).toBeLessThan(0.02);
  expect(hoof(4).x - hoof(0).x).toBeGreaterThan(0.25);
  expect(hoof(7).x - hoof(3).x).toBeLessThan(-0.25);
});
