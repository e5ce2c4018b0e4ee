// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import type { ReactNode } from "react";
import { afterEach, expect, it, vi } from "vitest";
import type { BackendStatus } from "#model/engine/backendInfo";
import type { AccountSnapshot } from "#model/engine/ledger";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppContext } from "../store/appContexts";
import { initialAppData, loadedList } from "../store/appStoreValue";
import { BossFightArena } from "./BossFightArena";
import { StatsCardModal } from "./StatsCardModal";

function renderFor(alltimePnlUsd: number, child: ReactNode, status: BackendStatus = "running") {
  const backend = { ...initialAppData.backend, status };
  const account = { alltimePnlUsd } as AccountSnapshot;
  const app = { ...initialAppData, backend, account, positionsStatus: loadedList };
  const store = { subscribe: () => () => {}, getSnapshot: () => app } as never;
  return render(
    <ToastProvider>
      <AppContext value={store}>{child}</AppContext>
    </ToastProvider>,
  );
}

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

it.each([
  [-5, "Boss 1 of 10", "Slimeling", "$15 to go"],
  [1000, "Boss 8 of 10", "Vol Behemoth", "$1,500 to go"],
  [9999.99, "Boss 10 of 10", "THE WHALE", "$0.01 to go"],
  [10_000, "Final boss", "THE WHALE", "🏆 CHAMPION"],
])("says in the arena how far a profit of $%d has come", (pnl, ...texts) => {
  renderFor(pnl, <BossFightArena sprite={null} onClose={() => {}} />);
  for (const text of texts) screen.getByText(text);
  const ladder = screen.getAllByRole("listitem").map(({ textContent }) => textContent);
  expect(ladder).toEqual(["10", "25", "50", "100", "250", "500", "1k", "2.5k", "5k", "10k"]);
});

it("makes no stats card of what the host answers for a stopped engine", () => {
  renderFor(270, <StatsCardModal onClose={() => {}} />, "stopped");
  screen.getByText(/nobody knows your figures/);
  expect(screen.queryByText("Save Image")).toBeNull();
});

it("says so when the clipboard refuses the stats card", async () => {
  HTMLCanvasElement.prototype.toBlob = (callback) => callback(new Blob());
  vi.stubGlobal("ClipboardItem", class {});
  vi.stubGlobal("navigator", { clipboard: { write: () => Promise.reject(new Error("denied")) } });
  renderFor(0, <StatsCardModal onClose={() => {}} />);
  fireEvent.click(screen.getByText("Copy"));
  await waitFor(() => screen.getByText("Copy failed — use Save instead"));
});
