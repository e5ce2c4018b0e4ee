import type { Maybe } from "#model/engine/maybe";
import { assumeUtc } from "#model/values/assumeUtc";

/** 0 for what isn't a time, so that it sorts as the oldest. */
export function parseTimeMs(time: Maybe<string>): number {
  return (typeof time === "string" && Date.parse(assumeUtc(time))) || 0;
}
