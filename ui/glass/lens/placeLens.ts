import { DISPERSION_SPREAD, measureFilterMargin, measureMeanSide } from "../filter/displacement";

/** A lens at one moment. Lengths are in px, its centre in fractions of the surface. */
export interface Lens {
  x: number;
  y: number;
  halfWidth: number;
  halfHeight: number;
  radius: number;
  depth: number;
  scaleX: number;
  scaleY: number;
  /** Inset of the refracted image within the lens's box. */
  edgeBias: number;
}

/** The surface under a lens. */
export interface LensSurface {
  width: number;
  height: number;
  dispersion: number;
  /** Filter coordinates are px, not fractions of the surface. */
  usesPixels: boolean;
  /** Supersampling factor. */
  density: number;
  /** How far the picture under the lens reaches beyond the surface, in px; absent without such a picture. */
  pictureMargin?: number;
}

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface LensPlacement {
  /** In px of the surface. */
  box: Box;
  radius: number;
  /** Where the filter works, in its own coordinates. */
  lensRegion: Box;
  filterRegion: Box;
  /** The maximum displacement, in filter coordinates. */
  displacement: number;
}

/** A lens never moves the picture by more than this share of its longer side. */
const LARGEST_SHIFT = 0.6;
const SPARE_MARGIN_PX = 16;

export function placeLens(lens: Lens, surface: LensSurface): LensPlacement {
  const { width, height, density, usesPixels, pictureMargin } = surface;
  const { halfWidth, halfHeight, edgeBias } = lens;
  const staysInside = usesPixels && pictureMargin !== undefined;
  const centreX = staysInside ? clamp(lens.x * width, halfWidth, width - halfWidth) : lens.x * width;
  const centreY = staysInside ? clamp(lens.y * height, halfHeight, height - halfHeight) : lens.y * height;
  const box = {
    x: centreX - halfWidth,
    y: centreY - halfHeight,
    width: 2 * halfWidth,
    height: 2 * halfHeight,
  };
  const inner = {
    x: box.x + edgeBias,
    y: box.y + edgeBias,
    width: Math.max(0, box.width - 2 * edgeBias),
    height: Math.max(0, box.height - 2 * edgeBias),
  };
  if (!usesPixels) {
    return {
      box,
      radius: lens.radius,
      lensRegion: scaleBox(inner, 1 / width, 1 / height),
      filterRegion: { x: 0, y: 0, width: 1, height: 1 },
      displacement: Math.max(lens.scaleX, lens.scaleY),
    };
  }

  const shift = limitShift(lens, surface);
  const offset = pictureMargin ?? 0;
  const reach = offset + measureFilterMargin(shift, 1 + DISPERSION_SPREAD * surface.dispersion, lens.depth);
  const filterRegion = staysInside
    ? { x: 0, y: 0, width: box.x + box.width + reach, height: box.y + box.height + reach }
    : { x: 0, y: 0, width, height };
  return {
    box,
    radius: lens.radius,
    lensRegion: scaleBox({ ...inner, x: inner.x + offset, y: inner.y + offset }, density, density),
    filterRegion: scaleBox(filterRegion, density, density),
    displacement: shift * density,
  };
}

/** The displacement of a lens in px. */
function limitShift(lens: Lens, { width, height, dispersion }: LensSurface): number {
  const longerSide = 2 * Math.max(lens.halfWidth, lens.halfHeight);
  const largest = (longerSide * LARGEST_SHIFT) / (1 + DISPERSION_SPREAD * dispersion);
  return Math.min(Math.max(lens.scaleX, lens.scaleY) * measureMeanSide(width, height), largest);
}

function scaleBox(box: Box, byX: number, byY: number): Box {
  return { x: box.x * byX, y: box.y * byY, width: box.width * byX, height: box.height * byY };
}

function clamp(value: number, least: number, most: number): number {
  return Math.max(least, Math.min(value, most));
}

/** The margin around the surface that the lens may sample, in px. */
export function measurePictureMargin(lens: Lens, surface: LensSurface): number {
  const shift = limitShift(lens, surface);
  return measureFilterMargin(shift, 1 + DISPERSION_SPREAD * surface.dispersion, lens.depth) + SPARE_MARGIN_PX;
}
