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
 * Follows the size and the corners of the element around a layer. `look` names what else its corners depend on:
 * they are read again when it changes. An element that `borrows` takes the corners of its content for want of
 * its own.
 */
export function useSurfaceShape(
  layer: RefObject<Element | null>,
  radius: number | undefined,
  look: string,
  borrows: boolean,
): SurfaceShape {
  const [shape, setShape] = useState(UNMEASURED);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another look may bring other corners.
  useLayoutEffect(() => {
    const surface = layer.current?.parentElement;
    if (!surface) return;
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
      corners?.giveBack();
    };
  }, [layer, radius, look, borrows]);

  return shape;
}

/** Rounds a surface without round corners of its own like its first content element. */
function borrowCorners(surface: HTMLElement) {
  let borrowed = "";
  const giveBack = () => {
    if (borrowed && surface.style.borderRadius === borrowed) surface.style.borderRadius = "";
    borrowed = "";
  };
  return {
    giveBack,
    measure(): number {
      giveBack();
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
