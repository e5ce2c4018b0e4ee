import { DISPERSION_SPREAD } from "../filter/displacement";

/** How far a lens displaces red, green and blue, as shares of its displacement; one for all without a split. */
export function spreadColors(dispersion: number): number[] {
  const spread = (DISPERSION_SPREAD / 2) * dispersion;
  return dispersion > 0 ? [1 + spread, 1, 1 - spread] : [1];
}
