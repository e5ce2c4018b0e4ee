import { memo, useRef } from "react";
import { hasRimLight } from "../filter/hasRimLight";
import type { GlassOptics } from "../optics/glassOptics";
import { mergeOptics } from "../optics/mergeOptics";
import { MaterialFilterChain } from "./MaterialFilterChain";
import { materialDefaults } from "./materialDefaults";
import { measureBend } from "./measureBend";
import { useBackdropFilter } from "./useBackdropFilter";
import { useDisplacementMap } from "./useDisplacementMap";
import { useOpaqueWarning } from "./useOpaqueWarning";
import { useSurfaceShape } from "./useSurfaceShape";

interface MaterialLayersProps {
  optics?: GlassOptics;
  /** Bends the backdrop by this many px whatever the surface's size, instead of by `strength`. */
  bendPx?: number;
  /** Corner radius in px, where the element around doesn't show it. */
  radius?: number;
  /** What else the corners of the element around depend on. */
  look?: string;
  /** For want of corners of its own, the element around takes those of its content. */
  borrowsCorners?: boolean;
}

/**
 * Makes glass of the element it is put into, after its content: frosts and bends what lies behind and lights
 * the rim. Rendered apart from the content, so that a surface that changes often costs no more glass.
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
  const shape = useSurfaceShape(svg, radius, look, borrowsCorners);
  const mapUrl = useDisplacementMap(shape, optics);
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
