// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, waitFor, within } from "@testing-library/react";
import { afterEach, describe, expect, it, vi } from "vitest";
import type { BotPosition } from "#model/engine/ledger";
import { makePosition } from "#model/testing/ledgerRecords";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { PositionsPage } from "./PositionsPage";
import { listTabOptions } from "./positionFilters";

/**
 * Average and limit price differ, so that the expected texts reveal which of the two was used.
 */
const figures = {
  filledContracts: 10,
  targetContracts: 10,
  avgFillPriceCents: 50,
  limitPriceCents: 52,
  edgePts: 7.5,
};

// Unmounts the page, or the queries of the next test would find its elements as well.
afterEach(cleanup);

const showPositions = (changes: Partial<BotPosition>[]) =>
  renderInApp(<PositionsPage />, {
    answers: {
      data: {
        // The index becomes the id, so the first record is "Market 0". `change` is spread last and
        // can override the figures.
        positions: async () => changes.map((change, id) => makePosition(id, { ...figures, ...change })),
      },
    },
  });
const click = (role: string, name: string | RegExp) => fireEvent.click(screen.getByRole(role, { name }));

describe("tabs", () => {
  // The tabs are expected in the order in which `positionTabs` declares them. An outcome alone is
  // not enough: the unresolved dry run is not under Won, while a resolved error lies in two tabs
  // besides All.
  it.each<[Partial<BotPosition>, string[]]>([
    [{ status: "filled" }, ["open", "all"]],
    [{ status: "partial" }, ["open", "all"]],
    [{ status: "submitted" }, ["pending", "all"]],
    [{ status: "canceled" }, ["all"]],
    [{ status: "dry_run", outcomeCorrect: 1 }, ["all"]],
    [{ resolved: true, outcomeCorrect: 0 }, ["lost", "all"]],
    [{ resolved: true, outcomeCorrect: null, status: "submitted" }, ["all"]],
    [{ resolved: true, outcomeCorrect: 1, status: "error" }, ["won", "errors", "all"]],
  ])("count %o under %o", (changes, tabs) => {
    // With a single position a count is 0 or 1, so the labels that end in "(1)" name the tabs that
    // hold it.
    const counting = listTabOptions([makePosition(1, changes)]).filter(({ label }) => label.endsWith("(1)"));
    expect(counting.map(({ value }) => value)).toEqual(tabs);
  });

  it("count every source while the table lists one", async () => {
    await showPositions([{ signalSource: "whale" }, { signalSource: "copy" }]);
    click("tab", "Whales");
    // The header is a row too, so two rows mean one position.
    expect(screen.getAllByRole("row")).toHaveLength(2);
    // The copied position is filtered out of the table but still counted. `getByRole` throws when
    // nothing matches, so the call is itself the check.
    screen.getByRole("tab", { name: "Open (2)" });
    click("tab", "Momentum");
    screen.getByText("No positions match");
  });
});

// The cells are Filled, Outcome, Edge and P&L, joined by bars. The hint, where given, is the full
// text of a tooltip in the row.
it.each<[Partial<BotPosition>, cells: string, hint?: string]>([
  [
    { livePnlUsd: 1.2, pnlUsd: 9, markPriceCents: 61.6 },
    "10/10 @ 50¢|live|+7.5|+$1.20 live",
    "Unrealized P&L at 62¢",
  ],
  [{ livePnlUsd: 0, edgePts: -2 }, "10/10 @ 50¢|live|-2.0|$0.00 live", "Unrealized P&L at current price"],
  [{ avgFillPriceCents: null, filledContracts: 0, edgePts: null }, "0/10 @ 52¢|live|—|—"],
  [{ status: "canceled", filledContracts: 0 }, "0/10 @ 50¢|—|+7.5|—"],
  [{ status: "dry_run", livePnlUsd: 2 }, "10/10 @ 50¢|live|+7.5|+$2.00 live"],
  [{ resolved: true, pnlUsd: -1.05, livePnlUsd: 9 }, "10/10 @ 50¢|closed|+7.5|-$1.05", "Realized P&L"],
  [
    { status: "dry_run", resolved: true, pnlUsd: 6 },
    "10/10 @ 50¢|closed|+7.5|+$6.00",
    "Simulated: no money at stake. Realized P&L",
  ],
  [
    { signalSource: "external" },
    "10/10 @ 50¢|live|—|—",
    "Imported from your Polymarket wallet — no entry signal",
  ],
])("shows fill, outcome, edge and result of %o", async (changes, expected, hint) => {
  await showPositions([changes]);
  // Open is the tab at the start and would hide canceled and resolved positions. The label ends in
  // a count, hence the pattern.
  click("tab", /^All/);
  const cells = screen.getAllByRole("cell").map(({ textContent }) => textContent);
  // Skips Cost and Status, which lie between Filled and Outcome.
  expect([cells[5], ...cells.slice(8)].join("|")).toBe(expected);
  if (hint) screen.getByTitle(hint);
});

