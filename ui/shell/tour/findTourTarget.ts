/** The element that a step of the tour points at, unless it is hidden. */
export function findTourTarget(id: string): HTMLElement | null {
  const target = document.querySelector<HTMLElement>(`[data-tour="${id}"]`);
  return target?.checkVisibility?.() === false ? null : target;
}
