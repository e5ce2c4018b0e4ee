import { createContext, useContext } from "react";

export interface TourControls {
  startTour: () => void;
  replayOnboarding: () => void;
}

/** The defaults do nothing; `OnboardingGate` provides the real ones. */
export const TourContext = createContext<TourControls>({ startTour: () => {}, replayOnboarding: () => {} });

export function useTourControls(): TourControls {
  return useContext(TourContext);
}
