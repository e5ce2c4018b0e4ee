/*
 * Pins the wording and tone of judgeLegSum at and just beyond its two limits, 4¢ and 12¢ away from
 * 100¢.
 */
import { expect, it } from "vitest";
import { judgeLegSum } from "./RelatedMarketsPanel";

// Both limits are exclusive: 104 is exactly 4¢ off and gets no explanation, and 112.00000000000001
// rounds to 12¢ off and stays "info".
it.each([
  { sum: 104, tone: "info", ending: "sits near 100¢." },
  {
    sum: 95.9,
    tone: "info",
    ending:
      "sits near 100¢ — this one is 4.1¢ off, meaning it is either mispriced or some legs are unpriced.",
  },
  {
    sum: 112.00000000000001,
    tone: "info",
    ending: "this one is 12.0¢ off, meaning it is either mispriced or some legs are unpriced.",
  },
  {
    sum: 112.5,
    tone: "warn",
    ending: "this one is 12.5¢ off, meaning it is either mispriced or some legs are unpriced.",
  },
])("judges a group that costs $sum¢", ({ sum, tone, ending }) => {
  const notice = judgeLegSum(5, sum);
  expect(notice.tone).toBe(tone);
  expect(notice.text).toContain(`The 5 legs sum to ${sum.toFixed(1)}¢. Exactly one wins`);
  expect(notice.text.endsWith(ending)).toBe(true);
});
