import { useRef, useSyncExternalStore } from "react";
import type { ResolvedOptics } from "../optics/glassOptics";
import { type LensSettings, type LensValues, readLens } from "./lensSettings";
import { type LensSurface, measurePictureMargin } from "./placeLens";
import { useLensPainter } from "./useLensPainter";
import { useLensSurface } from "./useLensSurface";

interface LensDescription {
  values: LensValues;
  optics: ResolvedOptics;
  /** Supersampling factor. */
  density: number;
  /** The lens bends a picture under it, not the content. */
  hasTarget: boolean;
  /** Whether to look up the background color behind the surface. */
  needsBackground: boolean;
  /** The surface's size in px, if known. */
  size?: { width: number; height: number };
  usesPixels: boolean;
  isLive: boolean;
  onLensMapChange?: (url?: string) => void;
}

const SAFARI = /^((?!chrome|chromium|android).)*safari/i;

/** Keeps a lens painted. Returns the refs to attach to its surface and filter. */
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

/** Safari reads displacement maps differently and lays filters out in zoomed pixels. */
function useIsSafari(): boolean {
  return useSyncExternalStore(
    neverChanges,
    () => SAFARI.test(navigator.userAgent),
    () => false,
  );
}

function neverChanges(): () => void {
  return () => {};
}

/** The page's zoom factor; 1 where it doesn't matter or is unknown. */
function usePageZoom(matters: boolean): number {
  return useSyncExternalStore(
    subscribe,
    () => (matters ? readPageZoom() : 1),
    () => 1,
  );
}

function subscribe(onChange: () => void): () => void {
  window.addEventListener("resize", onChange);
  return () => window.removeEventListener("resize", onChange);
}

function readPageZoom(): number {
  const zoom = Math.round((window.outerWidth / window.innerWidth) * 500) / 500;
  return zoom >= 0.2 && zoom <= 12 && Math.abs(zoom - 1) >= 0.04 ? zoom : 1;
}
