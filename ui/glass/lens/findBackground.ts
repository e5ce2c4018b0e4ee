/** Of a colour with more opacity than this nothing shines through. */
const OPAQUE = 0.95;

/** The first colour behind an element that hides what is behind it. */
export function findBackground(element: HTMLElement): string | undefined {
  for (let ancestor = element.parentElement; ancestor; ancestor = ancestor.parentElement) {
    const color = getComputedStyle(ancestor).backgroundColor;
    if (readOpacity(color) > OPAQUE) return color;
  }
}

/** Computed colours read `rgba(1, 2, 3, 0.4)` or `color(srgb 1 0 0 / 0.4)`. */
function readOpacity(color: string): number {
  if (color === "transparent") return 0;
  const opacity = color.match(/^rgba\(.*,\s*([\d.]+)\)$/) ?? color.match(/\/\s*([\d.]+)\)$/);
  return opacity ? Number(opacity[1]) : 1;
}
