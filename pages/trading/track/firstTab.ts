import { useEffect } from "react";
import type { TrackTab } from "./trackTabs";

let requestedTab: TrackTab | null = null;

/** Chooses the tab for the next visit to Track only. */
export function requestTrackTab(tab: TrackTab): void {
  requestedTab = tab;
}

export function useFirstTab(): TrackTab {
  useEffect(() => {
    requestedTab = null;
  }, []);
  return requestedTab ?? "positions";
}
