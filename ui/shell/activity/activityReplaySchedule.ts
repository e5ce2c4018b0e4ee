import type { ActivityRecord } from "./activityEvents";

/** How far back a view that opens late replays what it missed. */
export const activityReplayWindowMs = 180_000;

export interface ReplayedRecord {
  rec: ActivityRecord;
  delayMs: number;
}

/** Spreads the newest records over the time after a view's start, oldest first. */
export function activityReplaySchedule(
  records: readonly ActivityRecord[],
  { firstMs = 600, beatMs = 1400, max = 12 } = {},
): ReplayedRecord[] {
  return [...records]
    .sort((a, b) => a.at - b.at || a.seq - b.seq)
    .slice(Math.max(0, records.length - max))
    .map((rec, index) => ({ rec, delayMs: firstMs + index * beatMs }));
}
