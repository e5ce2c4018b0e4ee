// @vitest-environment happy-dom
import { cleanup, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { PriceHistoryChart, type PriceHistoryChartProps } from "./PriceHistoryChart";

afterEach(cleanup);

/**
 * Every point has the same price, so only the times decide where the line breaks.
 */
const pointsAt = (...times: number[]) => times.map((t) => ({ t, p: 50 }));
const noTrades = [
  { t: 720, p: null },
  { t: 780, p: null },
];
/**
 * Each moment has a price from one venue only, so both lines contain nulls.
 */
const bothVenues = [
  { t: 0, p: 50, k: null },
  { t: 60, p: null, k: 52 },
];
const breaks = (text: string) =>
  `${text} in the line — periods with no trades. Nothing is drawn across them.`;

// The usual spacing is 60 s, so the 480 s between 120 and 600 exceed three times that and make one
// break. The two points without a price at the end are neighbours and add one more, not two. An
// overlay without data falls back to `points`, here to the empty state.
it.each<[PriceHistoryChartProps, string]>([
  [{ points: [] }, "No price history"],
  [{ points: [], overlay: { label: "Kalshi", data: [] } }, "No price history"],
  [{ points: pointsAt(0, 60, 120, 600, 660) }, breaks("1 break")],
  [{ points: [...pointsAt(0, 60, 120, 600, 660), ...noTrades] }, breaks("2 breaks")],
  [
    { points: [], overlay: { label: "Kalshi · FED", data: bothVenues } },
    "PolymarketKalshi · FEDBreaks in either line are periods that venue did not trade.",
  ],
])("says what its line can't show: %#", (props, text) => {
  const { container } = render(<PriceHistoryChart {...props} />);
  expect(container.textContent).toContain(text);
});

it("shows only marks that lie on its scale", () => {
  const markers = [
    { cents: 62, label: "your limit", tone: "neutral" },
    { cents: 250, label: "out of reach", tone: "bad" },
  ] as const;
  // The scale runs from 0 to 100 cents, so 62 sits at 62% of the height and 250 has no place on
  // it.
  render(<PriceHistoryChart points={pointsAt(0, 60)} markers={markers} />);
  expect(screen.getByText("your limit").parentElement?.style.bottom).toBe("62%");
  expect(screen.queryByText("out of reach")).toBeNull();
});
