const SNAP_DISTANCE = 0.002;

/** Closes a share of the gap, and arrives for good once little is left: what has arrived isn't laid out again. */
export function approach(current: number, goal: number, share: number): number {
  const next = current + (goal - current) * Math.min(1, share);
  return Math.abs(goal - next) < SNAP_DISTANCE ? goal : next;
}
