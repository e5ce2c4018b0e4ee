import { useLayoutEffect, useState } from "react";
import { findTourTarget } from "./findTourTarget";
import type { TourStep } from "./tourSteps";

type Direction = 1 | -1;

interface TourWalk {
  step: TourStep;
  /** Of the last move. */
  direction: Direction;
  /** The steps that had something to point at when this one was reached. */
  shown: TourStep[];
}

/** Where the tour is. It passes by every step whose target isn't on screen, and ends after the last. */
export function useTourWalk(steps: readonly TourStep[], onClose: () => void) {
  const [walk, setWalk] = useState(() => walkFrom(steps, 0, 1));

  const move = (direction: Direction): boolean => {
    const next = walk && walkFrom(steps, steps.indexOf(walk.step) + direction, direction);
    if (next) setWalk(next);
    return next !== null;
  };

  // At every render: what the application does meanwhile may take the target away.
  useLayoutEffect(() => {
    if (walk && findTourTarget(walk.step.id)) return;
    if (!walk || !move(walk.direction)) onClose();
  });

  return {
    walk,
    goForward: () => {
      if (!move(1)) onClose();
    },
    goBack: () => void move(-1),
  };
}

/** The first step with a target, from a place in the list onwards. */
function walkFrom(steps: readonly TourStep[], from: number, direction: Direction): TourWalk | null {
  const shown = steps.filter(({ id }) => findTourTarget(id));
  const step =
    direction === 1
      ? shown.find((candidate) => steps.indexOf(candidate) >= from)
      : shown.findLast((candidate) => steps.indexOf(candidate) <= from);
  return step ? { step, direction, shown } : null;
}
