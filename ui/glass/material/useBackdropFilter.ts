import { type RefObject, useId, useLayoutEffect, useRef, useSyncExternalStore } from "react";
import type { ResolvedOptics } from "../optics/glassOptics";
import type { Bend } from "./measureBend";

const CHROMIUM = /(Chrome|Chromium|Edg)\//;
/** Browsers that name Chromium in their user agent but run another engine. */
const OTHER_ENGINE = /CriOS|EdgiOS|FxiOS|OPiOS|iPhone|iPad|iPod/;

/**
 * Applies an SVG filter as the backdrop filter of the SVG's parent, and returns the filter's ref. The browser caches
 * a filter's output by its id, so each change gets a new one.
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

/** Whether this browser supports SVG filters in `backdrop-filter`. */
function useBackdropSvgFilters(): boolean {
  return useSyncExternalStore(neverChanges, appliesBackdropSvgFilters, () => false);
}

function appliesBackdropSvgFilters(): boolean {
  return (
    "userAgentData" in navigator ||
    (CHROMIUM.test(navigator.userAgent) && !OTHER_ENGINE.test(navigator.userAgent))
  );
}

function neverChanges(): () => void {
  return () => {};
}
