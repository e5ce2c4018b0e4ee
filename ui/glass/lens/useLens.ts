import { useRef } from "react";
import type { ResolvedOptics } from "../optics/glassOptics";
import { type LensSettings, type LensValues, readLens } from "./lensSettings";
import { type LensSurface, measurePictureMargin } from "./placeLens";
import { useIsSafari } from "./useIsSafari";
import { useLensPainter } from "./useLensPainter";
import { useLensSurface } from "./useLensSurface";
import { usePageZoom } from "./usePageZoom";

interface LensDescription {
  values: LensValues;
  optics: ResolvedOptics;
  /** Filter pixels for each px. */
  density: number;
  /** The lens bends a picture under it, not the content. */
  hasTarget: boolean;
  /** The picture wants the colour behind the surface. */
  needsBackground: boolean;
  /** Of the surface, in px, where it is known. */
  size?: { width: number; height: number };
  usesPixels: boolean;
  isLive: boolean;
  onLensMapChange?: (url?: string) => void;
}

/** Keeps a lens painted on the surface and with the filter whose references it returns. */
export function useLens({ values, optics, usesPixels, isLive, ...lens }: LensDescription) {
  const root = useRef<HTMLDivElement>(null);
  const filter = useRef<SVGFilterElement>(null);
  const isSafari = useIsSafari();
  const zoom = usePageZoom(isSafari && usesPixels);
  const density = isSafari ? 1 : Math.max(1, lens.density);
  const { width, height, radius, background } = useLensSurface(
    root,
    lens.size,
    lens.needsBackground,
    density > 1 && !lens.hasTarget,
  );
  const surface: LensSurface = {
    width,
    height,
    dispersion: optics.dispersion,
    usesPixels,
    density: density * zoom,
  };
  const settings: LensSettings = {
    values,
    optics,
    surface,
    surfaceRadius: radius,
    onLensMapChange: lens.onLensMapChange,
  };
  if (lens.hasTarget) {
    surface.pictureMargin = usesPixels && width > 0 ? measurePictureMargin(readLens(settings), surface) : 0;
  }
  useLensPainter(root, filter, settings, isLive);
  return { root, filter, surface, density, background, isSafari };
}
