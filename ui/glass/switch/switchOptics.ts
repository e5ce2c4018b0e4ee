/*
 * Puts together the glass settings of a switch from three layers: shared defaults, the colour
 * scheme's changes and the caller's overrides. A scheme names just what it sets itself, so dark
 * keeps the default `specular` of 1.2 while light raises it to 1.5.
 */
import type { GlassOptics } from "../optics/glassOptics";

export type SwitchScheme = "dark" | "light";

const base: GlassOptics = {
  mapSize: 64,
  depth: 0.2,
  dispersion: 0.65,
  strength: 0.19,
  clipToShape: true,
  softEdge: true,
  curvature: 0.3,
  splay: 0.6,
  bend: 0.1,
  bendWidth: 0.06,
  frost: 0,
  brightness: 0.05,
  specular: 1.2,
  sheenAngle: 45,
  glow: 0.05,
  glowSpread: 0.5,
  glowFalloff: 1.5,
  sheen: 0.45,
  sheenWidth: 2,
  sheenFalloff: 1.5,
  edgeShadow: "0 2px 6px rgba(0, 0, 0, 0.16)",
  edgeInsetShadow: "0 -4px 10px rgba(0, 0, 0, 0.12)",
  restEdgeShadow: "0 1px 3px rgba(0, 0, 0, 0.24), 0 4px 10px rgba(0, 0, 0, 0.14)",
};

const schemes: Record<SwitchScheme, GlassOptics> = {
  dark: { brightness: 0.12, glow: 0.4, sheen: 0.5 },
  light: {
    brightness: -0.02,
    specular: 1.5,
    sheenAngle: 30,
    glow: 0.4,
    glowSpread: 0.5,
    glowFalloff: 2,
    sheen: 1,
    sheenWidth: 1.5,
    sheenFalloff: 1,
  },
};

export function switchOptics(scheme: SwitchScheme, overrides?: GlassOptics): GlassOptics {
  // Later spreads win, so the order is the precedence. `sheenDark` comes last because it follows
  // the scheme alone, and an override can't change it.
  return { ...base, ...schemes[scheme], ...overrides, sheenDark: scheme === "light" };
}
