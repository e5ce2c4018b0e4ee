import { type MouseEvent, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { joinClasses } from "#ui/glass/joinClasses";
import { useFocusInside } from "#ui/kit/dialogs/useFocusInside";
import type { PageId } from "../pages/pageIds";
import { findTourTarget } from "./findTourTarget";
import { TourCard } from "./TourCard";
import { type TourStep, tourSteps } from "./tourSteps";
import { useTourPlace } from "./useTourPlace";
import "./tour.css";

export interface TourOverlayProps {
  open: boolean;
  onClose: () => void;
  onNavigate: (page: PageId) => void;
  steps?: readonly TourStep[];
}

/** Elements that Enter presses. */
const CONTROLS = "button, a, input, textarea, select";

/** Walks through the window as it is: each step points at an element with its `data-tour` mark. */
export function TourOverlay({ open, steps = tourSteps, ...actions }: TourOverlayProps) {
  return open ? createPortal(<OpenTour steps={steps} {...actions} />, document.body) : null;
}

interface OpenTourProps {
  steps: readonly TourStep[];
  onClose: () => void;
  onNavigate: (page: PageId) => void;
}

function OpenTour({ steps, onClose, onNavigate }: OpenTourProps) {
  const card = useRef<HTMLDivElement>(null);
  const { walk, goForward, goBack } = useTourWalk(steps, onClose);
  const step = walk?.step;
  const place = useTourPlace(step, card);
  useTourKeys({ goForward, goBack, onClose });

  useFocusInside(card);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each step is read anew.
  useEffect(() => card.current?.focus({ preventScroll: true }), [step]);

  if (!walk) return null;
  const pressBeside = (event: MouseEvent) => {
    event.preventDefault();
    card.current?.focus({ preventScroll: true });
  };
  return (
    <div className="tavrek-tour">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only keeps presses from what lies below. */}
      <div className={joinClasses("tavrek-tour-shade", !place && "is-dark")} onMouseDown={pressBeside}>
        {place && <div className="tavrek-tour-spotlight" style={place.spotlight} />}
      </div>
      <TourCard
        ref={card}
        step={walk.step}
        number={walk.shown.indexOf(walk.step) + 1}
        count={walk.shown.length}
        place={place?.popover}
        onOpenPage={(page) => {
          onNavigate(page);
          goForward();
        }}
        onBack={goBack}
        onNext={goForward}
        onClose={onClose}
      />
    </div>
  );
}

interface TourKeyActions {
  goForward: () => void;
  goBack: () => void;
  onClose: () => void;
}

/** The keyboard belongs to the tour: shortcuts would work on an interface that nobody can reach. */
function useTourKeys({ goForward, goBack, onClose }: TourKeyActions): void {
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    // The card's focus trap needs this key.
    if (event.key === "Tab") return;
    event.stopImmediatePropagation();
    if (event.key === "Enter" && event.target instanceof Element && event.target.closest(CONTROLS)) return;
    const action = { Escape: onClose, ArrowRight: goForward, ArrowLeft: goBack, Enter: goForward }[event.key];
    if (!action) return;
    event.preventDefault();
    action();
  });

  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKey(event);
    window.addEventListener("keydown", listener, true);
    return () => window.removeEventListener("keydown", listener, true);
  }, []);
}

type Direction = 1 | -1;

interface TourWalk {
  step: TourStep;
  /** Of the last move. */
  direction: Direction;
  /** The steps that had something to point at when this one was reached. */
  shown: TourStep[];
}

/** Where the tour is. It passes by every step whose target isn't on screen, and ends after the last. */
function useTourWalk(steps: readonly TourStep[], onClose: () => void) {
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
