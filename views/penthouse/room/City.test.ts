/*
 * Checks that placeTowers repeats itself exactly, and that towers rising above the floor are
 * numerous and stand beyond 170 metres.
 */
import { expect, test } from "vitest";
import { placeTowers } from "./City";

test("the skyline is the same at every start, and no near tower blocks the view", () => {
  const towers = placeTowers();
  const landmarks = towers.filter(({ top }) => top > 0);
  expect(placeTowers()).toEqual(towers);
  expect(landmarks.length).toBeGreaterThan(20);
  expect(Math.min(...landmarks.map(({ x, z }) => Math.hypot(x, z)))).toBeGreaterThan(170);
});
