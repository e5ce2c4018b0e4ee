/** At a scale of 1. */
export interface LabelSpacing {
  across: number;
  along: number;
  /** How far a label gives way: downwards when positive. */
  step: number;
}

/** Sorts the labels, and moves each one past those before it that it would cover. */
export function spreadLabels(
  labels: { x: number; y: number }[],
  { across, along, step }: LabelSpacing,
  u: number,
): void {
  labels.sort((a, b) => (a.y - b.y) * step);
  for (const label of labels) {
    for (const earlier of labels) {
      if (earlier === label) break;
      const isNear = Math.abs(label.x - earlier.x) < across * u && Math.abs(label.y - earlier.y) < along * u;
      if (isNear) label.y = earlier.y + step * u;
    }
  }
}
