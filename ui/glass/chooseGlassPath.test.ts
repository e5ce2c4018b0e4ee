/*
 * Checks which path each set of props takes, including the close calls: `live: false` stays
 * material, an `x` of 0 counts as given, and a media source outranks lens props.
 */
import { expect, it } from "vitest";
import { chooseGlassPath } from "./chooseGlassPath";
import { animatedValue } from "./motion/animatedValue";

it.each([
  ["material", { children: "a", width: 40, height: 20, radius: 4 }],
  ["material", { children: "a", live: false }],
  ["lens", { children: "a", tintColor: "white" }],
  ["lens", { children: "a", x: 0 }],
  ["lens", { children: "a", pixelUnits: true }],
  ["lens", { children: "a", width: animatedValue(40) }],
  ["lens", { width: 40 }],
  ["media", { src: "film.mp4", children: "a", tintColor: "white" }],
  ["media", { draw: () => {} }],
] as const)("takes the %s path for %o", (path, given) => {
  expect(chooseGlassPath(given)).toBe(path);
});
