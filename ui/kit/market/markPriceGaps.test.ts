/*
 * Checks where a price line is broken and when it may be extended to the current price.
 */
import { expect, it } from "vitest";
import { endInPrice, markPriceGaps } from "./markPriceGaps";

// In the first case the median is 60, so 480 exceeds 180 and the gap lands halfway, at 120 + 240 =
// 360. Exactly 180 is no break. Spacings of 60 and 180 take 180 as usual, and a median of 0 turns
// breaks off.
it.each([
  { name: "a pause of eight usual spacings", times: [0, 60, 120, 600, 660], gaps: [360] },
  { name: "spacings whose upper median is the longer one", times: [0, 60, 240], gaps: [] },
  { name: "a pause of exactly three spacings", times: [0, 60, 120, 300, 360], gaps: [] },
  { name: "two points", times: [0, 9000], gaps: [] },
  { name: "one moment", times: [5, 5, 5, 900], gaps: [] },
])("breaks the line for $name at $gaps", ({ times, gaps }) => {
  const marked = markPriceGaps(times.map((t) => ({ t, p: 50 })));
  expect(marked.filter(({ p }) => p === null).map(({ t }) => t)).toEqual(gaps);
  // The samples must all survive, with each gap in its place in time.
  expect(marked.map(({ t }) => t)).toEqual([...times, ...gaps].sort((a, b) => a - b));
});

// The samples lie at 0, 60 and 120, which allows 180 s. A price at 165 is added; one at 110
// replaces the sample at 120; one at 400 comes 280 s late and is left out.
it.each<[string, { t: number; p: number | null }, line: (number | null)[]]>([
  ["of a moment ago", { t: 165, p: 80 }, [10, 20, 30, 80]],
  ["older than the last sample", { t: 110, p: 80 }, [10, 20, 80]],
  ["after a break", { t: 400, p: 80 }, [10, 20, 30]],
  ["that nobody knows", { t: 165, p: null }, [10, 20, 30]],
])("a line ends in a price %s as far as it may", (_price, now, line) => {
  const points = [10, 20, 30].map((p, index) => ({ t: index * 60, p }));
  expect(endInPrice(points, now).map(({ p }) => p)).toEqual(line);
});
