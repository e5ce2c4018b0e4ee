/** The overshoot of something dragged past its end: diminishing, and never above `limit`. */
export function rubberBand(overshoot: number, limit: number, range: number): number {
  const pull = range > 0 ? Math.min(overshoot / range, 1) : 1;
  return limit * (1 - (1 - pull) ** 3);
}
