import { type RefObject, useLayoutEffect, useState } from "react";
import { readCornerRadius } from "../readCornerRadius";

/** In px; all 0 until measured. */
export interface SurfaceShape {
  width: number;
  height: number;
  radius: number;
}

const UNMEASURED: SurfaceShape = { width: 0, height: 0, radius: 0 };

/**
 * Tracks the size and corner radius of a layer's parent, as soon as it `isNeeded`; the radius is read again when
 * `look` changes. With `borrows`, a parent without a radius takes that of its first child.
 */
export function useSurfaceShape(
  layer: RefObject<Element | null>,
  radius: number | undefined,
  look: string,
  borrows: boolean,
  isNeeded: boolean,
): SurfaceShape {
  const [shape, setShape] = useState(UNMEASURED);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another look may bring other corners.
  useLayoutEffect(() => {
    const surface = layer.current?.parentElement;
    if (!surface || !isNeeded) return;
    const corners = borrows ? borrowCorners(surface) : null;
    const measure = () => {
      const measured = {
        width: surface.offsetWidth,
        height: surface.offsetHeight,
        radius: radius ?? corners?.measure() ?? readCornerRadius(surface),
      };
      setShape((last) => (isSameShape(last, measured) ? last : measured));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(surface);
    return () => {
      observer.disconnect();
      corners?.restore();
    };
  }, [layer, radius, look, borrows, isNeeded]);

  return shape;
}

/** Rounds a surface without round corners of its own like its first content element. */
function borrowCorners(surface: HTMLElement) {
  let borrowed = "";
  const restore = () => {
    if (borrowed && surface.style.borderRadius === borrowed) surface.style.borderRadius = "";
    borrowed = "";
  };
  return {
    restore,
    measure(): number {
      restore();
      const own = readCornerRadius(surface);
      const content = own > 0 ? null : surface.querySelector(":scope > :not([data-lg-layer])");
      if (!content) return own;
      const radius = readCornerRadius(content);
      if (radius > 0) {
        borrowed = `${radius}px`;
        surface.style.borderRadius = borrowed;
      }
      return radius;
    },
  };
}

function isSameShape(left: SurfaceShape, right: SurfaceShape): boolean {
  return left.width === right.width && left.height === right.height && left.radius === right.radius;
}
