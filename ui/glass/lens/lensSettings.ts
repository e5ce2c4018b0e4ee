import { type AnimatedValue, readValue } from "../motion/animatedValue";
import type { ResolvedOptics } from "../optics/glassOptics";
import type { Lens, LensSurface } from "./placeLens";

export type Moving = number | AnimatedValue;

/** The animatable properties of a lens. Lengths are in px, `x` and `y` in fractions of the surface. */
export interface LensValues {
  x?: Moving;
  y?: Moving;
  /** Half-width and half-height. */
  lensW?: Moving;
  lensH?: Moving;
  borderRadius?: Moving;
  /** Replaces the optics' `depth`. */
  depth?: Moving;
  /** Replaces the optics' scale on both axes. */
  scale?: Moving;
  tintOpacity?: Moving;
  tintBlur?: Moving;
  shadowOpacity?: Moving;
  restShadowOpacity?: Moving;
  /** Inset of the refracted image within the lens's box. */
  edgeBias?: Moving;
}

export const LENS_VALUES = [
  "x",
  "y",
  "lensW",
  "lensH",
  "borderRadius",
  "depth",
  "scale",
  "tintOpacity",
  "tintBlur",
  "shadowOpacity",
  "restShadowOpacity",
  "edgeBias",
] as const satisfies (keyof LensValues)[];

export interface LensSettings {
  values: LensValues;
  optics: ResolvedOptics;
  surface: LensSurface;
  /** Corner radius of the surface in px, for a lens without its own. */
  surfaceRadius: number;
  onLensMapChange?: (url?: string) => void;
}

export function readLens({ values, optics, surface, surfaceRadius }: LensSettings): Lens {
  const scale = readValue(values.scale);
  return {
    x: readValue(values.x) ?? 0.5,
    y: readValue(values.y) ?? 0.5,
    halfWidth: readValue(values.lensW) ?? surface.width / 2,
    halfHeight: readValue(values.lensH) ?? surface.height / 2,
    radius: readValue(values.borderRadius) ?? surfaceRadius,
    depth: readValue(values.depth) ?? optics.depth,
    scaleX: scale ?? optics.scaleX ?? optics.strength,
    scaleY: scale ?? optics.scaleY ?? optics.strength,
    edgeBias: readValue(values.edgeBias) ?? 0.5,
  };
}
