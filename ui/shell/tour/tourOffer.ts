const OFFERED_KEY = "tavrek.wendrel.tour.offered";

/** Whether this installation has offered the tour before. */
export function tourOffered(): boolean {
  try {
    return localStorage.getItem(OFFERED_KEY) === "1";
  } catch {
    return false;
  }
}

export function markTourOffered(): void {
  try {
    localStorage.setItem(OFFERED_KEY, "1");
  } catch {
    // The tour is offered once more.
  }
}
