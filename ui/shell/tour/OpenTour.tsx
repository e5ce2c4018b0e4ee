/*
 * Runs an open tour: one card at a time, a spotlight on the step's target, and a cover over the
 * rest of the window. The current step comes from `useTourWalk` and drives both the place and the
 * focus; buttons and keys share the same `goForward`, `goBack` and `onClose`. The card's ref is
 * shared too, for placing it and for keeping the focus inside.
 */
import { type MouseEvent, useEffect, useRef } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { useFocusInside } from "#ui/kit/dialogs/useFocusInside";
import type { PageId } from "../pages/pageIds";
import { TourCard } from "./TourCard";
import type { TourStep } from "./tourSteps";
import { useTourKeys } from "./useTourKeys";
import { useTourPlace } from "./useTourPlace";
import { useTourWalk } from "./useTourWalk";
import "./tour.css";

export interface OpenTourProps {
  steps: readonly TourStep[];
  onClose: () => void;
  onNavigate: (page: PageId) => void;
}

export function OpenTour({ steps, onClose, onNavigate }: OpenTourProps) {
  const card = useRef<HTMLDivElement>(null);
  const { walk, goForward, goBack } = useTourWalk(steps, onClose);
  const step = walk?.step;
  const place = useTourPlace(step, card);
  useTourKeys({ goForward, goBack, onClose });

  useFocusInside(card);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each step is read anew.
  useEffect(() => card.current?.focus({ preventScroll: true }), [step]);

  // Has to stay below the hooks, which React must call in the same order at every render.
  if (!walk) return null;
  const pressBeside = (event: MouseEvent) => {
    // Cancelling the press keeps the browser from moving the focus to whatever was hit; the card
    // takes it back instead.
    event.preventDefault();
    card.current?.focus({ preventScroll: true });
  };
  return (
    <div className="tavrek-tour">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only keeps presses from what lies below. */}
      <div className={joinClasses("tavrek-tour-cover", !place && "is-dark")} onMouseDown={pressBeside} />
      {place && <div className="tavrek-tour-spotlight" style={place.spotlight} />}
      <TourCard
        ref={card}
        step={walk.step}
        number={walk.shown.indexOf(walk.step) + 1}
        count={walk.shown.length}
        place={place?.popover}
        onOpenPage={(page) => {
          // Opening the page also completes the step, so the user needn't press Next afterwards.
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
