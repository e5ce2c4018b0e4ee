/*
 * Holds the looks of the glass as plain data, looked up by preset name. One table pairs a bend in
 * px with the optics of the preset, the other names the CSS variable of its background. Both are
 * keyed by the same union, so a new preset compiles only once it has an entry in each.
 */
import type { GlassOptics } from "./optics/glassOptics";

/**
 * Extending this union makes the compiler ask for the new key in both tables below.
 */
export type GlassPreset = "chrome" | "button" | "card" | "pill" | "modal";

interface GlassPresetOptics {
  /** How far the panel bends its backdrop, in px, whatever the panel's size. */
  bendPx: number;
  /**
   * None of the presets sets `strength` here; the amount of bending stands beside the optics, as
   * `bendPx`.
   */
  optics: GlassOptics;
}

/**
 * Values differ by preset on purpose of the table alone, so each entry can be tuned without
 * touching another. `pill` is the one entry without frost and the one with dispersion: its
 * backdrop stays sharp and its colors split. The others blur, from 4 for `button` to 22 for
 * `chrome`. Sheen and glow are above 0 throughout, which is what `hasRimLight` asks for.
 */
export const glassPresets: Record<GlassPreset, GlassPresetOptics> = {
  chrome: {
    bendPx: 9,
    optics: {
      mapSize: 64,
      depth: 0.22,
      curvature: 0,
      bend: 0.6,
      bendWidth: 0.1,
      dispersion: 0,
      frost: 22,
      saturate: 1.6,
      sheen: 0.32,
      sheenWidth: 2,
      sheenFalloff: 1.6,
      sheenAngle: 60,
      glow: 0.06,
      glowSpread: 0.6,
      specular: 0.9,
      brightness: 0,
    },
  },
  button: {
    bendPx: 6,
    optics: {
      mapSize: 64,
      depth: 0.55,
      curvature: 0.3,
      bend: 0.55,
      bendWidth: 0.2,
      dispersion: 0,
      frost: 4,
      saturate: 1.5,
      sheen: 0.55,
      sheenWidth: 1.5,
      sheenFalloff: 1.4,
      sheenAngle: 50,
      glow: 0.16,
      glowSpread: 0.7,
      specular: 1.1,
      brightness: 0,
    },
  },
  card: {
    bendPx: 10,
    optics: {
      mapSize: 64,
      depth: 0.28,
      curvature: 0.08,
      bend: 0.5,
      bendWidth: 0.12,
      dispersion: 0,
      frost: 18,
      saturate: 1.5,
      sheen: 0.38,
      sheenWidth: 2,
      sheenFalloff: 1.5,
      sheenAngle: 55,
      glow: 0.08,
      glowSpread: 0.8,
      specular: 1,
      brightness: 0,
    },
  },
  pill: {
    bendPx: 7,
    optics: {
      mapSize: 64,
      depth: 0.3,
      curvature: 0,
      bend: 0.75,
      bendWidth: 0.2,
      dispersion: 0.7,
      frost: 0,
      saturate: 1.25,
      sheen: 0.7,
      sheenWidth: 1.5,
      sheenFalloff: 1.3,
      sheenAngle: 45,
      glow: 0.22,
      glowSpread: 0.6,
      glowFalloff: 0.8,
      specular: 1.15,
      brightness: 0,
    },
  },
  modal: {
    bendPx: 18,
    optics: {
      mapSize: 64,
      depth: 0.2,
      curvature: 0.04,
      bend: 0.55,
      bendWidth: 0.08,
      dispersion: 0,
      frost: 12,
      saturate: 1.7,
      sheen: 0.42,
      sheenWidth: 2,
      sheenFalloff: 1.5,
      sheenAngle: 50,
      glow: 0.07,
      glowSpread: 0.6,
      specular: 1,
      brightness: 0,
    },
  },
};

/** The translucent background that suits a panel of each preset, where no class gives it. */
export const glassTints: Record<GlassPreset, string> = {
  chrome: "var(--tint-chrome)",
  card: "var(--tint-card)",
  button: "var(--tint-button)",
  pill: "var(--tint-pill)",
  modal: "var(--tint-modal)",
};
