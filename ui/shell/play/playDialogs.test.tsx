// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import type { ReactNode } from "react";
import { afterEach, expect, it, vi } from "vitest";
import type { AccountSnapshot } from "#model/engine/ledger";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppContext } from "../store/appContexts";
import { type AppStoreValue, initialAppData, loadedList } from "../store/appStoreValue";
import { FixedApp } from "../testing/fixedApp";
import { BossFightArena } from "./BossFightArena";
import { StatsCardModal } from "./StatsCardModal";

/**
 * The toast provider is there because the stats card calls `useToast`. The store holds the initial
 * data with the given parts replaced.
 */
function renderWith(app: Partial<AppStoreValue>, child: ReactNode) {
  return render(
    <ToastProvider>
      <AppContext value={new FixedApp({ ...initialAppData, ...app } as AppStoreValue)}>{child}</AppContext>
    </ToastProvider>,
  );
}

/**
 * An all-time profit is enough of an account here, since that figure is taken before the realized
 * one. The loaded list matters as well: without it the stats dialog shows just its message.
 */
const renderFor = (alltimePnlUsd: number, child: ReactNode) =>
  renderWith({ account: { alltimePnlUsd } as AccountSnapshot, positionsStatus: loadedList }, child);

afterEach(() => {
  cleanup();
  // Gives back the `navigator` and `ClipboardItem` that the clipboard test replaces.
  vi.unstubAllGlobals();
});

// The distance runs to the current boss's threshold: 10 - (-5) is 15, and 2500 - 1000 is 1,500,
// because a profit of 1000 has already defeated the seventh boss.
it.each([
  [-5, "Boss 1 of 10", "Slimeling", "$15 to go"],
  [1000, "Boss 8 of 10", "Vol Behemoth", "$1,500 to go"],
  [9999.99, "Boss 10 of 10", "THE WHALE", "$0.01 to go"],
  [10_000, "Final boss", "THE WHALE", "🏆 CHAMPION"],
])("says in the arena how far a profit of $%d has come", (pnl, ...texts) => {
  renderFor(pnl, <BossFightArena sprite={null} onClose={() => {}} />);
  // `getByText` throws unless exactly one element matches, so the call is itself the check.
  for (const text of texts) screen.getByText(text);
  const ladder = screen.getAllByRole("listitem").map(({ textContent }) => textContent);
  expect(ladder).toEqual(["10", "25", "50", "100", "250", "500", "1k", "2.5k", "5k", "10k"]);
});

it("makes no stats card while no engine has told the figures", () => {
  renderWith({}, <StatsCardModal onClose={() => {}} />);
  screen.getByText(/nobody knows your figures/);
  expect(screen.queryByText("Save Image")).toBeNull();
});

it("says so when the clipboard refuses the stats card", async () => {
  // Answers at once with a blob, so that copying gets past the encoding and reaches the clipboard.
  HTMLCanvasElement.prototype.toBlob = (callback) => callback(new Blob());
  vi.stubGlobal("ClipboardItem", class {});
  // The rejected write is what has to end up in the catch of the copy action.
  vi.stubGlobal("navigator", { clipboard: { write: () => Promise.reject(new Error("denied")) } });
  renderFor(0, <StatsCardModal onClose={() => {}} />);
  fireEvent.click(screen.getByText("Copy"));
  // The toast appears only after several promises have settled, so the test waits for it.
  await waitFor(() => screen.getByText("Copy failed — use Save instead"));
});
