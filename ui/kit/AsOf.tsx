import { createDateFormat, formatDateTime } from "./formatters";

const clockFormat = createDateFormat({ hour: "2-digit", minute: "2-digit" });

/** The time of figures that may be outdated; nothing while they are current. */
export function AsOf({ at }: { at: number | null }) {
  if (at === null) return null;
  const isToday = new Date(at).toDateString() === new Date().toDateString();
  return <span className="tavrek-asof">as of {isToday ? clockFormat.format(at) : formatDateTime(at)}</span>;
}
