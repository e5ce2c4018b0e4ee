/*
 * Tells a `RecordList` how to identify, date and limit positions and signals. Both kinds are dated
 * through `firstTime`, so a record without a readable date counts as 1970 and sorts last.
 */
import { listLimits } from "#model/bridge/openingRequests";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { signalKey } from "#model/engine/signalKey";
import type { ListRules } from "./recordList";

export const positionRules: ListRules<BotPosition> = {
  keyOf: ({ id }) => id,
  // The order is the priority: a readable `lastUpdated` wins even over a later `createdAt`.
  timeOf: ({ lastUpdated, resolvedAt, createdAt }) => firstTime(lastUpdated, resolvedAt, createdAt),
  max: listLimits.positions,
};

export const signalRules: ListRules<SignalRecord> = {
  keyOf: signalKey,
  timeOf: ({ createdAt }) => firstTime(createdAt),
  max: listLimits.signals,
};

/** The first that reads as a date, in milliseconds since the epoch; 0 when none does. */
export function firstTime(...dates: (string | null | undefined)[]): number {
  for (const date of dates) {
    // An empty string counts as missing.
    const time = date ? Date.parse(date) : Number.NaN;
    if (!Number.isNaN(time)) return time;
  }
  return 0;
}
