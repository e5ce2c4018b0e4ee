import type { Maybe } from "#model/engine/maybe";
import { missingMark } from "#ui/kit/formatters";

/** 03-04 05:06. Cut from the text, so the time stays in the zone that it was sent in. */
export function formatIsoMinute(time: Maybe<string>): string {
  return time ? String(time).replace("T", " ").slice(5, 16) : missingMark;
}
