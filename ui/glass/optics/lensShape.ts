import type { ResolvedOptics } from "./glassOptics";

/** The optics baked into a displacement map; the rest apply in the filter. */
const MAP_OPTICS = [
  "clipToShape",
  "softEdge",
  "depth",
  "curvature",
  "splay",
  "bend",
  "bendWidth",
  "sheen",
  "sheenWidth",
  "sheenFalloff",
  "sheenAngle",
  "glow",
  "glowSpread",
  "glowFalloff",
] as const;

export type MapOptics = Pick<ResolvedOptics, (typeof MAP_OPTICS)[number]>;

/** All that a displacement map depends on. Lengths are in px. */
export interface LensShape extends MapOptics {
  lensHalfWidth: number;
  lensHalfHeight: number;
  borderRadius: number;
}

export function pickMapOptics(optics: ResolvedOptics): MapOptics {
  return Object.fromEntries(MAP_OPTICS.map((name) => [name, optics[name]])) as MapOptics;
}
