import { type RefObject, useLayoutEffect, useState } from "react";
import { readCornerRadius } from "../readCornerRadius";
import { findBackground } from "./findBackground";

interface MeasuredSurface {
  /** In px; 0 until measured. */
  width: number;
  height: number;
  /** The surface's own corner radius, or that of its content. */
  radius: number;
  /** The first opaque colour behind the surface. */
  background?: string;
}

/**
 * Follows the size of the element that a lens lies on, which may hold its content enlarged. A size that is
 * known spares a page with many lenses as many layouts.
 */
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
