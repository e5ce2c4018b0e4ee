import { memo, type RefObject, useEffect, useMemo, useRef } from "react";
import { Store, useStore } from "#ui/state/store";
import { hasRimLight } from "../filter/hasRimLight";
import { createDisplacementMapGenerator } from "../optics/createDisplacementMapGenerator";
import type { GlassOptics, ResolvedOptics } from "../optics/glassOptics";
import { type LensShape, pickMapOptics } from "../optics/lensShape";
import { mergeOptics } from "../optics/mergeOptics";
import { MaterialFilterChain } from "./MaterialFilterChain";
import { measureBend } from "./measureBend";
import { useBackdropFilter } from "./useBackdropFilter";
import type { SurfaceShape } from "./useSurfaceShape";
import { useSurfaceShape } from "./useSurfaceShape";

interface MaterialLayersProps {
  optics?: GlassOptics;
  /** Bends the backdrop by this many px whatever the surface's size, instead of by `strength`. */
  bendPx?: number;
  /** Corner radius in px; defaults to the parent's computed one. */
  radius?: number;
  /** The parent's radius is measured again when this changes. */
  look?: string;
  /** A parent without a radius takes that of its first child. */
  borrowsCorners?: boolean;
}

/** Optics of a surface that frosts and bends what lies behind it. */
const materialDefaults: GlassOptics = {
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

/** Measuring surfaces and painting their maps takes tens of milliseconds: at startup, the first page comes first. */
const hasBeenIdle = new Store(typeof requestIdleCallback === "undefined");
const IDLE_TIMEOUT_MS = 1000;

const WARNING =
  "[glass] <Glass>: the wrapper's background is fully opaque, so it hides the refraction (no glass shows through). Give it an alpha (e.g. `bg-red-400/40` / `rgba(...,0.4)`). (An opaque `background-image` — a solid gradient or photo — hides it the same way.)";

/**
 * Turns its parent into glass: blurs and refracts the backdrop and lights the rim. Goes after the content, and is
 * memoized so that content updates don't re-render it.
 */
export const MaterialLayers = memo(function MaterialLayers({
  optics: given,
  bendPx,
  radius,
  look = "",
  borrowsCorners = false,
}: MaterialLayersProps) {
  const optics = mergeOptics(materialDefaults, given);
  const svg = useRef<SVGSVGElement>(null);
  const isStarted = useStore(hasBeenIdle);
  const shape = useSurfaceShape(svg, radius, look, borrowsCorners, isStarted || borrowsCorners);
  const mapUrl = useDisplacementMap(shape, optics, isStarted);
  const bend = measureBend(shape, optics, bendPx);
  const filterRef = useBackdropFilter(optics, bend, mapUrl);
  useOpaqueWarning(svg, mapUrl !== undefined);

  const { width, height } = shape;
  const { margin } = bend;
  const rim = Math.min(Math.max(optics.specular, 0), 1.5);
  return (
    <>
      {optics.brightness !== 0 && (
        <span
          className="glass-veil"
          data-lg-layer=""
          style={{
            background: optics.brightness > 0 ? "#fff" : "#000",
            opacity: Math.min(1, Math.abs(optics.brightness)),
          }}
        />
      )}
      <span
        className="glass-rim"
        data-lg-layer=""
        style={{
          boxShadow: `inset 0 1px 0 rgba(255, 255, 255, ${(0.55 * rim).toFixed(3)}), inset 0 0 0 1px rgba(255, 255, 255, ${(0.12 * rim).toFixed(3)})`,
        }}
      />
      <svg ref={svg} className="glass-filter" data-lg-layer="" aria-hidden="true">
        <filter
          ref={filterRef}
          filterUnits="userSpaceOnUse"
          primitiveUnits="userSpaceOnUse"
          colorInterpolationFilters="sRGB"
          x={-margin}
          y={-margin}
          width={width + 2 * margin}
          height={height + 2 * margin}
        >
          {mapUrl && (
            <MaterialFilterChain
              displacement={bend.displacement}
              axisMatrix={bend.axisMatrix}
              dispersion={optics.dispersion}
              specular={optics.specular}
              hasRimLight={hasRimLight(optics)}
              width={width}
              height={height}
              mapUrl={mapUrl}
            />
          )}
        </filter>
      </svg>
    </>
  );
});

/** The displacement map of a surface as a data URL; absent during startup and while the surface has no size. */
function useDisplacementMap(
  surface: SurfaceShape,
  optics: ResolvedOptics,
  isStarted: boolean,
): string | undefined {
  const { mapSize } = optics;
  const generator = useMemo(() => createDisplacementMapGenerator(mapSize), [mapSize]);
  useEffect(() => () => generator.dispose(), [generator]);
  useEffect(() => {
    if (!isStarted) requestIdleCallback(() => hasBeenIdle.set(true), { timeout: IDLE_TIMEOUT_MS });
  }, [isStarted]);

  const shape: LensShape = {
    ...pickMapOptics(optics),
    lensHalfWidth: surface.width / 2,
    lensHalfHeight: surface.height / 2,
    borderRadius: surface.radius,
  };
  const key = JSON.stringify(shape);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key holds the whole shape.
  return useMemo(
    () => (isStarted && surface.width > 0 && surface.height > 0 ? generator.generate(shape) : undefined),
    [generator, key, isStarted],
  );
}

/** Warns in development, once per surface, about an opaque background. */
function useOpaqueWarning(layer: RefObject<Element | null>, isMeasured: boolean): void {
  const hasWarned = useRef(false);
  useEffect(() => {
    const surface = layer.current?.parentElement;
    if (!import.meta.env.DEV || !isMeasured || !surface || hasWarned.current) return;
    hasWarned.current = isOpaque(getComputedStyle(surface).backgroundColor);
    if (hasWarned.current) console.warn(WARNING);
  }, [layer, isMeasured]);
}

/** Painting a pixel gives the alpha of any color notation. */
function isOpaque(color: string): boolean {
  if (color === "rgba(0, 0, 0, 0)") return false;
  const canvas = Object.assign(document.createElement("canvas"), { width: 1, height: 1 });
  const context = canvas.getContext("2d");
  if (!context) return false;
  context.fillStyle = color;
  context.fillRect(0, 0, 1, 1);
  return context.getImageData(0, 0, 1, 1).data[3] === 255;
}
