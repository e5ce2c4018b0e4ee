/** The computed top left radius of an element, in px. */
export function readCornerRadius(element: Element): number {
  const radius = getComputedStyle(element).borderTopLeftRadius;
  const length = Number.parseFloat(radius) || 0;
  return radius.includes("%") ? (length / 100) * element.clientWidth : length;
}
