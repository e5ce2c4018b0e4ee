import { type GlassOptics, lensDefaults, type ResolvedOptics } from "./glassOptics";

/** The default optics with each layer laid over them; a field given as absent changes nothing. */
export function mergeOptics(...layers: (GlassOptics | undefined)[]): ResolvedOptics {
  const merged: ResolvedOptics = { ...lensDefaults };
  for (const layer of layers) {
    const given = Object.entries(layer ?? {}).filter(([, value]) => value !== undefined);
    Object.assign(merged, Object.fromEntries(given));
  }
  return merged;
}
