// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { CryptoTradeRecord } from "#model/engine/crypto";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { HistoryPage } from "./HistoryPage";

// Unmounts the page, so that the next test's queries don't find this one's elements.
afterEach(cleanup);

/**
 * The async act lets the answers of mocked requests settle and render before the test goes on.
 */
const openTab = (name: RegExp) => act(async () => fireEvent.click(screen.getByRole("tab", { name })));

it("fetches the crypto trades at each visit, and keeps the last ones meanwhile and after a failure", async () => {
  // The empty strategy makes the table print "directional", the text looked for below.
  const trade = { id: 1, asset: "BTC", side: "up", strategy: "", status: "settled" } as CryptoTradeRecord;
  let fail = (_error: Error) => {};
  const history = vi
    .fn()
    .mockResolvedValueOnce({ rows: [trade] })
    .mockReturnValueOnce(
      new Promise((_resolve, reject) => {
        // Keeps the second request pending until the test chooses to fail it.
        fail = reject;
      }),
    );
  await renderInApp(<HistoryPage />, { answers: { crypto15m: { history } } });
  // Run history is the opening tab, and crypto trades are not fetched until theirs is open.
  expect(history).not.toHaveBeenCalled();

  // Leaving and returning starts the second request, which is still pending at the next check.
  for (const tab of [/15m/, /Run/, /15m/]) await openTab(tab);
  screen.getByText("directional");
  await act(async () => fail(new Error("Too slow")));
  screen.getByText("directional");
  screen.getByText(/Not up to date: Too slow/);
  screen.getByText(/^as of \d/);
});

it("says how a crypto trade ended in the Crypto page's words, and an unknown reason as it came", async () => {
  // A reason with a label, one without, and none, which falls back to the status "filled".
  const exits = ["take_profit", "margin_call", null];
  const rows = exits.map((exitReason, id) => ({ id, exitReason, status: "filled" }) as CryptoTradeRecord);
  await renderInApp(<HistoryPage />, { answers: { crypto15m: { history: async () => ({ rows }) } } });
  await openTab(/15m/);
  for (const text of ["took profit", "margin_call", "filled"]) screen.getByRole("cell", { name: text });
});

it("doesn't call a stopped engine's books empty", async () => {
  const botRuns = async () => ({ runs: [], activeRunId: 0, activeRun: null });
  await renderInApp(<HistoryPage />, {
    backend: { status: "stopped" },
    answers: {
      data: { botRuns, positions: async () => [] },
      crypto15m: { history: async () => ({ rows: [] }) },
    },
  });
  // The string names must match in full, so this also checks that no count stands beside them.
  for (const tab of ["Run history", "Trade history", "15m trades"]) {
    await act(async () => fireEvent.click(screen.getByRole("tab", { name: tab })));
    screen.getByText("This shows again when the trading engine runs.");
  }
});
