import { type RefObject, useEffect, useRef } from "react";

const WARNING =
  "[glass] <Glass>: the wrapper's background is fully opaque, so it hides the refraction (no glass shows through). Give it an alpha (e.g. `bg-red-400/40` / `rgba(...,0.4)`). (An opaque `background-image` — a solid gradient or photo — hides it the same way.)";

/** Tells developers, once for each surface, about a background that hides the glass. */
export function useOpaqueWarning(layer: RefObject<Element | null>, isMeasured: boolean): void {
  const hasWarned = useRef(false);
  useEffect(() => {
    const surface = layer.current?.parentElement;
    if (!import.meta.env.DEV || !isMeasured || !surface || hasWarned.current) return;
    hasWarned.current = isOpaque(getComputedStyle(surface).backgroundColor);
    if (hasWarned.current) console.warn(WARNING);
  }, [layer, isMeasured]);
}

/** Colours come in many notations: painting one tells its opacity in all of them. */
function isOpaque(color: string): boolean {
  if (color === "rgba(0, 0, 0, 0)") return false;
  const canvas = Object.assign(document.createElement("canvas"), { width: 1, height: 1 });
  const context = canvas.getContext("2d");
  if (!context) return false;
  context.fillStyle = color;
  context.fillRect(0, 0, 1, 1);
  return context.getImageData(0, 0, 1, 1).data[3] === 255;
}
