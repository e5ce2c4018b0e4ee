import type { GlassOptics } from "../optics/glassOptics";

/** Optics of a surface that frosts and bends what lies behind it. */
export const materialDefaults: GlassOptics = {
  strength: 0.05,
  depth: 0.5,
  curvature: 0.3,
  bend: 0.45,
  bendWidth: 0.16,
  dispersion: 0.32,
  frost: 6,
  saturate: 1.15,
  brightness: 0,
  sheen: 0.32,
  sheenWidth: 3,
  sheenFalloff: 1.5,
  sheenAngle: 45,
  glow: 0.1,
  glowSpread: 1,
  glowFalloff: 0.5,
  specular: 1,
};
