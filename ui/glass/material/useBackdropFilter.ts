import { type RefObject, useId, useLayoutEffect, useRef } from "react";
import type { ResolvedOptics } from "../optics/glassOptics";
import type { Bend } from "./measureBend";
import { useBackdropSvgFilters } from "./useBackdropSvgFilters";

/**
 * Lays the filter, whose reference it returns, over what is behind the element around the filter's SVG. The
 * engine keeps the picture of a filter it knows: every change gives the filter a new name.
 */
export function useBackdropFilter(
  { frost, saturate, dispersion, specular }: ResolvedOptics,
  { displacement, axisMatrix }: Bend,
  mapUrl: string | undefined,
): RefObject<SVGFilterElement | null> {
  const surfaceId = useId();
  const version = useRef(0);
  const filter = useRef<SVGFilterElement>(null);
  const isRefracting = useBackdropSvgFilters();

  // biome-ignore lint/correctness/useExhaustiveDependencies: they change the filter's content.
  useLayoutEffect(() => {
    const surface = filter.current?.ownerSVGElement?.parentElement;
    // A style written before all surfaces are measured would cost a layout for each of them.
    if (!filter.current || !surface || !mapUrl) return;
    filter.current.id = `lg-mat-${surfaceId}-v${++version.current}`;
    const steps = describeFrost(frost, saturate);
    if (isRefracting) steps.push(`url(#${filter.current.id})`);
    setBackdropFilter(surface, steps.join(" ") || "none");
    return () => setBackdropFilter(surface, "");
  }, [surfaceId, isRefracting, frost, saturate, dispersion, specular, displacement, axisMatrix, mapUrl]);

  return filter;
}

function describeFrost(frost: number, saturate = 1): string[] {
  const steps: string[] = [];
  if (frost > 0) steps.push(`blur(${frost}px)`);
  if (saturate !== 1) steps.push(`saturate(${saturate})`);
  return steps;
}

function setBackdropFilter(surface: HTMLElement, value: string): void {
  surface.style.setProperty("backdrop-filter", value);
  surface.style.setProperty("-webkit-backdrop-filter", value);
}
