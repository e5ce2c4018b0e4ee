// @vitest-environment happy-dom

import { act, cleanup, renderHook } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { wait } from "../testing/userActions";
import { usePolledData } from "./usePolledData";

const PERIOD_MS = 5000;

/** Requests in the order in which they were sent; the test answers them. */
let requests: { resolve: (text: string) => void; reject: (reason: Error) => void }[];

beforeEach(() => {
  requests = [];
  vi.useFakeTimers();
});
// Unmounting comes first, while the fake timers are still installed, so that the hook clears its
// interval on the clock that started it.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function poll(initial: { mode?: string; periodMs?: number; isEnabled?: boolean } = {}) {
  // The executor runs synchronously, so a request is in the list as soon as the hook has sent it.
  const send = () => new Promise<string>((resolve, reject) => requests.push({ resolve, reject }));
  return renderHook(
    ({ mode = "paper", periodMs = PERIOD_MS, isEnabled = true }) =>
      usePolledData(send, periodMs, [mode], isEnabled),
    { initialProps: initial },
  );
}

/**
 * The async act also flushes the state updates that follow the reply. An index that was never
 * requested is passed over silently, and the expectations after it then fail.
 */
const answer = (index: number, text: string) => act(async () => requests[index]?.resolve(text));
const refuse = (index: number) => act(async () => requests[index]?.reject(new Error("Busy")));

it("keeps the last answer through a failure, and asks nothing twice at once", async () => {
  const { result } = poll();
  expect(result.current).toMatchObject({ data: null, error: null, loading: true });
  await refuse(0);
  expect(result.current).toMatchObject({ data: null, error: "Busy", loading: false });

  await wait(PERIOD_MS);
  await answer(1, "first");
  expect(result.current).toMatchObject({ data: "first", error: null, loading: false });

  await wait(PERIOD_MS);
  await refuse(2);
  expect(result.current).toMatchObject({ data: "first", error: "Busy" });

  // This sends the fourth request, which stays unanswered. The first of the three ticks joins it,
  // and the scheduler skips the other two because that run hasn't ended.
  act(() => result.current.reload());
  await wait(PERIOD_MS * 3);
  expect(requests).toHaveLength(4);
});

it("follows a request that predates a change with exactly one more", async () => {
  const { result } = poll();
  // Both calls wait for request 0. Once it ends, the first to continue sends request 1, and the
  // second finds that one in flight and shares it, which makes two requests in all.
  act(() => void result.current.invalidate());
  act(() => void result.current.invalidate());
  expect(requests).toHaveLength(1);
  await answer(0, "before");
  await answer(1, "after");
  expect(result.current.data).toBe("after");
  expect(requests).toHaveLength(2);
});

it("drops what was asked for other inputs", async () => {
  const { result, rerender } = poll({ mode: "paper" });
  await answer(0, "paper");
  // The tick sends request 1 for the old inputs. The rerender then starts a new generation and
  // sends request 2 without waiting, so the reply to request 1 no longer matches and is dropped.
  await wait(PERIOD_MS);
  rerender({ mode: "live" });
  expect(result.current).toMatchObject({ data: null, loading: true });
  await answer(1, "paper again");
  expect(result.current).toMatchObject({ data: null, loading: true });
  await answer(2, "live");
  expect(result.current).toMatchObject({ data: "live", loading: false });
});

it("rests while the window is hidden, while it is switched off, and when it is gone", async () => {
  // A hidden window holds back only the repetition: the first request and an explicit reload still
  // go out.
  const visibility = vi.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  const { result, rerender, unmount } = poll();
  await answer(0, "old");
  await wait(PERIOD_MS * 2);
  expect(requests).toHaveLength(1);
  act(() => result.current.reload());
  await answer(1, "new");

  visibility.mockReturnValue("visible");
  // The changed mock alone goes unnoticed; the event makes the scheduler arm its timer and run at
  // once.
  document.dispatchEvent(new Event("visibilitychange"));
  await wait(0);
  expect(requests).toHaveLength(3);
  await answer(2, "newer");

  // Switching off keeps the last answer on screen, whereas switching on again clears it and
  // fetches immediately.
  rerender({ isEnabled: false });
  await wait(PERIOD_MS * 2);
  expect(requests).toHaveLength(3);
  expect(result.current).toMatchObject({ data: "newer", loading: false });

  rerender({ isEnabled: true });
  expect(requests).toHaveLength(4);
  await answer(3, "newest");
  unmount();
  await wait(PERIOD_MS * 2);
  expect(requests).toHaveLength(4);
});

it("asks once when there is no period", async () => {
  poll({ periodMs: 0 });
  await answer(0, "only");
  await wait(PERIOD_MS * 3);
  expect(requests).toHaveLength(1);
});

it("asks again as soon as the computer wakes, however long the period", async () => {
  poll({ periodMs: 60_000 });
  await answer(0, "before the sleep");
  await wait(10_000);
  expect(requests).toHaveLength(1);
  // Moves the clock without firing the timers, as a sleep does. The next wake check, 2000 ms
  // later, measures a gap of 28,802,000 ms, far above its limit of 15,000, while the period of
  // 60,000 ms hasn't passed on the timers.
  vi.setSystemTime(Date.now() + 8 * 3_600_000);
  await wait(2000);
  expect(requests).toHaveLength(2);
});
