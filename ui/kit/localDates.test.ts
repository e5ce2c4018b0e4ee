/*
 * Loads the formatters afresh under an `Intl` that forces one locale, then checks that a
 * right-to-left date comes wrapped in Unicode isolation marks.
 */
import { afterEach, expect, it, vi } from "vitest";

const { DateTimeFormat } = Intl;

afterEach(() => vi.unstubAllGlobals());

/** The formatters ask for the locale of the system when they are loaded. */
async function loadFormatters(locale: string) {
  // Without the reset, the second locale would get the module already evaluated for the first.
  vi.resetModules();
  // The members of `Intl` are not enumerable, so the spread alone would leave out `NumberFormat`.
  vi.stubGlobal("Intl", {
    ...Intl,
    NumberFormat: Intl.NumberFormat,
    DateTimeFormat: class extends DateTimeFormat {
      constructor(_locale: undefined, options: Intl.DateTimeFormatOptions) {
        super(locale, options);
      }
    },
  });
  return import("./formatters");
}

it("keeps Arabic and Hebrew dates apart from the English text around them", async () => {
  for (const locale of ["ar-EG", "he-IL"]) {
    const { formatDateTime } = await loadFormatters(locale);
    expect(formatDateTime(new Date(2026, 0, 5).getTime())).toMatch(/^\u2068.+\u2069$/);
  }
});