it("keeps its rows in the order in which they were opened while prices move", async () => {
  const titles = () => screen.getAllByTitle(/^Market/).map(({ textContent }) => textContent);
  const created = (hour: number) => ({ createdAt: `2026-01-05T0${hour}:00:00Z` });
  const { host } = await showPositions([created(3), created(1), created(2)]);
  // Opened at 3, 1 and 2 o'clock, so the newest comes first: 0, then 2, then 1.
  const order = ["Market 0", "Market 2", "Market 1"];
  expect(titles()).toEqual(order);
  // Carries the latest `lastUpdated` but keeps its `createdAt`. A list sorted by update time would
  // lift Market 1 to the top.
  const update = makePosition(1, { ...created(1), lastUpdated: "2026-01-05T09:00:00Z", livePnlUsd: 5 });
  act(() => host.push("data", "onPosition", update));
  // Waits until the update is on screen; otherwise the order could be compared before anything had
  // changed.
  await screen.findByText("+$5.00");
  expect(titles()).toEqual(order);
});

it("lists what a sync found before it reports the summary, and lets orders be cancelled meanwhile", async () => {
  let positions: BotPosition[] = [];
  // The row exists from the sync on, so the page can show it only by reading the positions again.
  const runOnce = async () => {
    positions = [makePosition(1, { title: "Will it rain?" })];
    return { ok: true as const, message: "Done", data: { summary: "1 imported" } };
  };
  await renderInApp(<PositionsPage />, {
    answers: { backend: { runOnce }, data: { positions: async () => positions } },
  });
  click("button", "Refresh");
  const isDisabled = (name: string) => screen.getByRole<HTMLButtonElement>("button", { name }).disabled;
  // Nothing is awaited after the click, so the sync is still under way here.
  expect(["Syncing…", "Cancel All"].map(isDisabled)).toEqual([true, false]);
  await screen.findByText("1 imported");
  // `getByText` does not wait: the row must already be there when the summary appears, which pins
  // down the order of refresh and toast.
  screen.getByText("Will it rain?");
});

it("lists what the engine knows also when it can't sync, and says why it can't", async () => {
  let positions: BotPosition[] = [];
  const runOnce = async () => {
    // Changes the list although the call is refused, so the row can appear only through the
    // refresh after a failure.
    positions = [makePosition(1, { title: "Will it rain?" })];
    return { ok: false as const, message: "unknown method: runOnce" };
  };
  await renderInApp(<PositionsPage />, {
    answers: { backend: { runOnce }, data: { positions: async () => positions } },
  });
  click("button", "Refresh");
  // The engine's raw message is not shown; a readable sentence takes its place.
  await screen.findByText("This version of the trading engine can't do that yet.");
  await screen.findByText("Will it rain?");
});

it("cancels all orders only when confirmed, and shows a refusal", async () => {
  const cancelAllOpen = vi.fn(async () => ({ ok: false as const, message: "The exchange is restarting" }));
  await renderInApp(<PositionsPage />, { answers: { trading: { cancelAllOpen } } });
  // The check at the top of the second round shows that "Keep them" sent nothing. In the first
  // round it shows that loading the page sent nothing.
  for (const name of ["Keep them", "Cancel all orders"]) {
    expect(cancelAllOpen).not.toHaveBeenCalled();
    click("button", "Cancel All");
    fireEvent.click(within(screen.getByRole("dialog")).getByRole("button", { name }));
    // The next round looks for one dialog, so this one has to be gone first.
    await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  }
  await screen.findByText("The exchange is restarting");
  expect(cancelAllOpen).toHaveBeenCalledTimes(1);
});
