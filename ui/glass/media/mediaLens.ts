import { measureMeanSide } from "../filter/displacement";
import type { Moving } from "../lens/lensSettings";
import { isAnimatedValue, readValue } from "../motion/animatedValue";
import type { GlassOptics, ResolvedOptics } from "../optics/glassOptics";
import { type LensShape, pickMapOptics } from "../optics/lensShape";
import { mergeOptics } from "../optics/mergeOptics";
import type { LensDescriptor } from "./GlassWebGLRenderer";

/** A lens on a moving picture. Lengths are in px, `x` and `y` in fractions of the picture. */
export interface MediaLens {
  optics?: GlassOptics;
  w?: Moving;
  h?: Moving;
  radius?: Moving;
  x?: Moving;
  y?: Moving;
  scale?: number;
  opacity?: number;
}

/** A lens with its default optics filled in. */
export interface LensRecord extends MediaLens {
  optics: ResolvedOptics;
}

const DEFAULT_SIZE_PX = 180;

/** One record for each lens; without a list, `single` is the only one. */
export function listLensRecords(
  lenses: readonly MediaLens[] | undefined,
  optics: GlassOptics | undefined,
  single: MediaLens,
): LensRecord[] {
  const given = lenses?.length ? lenses : [single];
  return given.map((lens) => ({ ...lens, optics: mergeOptics(optics, lens.optics) }));
}

export function moves({ w, h, radius, x, y }: LensRecord): boolean {
  return [w, h, radius, x, y].some(isAnimatedValue);
}

/** What the lens's map depends on, as it is now. */
export function readShape(record: LensRecord): LensShape {
  const halfWidth = (readValue(record.w) ?? DEFAULT_SIZE_PX) / 2;
  const halfHeight = (readValue(record.h) ?? DEFAULT_SIZE_PX) / 2;
  return {
    ...pickMapOptics(record.optics),
    lensHalfWidth: halfWidth,
    lensHalfHeight: halfHeight,
    borderRadius: readValue(record.radius) ?? Math.min(halfWidth, halfHeight),
  };
}

/** The lens as it is now, on a picture of this size in px. Without a map yet, it doesn't bend. */
export function describeLens(
  record: LensRecord,
  width: number,
  height: number,
  dispMap: HTMLImageElement | undefined,
): LensDescriptor {
  const { optics, scale = 1, opacity, x, y } = record;
  const shape = readShape(record);
  const halfWidth = shape.lensHalfWidth * scale;
  const halfHeight = shape.lensHalfHeight * scale;
  const bend = dispMap ? measureMeanSide(width, height) : 0;
  return {
    originX: ((readValue(x) ?? 0.5) * width - halfWidth) / width,
    originY: 1 - ((readValue(y) ?? 0.5) * height + halfHeight) / height,
    sizeX: (2 * halfWidth) / width,
    sizeY: (2 * halfHeight) / height,
    scaleX: ((optics.scaleX ?? optics.strength) * bend) / width,
    scaleY: ((optics.scaleY ?? optics.strength) * bend) / height,
    dispersion: optics.dispersion,
    specular: optics.specular,
    blur: optics.frost,
    cornerRadius: (shape.borderRadius * scale) / width,
    opacity,
    brightness: optics.brightness,
    dispMap,
  };
}
