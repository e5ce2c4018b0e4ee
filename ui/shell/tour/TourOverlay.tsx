import { createPortal } from "react-dom";
import type { PageId } from "../pages/pageIds";
import { OpenTour } from "./OpenTour";
import { type TourStep, tourSteps } from "./tourSteps";

export interface TourOverlayProps {
  open: boolean;
  onClose: () => void;
  onNavigate: (page: PageId) => void;
  steps?: readonly TourStep[];
}

/** Walks through the window as it is: each step points at an element with its `data-tour` mark. */
export function TourOverlay({ open, steps = tourSteps, ...actions }: TourOverlayProps) {
  return open ? createPortal(<OpenTour steps={steps} {...actions} />, document.body) : null;
}
