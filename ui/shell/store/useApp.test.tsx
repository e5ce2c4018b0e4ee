// @vitest-environment happy-dom
import { act, cleanup, render } from "@testing-library/react";
import { StrictMode } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { BotPosition } from "#model/engine/ledger";
import { defaultAppState } from "#model/state/appState";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { FakeBridge } from "../testing/fakeBridge";
import { AppStateProvider } from "./AppStateProvider";
import { AppStore } from "./appStore";
import { useApp } from "./useApp";
import { useLogs } from "./useLogs";

/**
 * Each component raises its count in its body, so a count tells how often React has called it.
 */
let renders: { config: number; positions: number; logs: number };

/**
 * Picks one value, so changes elsewhere in the app must leave its count alone.
 */
function Config() {
  renders.config += 1;
  return useApp(({ config }) => config)?.accountMode;
}

/**
 * Reads the whole app value, and so renders at every change of it.
 */
function Positions() {
  renders.positions += 1;
  return useApp().positions.length;
}

/**
 * Log lines have a store of their own, apart from the app value.
 */
function Logs() {
  renders.logs += 1;
  return useLogs().length;
}

function Version() {
  return useApp(({ appVersion }) => appVersion);
}

beforeEach(() => {
  vi.useFakeTimers();
  renders = { config: 0, positions: 0, logs: 0 };
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it("renders a component only for what it reads", async () => {
  const host = new FakeBridge();
  window.tavrek = host.tavrek;
  const { container } = render(
    <ToastProvider>
      <AppStateProvider>
        <Config />, <Positions />, <Logs />
      </AppStateProvider>
    </ToastProvider>,
  );
  // Waits 150 ms, the delay of `createBatch`, so that batched pushes are drawn. It returns a copy,
  // since later renders go on changing `renders`.
  const push = async (change: () => void) => {
    act(change);
    await act(() => vi.advanceTimersByTimeAsync(150));
    return { ...renders };
  };
  // The position reaches only the component that reads the whole app value.
  expect(await push(() => host.push("data", "onPosition", { id: 1 } as BotPosition))).toEqual({
    config: 1,
    positions: 2,
    logs: 1,
  });
  // A log line raises only the count of `Logs`; even `Positions` stays at 2.
  const line = { ts: "", level: "INFO", source: "app", msg: "Ready" };
  expect(await push(() => host.push("logs", "onAppend", line))).toEqual({ config: 1, positions: 2, logs: 2 });
  await push(() => host.push("state", "onChange", defaultAppState));
  // The pushed state brings the account mode; the position and the log line are still counted.
  expect(container.textContent).toContain("paper, 1, 1");
});

it("shows a store that was started early at the first render, without loading it again", async () => {
  const version = vi.fn(async () => "2.1.0");
  const host = new FakeBridge({ app: { version } });
  window.tavrek = host.tavrek;
  const store = new AppStore();
  store.start();
  // Lets the version arrive before anything is rendered.
  await vi.advanceTimersByTimeAsync(0);
  const { container, unmount } = render(
    <ToastProvider>
      <AppStateProvider store={store}>
        <Version />
      </AppStateProvider>
    </ToastProvider>,
  );
  // Nothing is awaited after `render`, so the text must come from what the store already held.
  expect(container.textContent).toBe("2.1.0");
  expect(version).toHaveBeenCalledOnce();
  unmount();
  // Unmounting the provider also ends the subscriptions of a store that was started outside of it.
  expect(host.subscriptionCount).toBe(0);
});

it("reports that the crypto engine switched itself off", () => {
  const host = new FakeBridge();
  window.tavrek = host.tavrek;
  const { container } = render(
    <ToastProvider>
      <AppStateProvider />
    </ToastProvider>,
  );
  // A target that is not a finite number is shown as $0.00. No timer is advanced, so the toast has
  // to appear with the push itself.
  act(() => host.push("crypto15m", "onAutoOff", { gained: 12.345, target: Number.NaN }));
  expect(container.textContent).toContain(
    "Crypto take-profit hit (+$12.35 ≥ $0.00) — crypto engine turned off.",
  );
});

// In development, StrictMode runs each effect, then its cleanup, then the effect again. The store
// therefore has to start properly after it was stopped.
it("works after React has mounted it twice, and ends with its component", async () => {
  const host = new FakeBridge({ app: { version: async () => "2.1.0" } });
  window.tavrek = host.tavrek;
  const { container, unmount } = render(
    <StrictMode>
      <ToastProvider>
        <AppStateProvider>
          <Version />
        </AppStateProvider>
      </ToastProvider>
    </StrictMode>,
  );
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(container.textContent).toContain("2.1.0");
  // Ten are the subscriptions of one running store; more would mean that the first mount left some
  // behind.
  expect(host.subscriptionCount).toBe(10);
  unmount();
  expect(host.subscriptionCount).toBe(0);
});

it("names the provider that it needs", () => {
  // React reports the expected error on the console too, which would clutter the test output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  expect(() => render(<Version />)).toThrow("useApp must be inside AppStateProvider");
  // `useLogs` needs no provider and gives an empty list without one.
  expect(render(<Logs />).container.textContent).toBe("0");
});
