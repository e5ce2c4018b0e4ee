import { pageStorage } from "#ui/state/pageStorage";

const OFFERED_KEY = "tavrek.wendrel.tour.offered";

/** Whether this installation has offered the tour before. */
export function tourOffered(): boolean {
  return pageStorage.read(OFFERED_KEY) === "1";
}

export function markTourOffered(): void {
  pageStorage.write(OFFERED_KEY, "1");
}
