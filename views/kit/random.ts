/** Draws a number from 0 up to, but not including, 1. */
export type Rng = () => number;

export const defaultRng: Rng = Math.random;

/** The same numbers for the same seed, so that scattered decoration looks alike at every start. */
export function seededRandom(seed: number): Rng {
  let state = seed >>> 0;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}

/** From `min` up to, but not including, `max`. */
export function randomBetween(min: number, max: number, random = defaultRng): number {
  return min + random() * (max - min);
}

/** Of a list that isn't empty. */
export function randomPick<Item>(items: readonly Item[], random = defaultRng): Item {
  return items[Math.floor(random() * items.length)] as Item;
}

/** A whole number from 0 up to, but not including, `count`. */
export function randomInt(random: Rng, count: number): number {
  return Math.floor(random() * count);
}
