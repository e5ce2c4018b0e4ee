/*
 * Tells whether the optics give a lens a lit rim.
 */
import type { ResolvedOptics } from "../optics/glassOptics";

export function hasRimLight({ sheen, glow }: ResolvedOptics): boolean {
  return sheen > 0 || glow > 0;
}
