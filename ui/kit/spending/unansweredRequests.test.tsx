// @vitest-environment happy-dom
import { act, renderHook } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { ToastProvider } from "../toasts/ToastProvider";
import { useInFlight } from "./inFlight";
import type { Outcome } from "./outcome";
import { takeUnansweredRequests } from "./unansweredRequests";

/**
 * Only the last two should leave a notice. The second and the fourth both reject, so a rejection
 * alone doesn't count as an answer.
 */
const requests: Record<string, () => Promise<Outcome>> = {
  "Answered.": async () => ({ status: "ok", message: "" }),
  "Refused.": async () => Promise.reject(new Error("EngineError: not enough balance")),
  "Never answered.": () => new Promise(() => {}),
  "Lost with the host.": async () => Promise.reject(new Error("The application has ended")),
};

it("leaves the next window what nobody could read an answer to", async () => {
  vi.useFakeTimers();
  for (const [summary, request] of Object.entries(requests)) {
    const { result } = renderHook(() => useInFlight(summary), { wrapper: ToastProvider });
    // `void` drops the promise of `send`: the third request never settles, and `act` would wait
    // for it forever.
    await act(async () => void result.current.send(summary, request));
  }
  expect(takeUnansweredRequests()).toEqual([
    expect.stringContaining("Never answered. The outcome is unknown"),
    expect.stringContaining("Lost with the host."),
  ]);
  // Taking the notices empties the storage, but not the set in memory that it is written from.
  expect(takeUnansweredRequests()).toEqual([]);

  // By now the user has read that the outcome is unknown.
  await act(async () => void (await vi.advanceTimersByTimeAsync(20_000)));
  // Dropping the lost request's notice has written the storage anew from that set, which still
  // holds the request without an answer.
  expect(takeUnansweredRequests()).toEqual([expect.stringContaining("Never answered.")]);
  vi.useRealTimers();
});
