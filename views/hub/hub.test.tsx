// @vitest-environment happy-dom
import { act, cleanup, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { ScannerStats } from "#model/engine/ledger";
import { wait } from "#ui/kit/testing/userActions";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { makeAccount, makePosition, makeSettled } from "../kit/testing/fixtures";
import { EquityPanel, HourlyPanel, ScannerPanel } from "./figurePanels";
import { hotMarkets, pnlPerHour, sessionEquity } from "./hubFigures";
import { HotMarketsPanel, LatestSignalsPanel, LatestTradesPanel } from "./listPanels";
import { useSessionPots } from "./useSessionPots";

// Runs after failed tests too, so the fake clock of one test can't stop the timers of the next.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * A fixed moment that is handed to the functions as their "now", which makes ages exact to the
 * minute.
 */
const NOW = Date.parse("2026-03-01T12:00:00Z");
const minutesAgo = (minutes: number) => new Date(NOW - minutes * 60_000).toISOString();

/**
 * The ages sit on the edges. 59 minutes is hour 0 and 60 is hour 1; 719 is still hour 11, the
 * first bar, while 720 is hour 12 and has no bar. 1441 minutes is just past the day of the hot
 * markets. The last position isn't settled, so its 900 may appear in no sum.
 */
const positions = [
  makeSettled(1, 25, { resolvedAt: minutesAgo(59), ticker: "a", title: "newest" }),
  makeSettled(2, -40, { resolvedAt: minutesAgo(60), ticker: "b" }),
  makeSettled(3, 2, { resolvedAt: minutesAgo(719), ticker: "a", outcomeCorrect: null }),
  makeSettled(4, -1, { resolvedAt: minutesAgo(720), ticker: "a" }),
  makeSettled(5, 500, { resolvedAt: minutesAgo(1441), ticker: "c" }),
  makePosition(6, { pnlUsd: 900, resolvedAt: minutesAgo(1) }),
];

// Market "a" adds up to 25 + 2 − 1 = 26, and its result without an outcome is neither win nor
// loss. Market "b" comes first because 40 is more than 26 once the sign is ignored.
it("sums what settled by the hour and by the market", () => {
  const { bars, isPaper } = pnlPerHour(positions, NOW);
  expect(bars.map(({ value }) => value)).toEqual([2, 0, 0, 0, 0, 0, 0, 0, 0, 0, -40, 25]);
  expect(isPaper).toBe(false);
  expect(hotMarkets(positions, NOW).markets).toMatchObject([
    { ticker: "b", pnlUsd: -40 },
    { ticker: "a", title: "newest", wins: 1, losses: 1, pnlUsd: 26 },
  ]);
});

it("never adds simulated results to real ones, and marks them where they stand alone", () => {
  const simulated = makeSettled(7, 300, { status: "dry_run", resolvedAt: minutesAgo(5), ticker: "d" });
  const canceled = makePosition(8, { status: "canceled", resolved: true, resolvedAt: minutesAgo(5) });
  expect(pnlPerHour([simulated, ...positions], NOW)).toEqual(pnlPerHour(positions, NOW));
  expect(hotMarkets([simulated, ...positions], NOW)).toEqual(hotMarkets(positions, NOW));
  // The canceled order is real and resolved but brought no result, so it must not push the
  // simulated one out.
  const alone = hotMarkets([simulated, canceled], NOW);
  expect([alone.isPaper, alone.markets[0]?.pnlUsd]).toEqual([true, 300]);
});

// The minute of lead decides the first two cases. A start 9 minutes ago reaches back to the point
// at 10. A start 6 minutes ago reaches back to 7, where the amount is null, so one point is left
// and the whole series is drawn. An unknown start gives the whole series as well.
it.each([
  [minutesAgo(9), [10, 5]],
  [minutesAgo(6), [30, 10, 5]],
  [null, [30, 10, 5]],
])("draws the equity of a session that began at %s", (startedAt, minutes) => {
  // Each amount equals its age in minutes, so the expected lists read as the points that were
  // kept.
  const series = [30, 10, 7, 5].map((ago) => ({ at: minutesAgo(ago), totalUsd: ago === 7 ? null : ago }));
  expect(sessionEquity(series, startedAt).map(({ totalUsd }) => totalUsd)).toEqual(minutes);
});

it("shows no zeros for a stopped engine, waits for nothing from it, and says what could not be read", async () => {
  // The answers hold real zeros, so a panel that showed them for a stopped engine would be caught
  // below.
  const scanner = { total: 0, sent: 0, resolved: 0, winRate: 0 };
  const data = {
    account: async () => makeAccount({ openCount: 0 }),
    scannerStats: async () => ({ whales: scanner, momentum: scanner, marketsTracked: 0 }) as ScannerStats,
    positions: () => Promise.reject(new Error("The ledger is locked.")),
    signals: async () => [],
    pnlSeries: async () => [],
  };
  await renderInApp(
    <>
      <EquityPanel />
      <HourlyPanel />
      <ScannerPanel pots={null} />
      <LatestSignalsPanel />
      <LatestTradesPanel />
    </>,
    { backend: { status: "stopped" }, answers: { data } },
  );
  // The `^` belongs to the zero alone: texts that begin with 0 are refused, the other words
  // anywhere in a text.
  expect(screen.queryAllByText(/^0|no (trades|signals) yet|Loading|collecting/)).toEqual([]);
  screen.getByText(/The ledger is locked/);
});

// Two simulated trades of three get a mark each in their rows. Three of three share a single one
// in the header.
it.each([
  ["each simulated trade among real ones", [1, 2], 2],
  ["the panel where all are simulated", [1, 2, 3], 1],
])("marks %s", async (_what, simulatedIds, marks) => {
  const trades = [1, 2, 3].map((id) =>
    makePosition(id, { status: simulatedIds.includes(id) ? "dry_run" : "filled" }),
  );
  await renderInApp(<LatestTradesPanel />, { answers: { data: { positions: async () => trades } } });
  expect(screen.getAllByText("paper")).toHaveLength(marks);
});

it("lets results go when they are too old, even if nothing new settles", async () => {
  // Must come before rendering, so that the panel's own timers run on the fake clock.
  vi.useFakeTimers({ now: NOW });
  const result = makeSettled(1, 25, { resolvedAt: minutesAgo(23 * 60 + 59) });
  await renderInApp(<HotMarketsPanel />, { answers: { data: { positions: async () => [result] } } });
  screen.getByText("Market 1");
  // The result starts at 23 h 59 min, and two minutes later it is 24 h 1 min old, past the limit.
  await wait(120_000);
  screen.getByText("no resolutions yet");
});

it("a return that rounds to nothing doesn't contradict the loss beside it", async () => {
  const account = makeAccount({ sessionPnlUsd: -0.06, sessionRoiPct: 0 });
  await renderInApp(<EquityPanel />, { answers: { data: { account: async () => account } } });
  screen.getByText("-$0.06 session · 0.00%");
});

/**
 * Makes the hook's state readable as text. An `output` element has the role "status", by which the
 * test finds it.
 */
function Pots() {
  const pots = useSessionPots();
  return <output>{pots ? `${pots.wins} for ${pots.winPnl}` : "unknown"}</output>;
}

it("fills the pots once the session's start is known, and empties them for a new run", async () => {
  const { host } = await renderInApp(<Pots />, { answers: { data: { positions: async () => positions } } });
  const potsAfter = async (sessionRunId: number, startedMinutesAgo: number) => {
    const account = makeAccount({ sessionRunId, sessionStartedAt: minutesAgo(startedMinutesAgo) });
    await act(async () => host.push("data", "onAccount", account));
    return screen.getByRole("status").textContent;
  };
  expect(screen.getByRole("status").textContent).toBe("unknown");
  // The session reaches back 100 minutes, which takes in the win of 25 and the loss of 40 but not
  // the results from 719 minutes ago and earlier.
  expect(await potsAfter(1, 100)).toBe("1 for 25");
  expect(await potsAfter(2, 10)).toBe("0 for 0");
});
