/**
 * Formats times for question texts in English and UTC, so the wording does not depend on the
 * machine's language or time zone.
 */
const DAY = new Intl.DateTimeFormat("en-US", { month: "long", day: "numeric", timeZone: "UTC" });
const MONTH = new Intl.DateTimeFormat("en-US", { month: "long", timeZone: "UTC" });
const CLOCK = new Intl.DateTimeFormat("en-US", { hour: "numeric", minute: "2-digit", timeZone: "UTC" });

/** "January 14" */
export function formatDay(at: number): string {
  return DAY.format(at);
}

/** "January" */
export function formatMonth(at: number): string {
  return MONTH.format(at);
}

/** "2:15PM" */
export function formatClock(at: number): string {
  // Some runtimes put a narrow no-break space before AM or PM; \s matches that one too.
  return CLOCK.format(at).replace(/\s/g, "");
}
