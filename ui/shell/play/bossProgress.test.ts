/*
 * Checks how a profit maps to a boss and its health: a loss does no damage, a profit exactly on a
 * threshold already defeats that boss, and 9999.99 leaves 0.01 / 5000 of the last one.
 */
import { expect, it } from "vitest";
import { bossProgress } from "./bossProgress";

it.each([
  [-5, { idx: 0, hp: 1, defeated: 0, won: false }],
  [0, { idx: 0, hp: 1, defeated: 0, won: false }],
  [5, { idx: 0, hp: 0.5, defeated: 0, won: false }],
  [10, { idx: 1, hp: 1, defeated: 1, won: false }],
  [17.5, { idx: 1, hp: 0.5, defeated: 1, won: false }],
  [9999.99, { idx: 9, hp: expect.closeTo(0.000002, 9), defeated: 9, won: false }],
  [10_000, { idx: 9, hp: 0, defeated: 10, won: true }],
])("turns a profit of $%d into damage", (damageUsd, progress) => {
  expect(bossProgress(damageUsd)).toEqual(progress);
});
