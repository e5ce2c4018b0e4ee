// @vitest-environment happy-dom
import { act, cleanup, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import type { TopHolder } from "#model/engine/venueData";
import { AppContext } from "#ui/shell/store/appContexts";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { TradingApp } from "../testing/tradingApp";
import { TopHoldersPanel } from "./TopHoldersPanel";

afterEach(cleanup);

/**
 * Rank 0 has no name, which forces the fallback to the shortened wallet. All holders share outcome
 * 1, so only the second outcome name may appear as a heading.
 */
const holder = (rank: number): TopHolder => ({
  wallet: `0x${String(rank).padStart(40, "0")}`,
  name: rank === 0 ? "" : `Trader ${rank}`,
  outcomeIndex: 1,
  currentValue: 1234.5,
  avgPrice: 0.4567,
  totalPnl: -rank,
});

it("shows the five largest of each outcome, and nothing of another market", async () => {
  const holders = Array.from({ length: 12 }, (_, rank) => holder(rank));
  // An id that is not in this map gets a promise that never settles, which keeps the panel
  // loading.
  const answers = new Map([
    ["refused", { ok: false, holders: [] }],
    ["held", { ok: true, holders }],
    ["empty", { ok: true, holders: [] }],
  ]);
  window.tavrek = new FakeBridge({
    polydata: { holders: async (id) => answers.get(id) ?? new Promise(() => {}) },
  }).tavrek;
  const { rerender } = render(null);
  const app = new TradingApp();
  // The async act lets the pending reply settle and render before the next check.
  const show = (conditionId: string) =>
    act(async () =>
      rerender(
        <AppContext value={app}>
          <TopHoldersPanel conditionId={conditionId} outcomes={["Owls", "Blades"]} />
        </AppContext>,
      ),
    );

  await show("refused");
  screen.getByText("unavailable");
  await show("silent");
  // The refusal of the previous market must vanish as soon as the id changes, even though the new
  // request has no answer yet.
  expect(screen.queryByText("unavailable")).toBeNull();
  screen.getByText("Loading…");
  await show("held");
  expect(screen.getAllByRole("heading", { level: 4 }).map(({ textContent }) => textContent)).toEqual([
    "Blades",
  ]);
  const rows = screen.getAllByRole("listitem").map(({ textContent }) => textContent);
  expect(rows).toHaveLength(5);
  // The price 0.4567 is a fraction of a dollar and appears as 45.7¢. Of the 12 holders only the
  // first five remain, in reply order.
  expect(rows.slice(0, 2)).toEqual(["0x0000…0000$1,234.5@45.7¢$0.00", "Trader 1$1,234.5@45.7¢-$1.00"]);
  await show("empty");
  screen.getByText("No holders reported.");
});
