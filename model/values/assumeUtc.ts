const TIME_WITHOUT_ZONE = /[T ]\d\d:\d\d(:[\d.]+)?$/;

/** The engine stamps forecasts in UTC, with or without saying so; `Date` would take a bare time as local. */
export function assumeUtc(time: string): string {
  return TIME_WITHOUT_ZONE.test(time) ? `${time.replace(" ", "T")}Z` : time;
}
