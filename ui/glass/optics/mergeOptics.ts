import { type GlassOptics, lensDefaults, type ResolvedOptics } from "./glassOptics";

/** Merges layers of optics over the defaults; undefined fields are ignored. */
export function mergeOptics(...layers: (GlassOptics | undefined)[]): ResolvedOptics {
  const merged: ResolvedOptics = { ...lensDefaults };
  for (const layer of layers) {
    const given = Object.entries(layer ?? {}).filter(([, value]) => value !== undefined);
    Object.assign(merged, Object.fromEntries(given));
  }
  return merged;
}
