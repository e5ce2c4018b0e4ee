/** Whether the user sees the middle of an element: it may be scrolled away, or lie under a bar. */
export function isInSight(element: Element): boolean {
  const { x, y, width, height } = element.getBoundingClientRect();
  // A switch is drawn by what stands around its input.
  const drawn = element.closest("label") ?? element;
  return drawn.contains(document.elementFromPoint(x + width / 2, y + height / 2));
}
