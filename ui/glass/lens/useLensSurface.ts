import { type RefObject, useLayoutEffect, useState } from "react";
import { readCornerRadius } from "../readCornerRadius";

interface MeasuredSurface {
  /** In px; 0 until measured. */
  width: number;
  height: number;
  /** The surface's own corner radius, or that of its content. */
  radius: number;
  /** The first opaque color behind the surface. */
  background?: string;
}

/** Colors above this alpha count as opaque. */
const OPAQUE = 0.95;

/** Tracks the size of a lens's surface. Passing a known size avoids a forced layout per lens. */
export function useLensSurface(
  root: RefObject<HTMLElement | null>,
  knownSize: { width: number; height: number } | undefined,
  needsBackground: boolean,
  enlargesContent: boolean,
): MeasuredSurface {
  const [surface, setSurface] = useState<MeasuredSurface>({ width: 0, height: 0, radius: 0 });
  const isKnown = knownSize !== undefined;
  const isEnlarged = enlargesContent && surface.width > 0;

  useLayoutEffect(() => {
    const element = root.current;
    if (!element || isKnown) return;
    const content = isEnlarged ? element.querySelector<HTMLElement>(".glass-lens-enlarged") : null;
    const measure = () => {
      const width = element.offsetWidth;
      const height = (content ?? element).offsetHeight;
      setSurface((last) =>
        last.width === width && last.height === height
          ? last
          : {
              width,
              height,
              radius: readCornerRadius(element) || readContentRadius(element),
              background: needsBackground ? findBackground(element) : undefined,
            },
      );
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    if (content) observer.observe(content);
    return () => observer.disconnect();
  }, [root, isKnown, needsBackground, isEnlarged]);

  return knownSize ? { ...surface, ...knownSize } : surface;
}

function readContentRadius(root: HTMLElement): number {
  const content = root.querySelector(":is(.glass-lens-content, .glass-lens-picture) > *");
  return content ? readCornerRadius(content) : 0;
}

/** The nearest opaque background color behind an element. */
function findBackground(element: HTMLElement): string | undefined {
  for (let ancestor = element.parentElement; ancestor; ancestor = ancestor.parentElement) {
    const color = getComputedStyle(ancestor).backgroundColor;
    if (readOpacity(color) > OPAQUE) return color;
  }
}

/** Computed colors read `rgba(1, 2, 3, 0.4)` or `color(srgb 1 0 0 / 0.4)`. */
function readOpacity(color: string): number {
  if (color === "transparent") return 0;
  const opacity = color.match(/^rgba\(.*,\s*([\d.]+)\)$/) ?? color.match(/\/\s*([\d.]+)\)$/);
  return opacity ? Number(opacity[1]) : 1;
}
