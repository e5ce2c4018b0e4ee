// @vitest-environment happy-dom

import { cleanup, fireEvent, render, renderHook, screen } from "@testing-library/react";
import { type ReactNode, useState } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { VenuePnl, VenuePnlInterval } from "#model/engine/venueData";
import { wait } from "#ui/kit/testing/userActions";
import { AppContext } from "#ui/shell/store/appContexts";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { TradingApp } from "../../testing/tradingApp";
import { useResolutionStatus } from "./useResolutionStatus";
import { VenuePnlPanel } from "./VenuePnlPanel";

const userPnl = vi.fn<(interval: VenuePnlInterval) => Promise<VenuePnl>>();
const resolutions = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  // Drops implementations and recorded calls, so that each test starts with its own answers and
  // counts.
  vi.resetAllMocks();
  window.tavrek = new FakeBridge({ polydata: { userPnl, resolutions } }).tavrek;
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

function RunningApp({ children }: { children: ReactNode }) {
  // The initializer keeps one app through rerenders; a new one each time would change the
  // context's value.
  const [app] = useState(() => new TradingApp());
  return <AppContext value={app}>{children}</AppContext>;
}

it("keeps the figures of one time until those of the next have come", async () => {
  const answers: ((pnl: VenuePnl) => void)[] = [];
  // Each request leaves its resolver in `answers`, so the test decides when, and in which order,
  // the answers come.
  userPnl.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  const { container } = render(<VenuePnlPanel />, { wrapper: RunningApp });
  const figures = () => [...container.querySelectorAll(".tavrek-num")].map(({ textContent }) => textContent);
  expect(figures()).toEqual(["—", "—", "—", "—", "—", "—", "—"]);

  answers[0]?.({ ok: true, economic_pnl: 5, fees_paid: -2, maker_rebate: 1, volume_usdc: 1234.5 });
  await wait();
  // Missing parts show a dash, the fee of -2 loses its sign, and the rebates are the maker's 1
  // alone.
  const week = ["+$5.00", "—", "—", "$2.00", "+$1.00", "—", "$1,234.5"];
  expect(figures()).toEqual(week);
  screen.getByTitle("maker +$1.00 · taker —");

  // After two quick switches the answer for 1d comes while All is already chosen, so the week's
  // figures have to stay.
  fireEvent.click(screen.getByRole("tab", { name: "1d" }));
  fireEvent.click(screen.getByRole("tab", { name: "All" }));
  answers[1]?.({ ok: true, economic_pnl: 1 });
  await wait();
  expect(figures()).toEqual(week);
  // A refusal for the chosen interval replaces even the figures that were kept.
  answers[2]?.({ ok: false, message: "No wallet." });
  await wait();
  expect(container.textContent).toBe("Polymarket's own P&L: No wallet.");
  expect(userPnl.mock.calls).toEqual([["1w"], ["1d"], ["max"]]);
});

it("asks anew for other markets only, and keeps what it last knew", async () => {
  const known = { a: { status: "proposed" } };
  resolutions.mockResolvedValueOnce({ ok: true, resolutions: known });
  // From the second call on the exchange refuses, which the hook turns into an error.
  resolutions.mockResolvedValue({ ok: false, resolutions: {} });
  const { result, rerender } = renderHook(useResolutionStatus, {
    initialProps: ["b", "a", "b"],
    wrapper: RunningApp,
  });
  // The same ids in another order and without the double: the hook sorts them and drops doubles,
  // so nothing new is asked.
  rerender(["a", "b"]);
  await wait();
  expect(resolutions.mock.calls).toEqual([[["a", "b"]]]);
  // One refresh period later the same ids are asked for again.
  await wait(60_000);
  rerender(["a"]);
  await wait();
  expect(resolutions.mock.calls.slice(1)).toEqual([[["a", "b"]], [["a"]]]);
  // An empty list switches the polling off: two more periods add no call, and the last known
  // statuses remain.
  rerender([]);
  await wait(120_000);
  expect(resolutions).toHaveBeenCalledTimes(3);
  expect(result.current).toEqual(known);
});
