import { createContext, useContext } from "react";

export interface TourControls {
  startTour: () => void;
  replayOnboarding: () => void;
}

/** The onboarding gate provides those that work. */
export const TourContext = createContext<TourControls>({ startTour: () => {}, replayOnboarding: () => {} });

export function useTourControls(): TourControls {
  return useContext(TourContext);
}
