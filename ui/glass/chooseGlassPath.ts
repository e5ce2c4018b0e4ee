/*
 * Chooses how glass is rendered from the props that are present: media first, then the lens, and
 * material for what is left.
 */
import { isAnimatedValue } from "./motion/animatedValue";

export type GlassPath = "media" | "material" | "lens";

/** Any of these props selects the lens path. */
const LENS_PROPS = [
  "refract",
  "lenses",
  "overlay",
  "tintColor",
  "tintOpacity",
  "tintBlur",
  "shadowOpacity",
  "restShadowOpacity",
  "edgeBias",
  "filterResolution",
  "depth",
  "scale",
  "onLensMapChange",
  "x",
  "y",
];
/**
 * These count only when truthy, so `live: false` selects nothing, whereas an `x` of 0 does.
 */
const LENS_FLAGS = ["pixelUnits", "brightnessInFilter", "live"];
/**
 * Plain numbers suit either path; only an animated value here calls for the lens.
 */
const GEOMETRY = ["width", "height", "radius"];

/** Picks the rendering path from the props. */
export function chooseGlassPath(given: Record<string, unknown>): GlassPath {
  if (given.src !== undefined || given.draw !== undefined) return "media";
  const hasLens =
    LENS_PROPS.some((name) => given[name] !== undefined) ||
    LENS_FLAGS.some((name) => given[name]) ||
    GEOMETRY.some((name) => isAnimatedValue(given[name]));
  return given.children == null || hasLens ? "lens" : "material";
}
