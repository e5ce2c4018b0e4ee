/** Whether the user sees the middle of an element: it may be scrolled away, or lie under a bar. */
export function isInSight(element: Element): boolean {
  const { x, y, width, height } = element.getBoundingClientRect();
  return document.elementFromPoint(x + width / 2, y + height / 2) === element;
}
