// @vitest-environment happy-dom

import { renderHook } from "@testing-library/react";
import type { PropsWithChildren } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { wait } from "#ui/kit/testing/userActions";
import { activityBus } from "#ui/shell/activity/activityBus";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import { AppContext } from "#ui/shell/store/appContexts";
import type { AppStoreValue } from "#ui/shell/store/appStoreValue";
import { FixedApp } from "#ui/shell/testing/fixedApp";
import { SCOREBOARD_POLL_MS, useScoreboard } from "./useScoreboard";

// The poll takes a minute and the reload 1.5 seconds, so the tests move a fake clock instead of
// waiting.
beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const app = new FixedApp({ backend: { status: "running" } } as AppStoreValue);
const wrapper = ({ children }: PropsWithChildren) => <AppContext value={app}>{children}</AppContext>;

const publish = (tool: string, outcome: string) =>
  activityBus.publish({ kind: "agentCall", tool, outcome } as AgentCallEvent);

it("takes a failed read for an answer, and goes on polling", async () => {
  const board = { recent: [] };
  // Only the first read fails; each later one resolves to the same board object, which lets toBe
  // check identity below.
  const scoreboard = vi.fn().mockRejectedValueOnce(new Error("down")).mockResolvedValue(board);
  vi.stubGlobal("tavrek", { ai: { scoreboard } });
  const { result, unmount } = renderHook(() => useScoreboard(), { wrapper });
  // Undefined means that no answer has come yet. The failure then turns it into null, which a view
  // can tell apart from still loading.
  expect(result.current).toBeUndefined();
  await wait(0);
  expect(result.current).toBeNull();
  await wait(SCOREBOARD_POLL_MS);
  expect(result.current).toBe(board);
  unmount();
});

it("reloads once after a burst of recorded forecasts, and not after unmounting", async () => {
  const scoreboard = vi.fn().mockResolvedValue(null);
  vi.stubGlobal("tavrek", { ai: { scoreboard } });
  const { unmount } = renderHook(() => useScoreboard({ reloadsAfterForecast: true }), { wrapper });
  // This sets a reload for 1500 ms. The second forecast, at 1000 ms, moves it to 2500, so at 2499
  // only the read from mounting has happened.
  publish("record_forecast", "ok");
  await wait(1000);
  publish("record_forecast", "ok");
  await wait(1499);
  expect(scoreboard).toHaveBeenCalledTimes(1);
  // Neither a refused forecast nor another tool may restart the countdown: if one did, the reload
  // would not come 1 ms later.
  publish("record_forecast", "refused");
  publish("get_market", "ok");
  await wait(1);
  expect(scoreboard).toHaveBeenCalledTimes(2);

  // Leaves a reload pending at the unmount. Waiting two poll periods shows that both this timer
  // and the polling have stopped.
  publish("record_forecast", "ok");
  unmount();
  await wait(2 * SCOREBOARD_POLL_MS);
  expect(scoreboard).toHaveBeenCalledTimes(2);
});
