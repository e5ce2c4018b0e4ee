/*
 * Lays out the wheel's numbers in pocket order, colours them and draws the winning one.
 */
import { type Rng, randomInt } from "../../../kit/random";

export type RouletteColor = "green" | "red" | "black";

/** The pockets of the single-zero wheel. */
export const WHEEL_ORDER: readonly number[] = [
  0, 32, 15, 19, 4, 21, 2, 25, 17, 34, 6, 27, 13, 36, 11, 30, 8, 23, 10, 5, 24, 16, 33, 1, 20, 14, 31, 9, 22,
  18, 29, 7, 28, 12, 35, 3, 26,
];

const RED_NUMBERS: ReadonlySet<number> = new Set([
  1, 3, 5, 7, 9, 12, 14, 16, 18, 19, 21, 23, 25, 27, 30, 32, 34, 36,
]);

export function rouletteColor(number: number): RouletteColor {
  if (number === 0) return "green";
  return RED_NUMBERS.has(number) ? "red" : "black";
}

export function wheelIndex(number: number): number {
  // Gives -1 for a number that isn't on the wheel.
  return WHEEL_ORDER.indexOf(number);
}

/** The winning number, not its place on the wheel. */
export function rollRouletteNumber(rng: Rng): number {
  // Works without a lookup because the pockets hold exactly the numbers 0 to 36.
  return randomInt(rng, WHEEL_ORDER.length);
}
