/*
 * Keeps the spotlight and the card at the current step's target. A new step first scrolls its
 * target into view and then measures, because scrolling moves the box; later scrolls and resizes
 * measure again, at most once a frame. The first measurement runs in a layout effect, so a step
 * with a target isn't painted at the old place.
 */
import { type RefObject, useLayoutEffect, useState } from "react";
import { findTourTarget } from "./findTourTarget";
import { type Box, type PopoverPlace, placeTourPopover } from "./placeTourPopover";
import { scrollIntoScrollParent } from "./scrollIntoScrollParent";
import type { TourStep } from "./tourSteps";

export interface TourPlace {
  spotlight: Box;
  popover: PopoverPlace;
}

const SPOTLIGHT_MARGIN_PX = 4;
/** Until the card can be measured. */
const USUAL_WIDTH_PX = 320;
const USUAL_HEIGHT_PX = 200;

/** Brings the step's target into view, and follows it while the window scrolls or changes its size. */
export function useTourPlace(
  step: TourStep | undefined,
  card: RefObject<HTMLElement | null>,
): TourPlace | null {
  const [place, setPlace] = useState<TourPlace | null>(null);

  useLayoutEffect(() => {
    const target = step && findTourTarget(step.id);
    if (!target) return;
    scrollIntoScrollParent(target);
    const measure = () => setPlace(placeTour(step, card.current));
    measure();

    let frame = 0;
    const measureInNextFrame = () => {
      // The id of a requested frame is never 0, so 0 means that none is waiting, and a burst of
      // events shares one measurement.
      frame ||= requestAnimationFrame(() => {
        frame = 0;
        measure();
      });
    };
    const followResize = () => {
      scrollIntoScrollParent(target);
      measureInNextFrame();
    };
    window.addEventListener("resize", followResize);
    // Scroll events of an inner container don't bubble; capturing lets the window hear them.
    window.addEventListener("scroll", measureInNextFrame, true);
    return () => {
      cancelAnimationFrame(frame);
      window.removeEventListener("resize", followResize);
      window.removeEventListener("scroll", measureInNextFrame, true);
    };
  }, [step, card]);

  return place;
}

function placeTour({ id, prefer }: TourStep, card: HTMLElement | null): TourPlace | null {
  // Looked up again for each measurement, as the interface may have replaced the element since.
  const target = findTourTarget(id)?.getBoundingClientRect();
  if (!target) return null;
  const spotlight = {
    top: target.top - SPOTLIGHT_MARGIN_PX,
    left: target.left - SPOTLIGHT_MARGIN_PX,
    width: target.width + 2 * SPOTLIGHT_MARGIN_PX,
    height: target.height + 2 * SPOTLIGHT_MARGIN_PX,
  };
  // A size of 0 falls back to the usual one too.
  const cardSize = {
    width: card?.offsetWidth || USUAL_WIDTH_PX,
    height: card?.offsetHeight || USUAL_HEIGHT_PX,
  };
  const windowSize = { width: window.innerWidth, height: window.innerHeight };
  return { spotlight, popover: placeTourPopover(spotlight, cardSize, windowSize, prefer) };
}
