// @vitest-environment happy-dom
import { act, cleanup, renderHook } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { activityBus } from "./activityBus";
import { normalizeAgentCall } from "./normalizeAgentCall";
import { publishActivity } from "./publishActivity";
import { useRecentAgentCalls } from "./useRecentAgentCalls";

// The bus is shared by the whole module, so its records would leak into the next test. Clearing it
// leaves subscribers in place; unmounting the hook removes its own.
afterEach(() => {
  cleanup();
  activityBus.clear();
});

const publishCall = (summary: string, kind = "call") =>
  publishActivity(normalizeAgentCall({ kind, client: "Cursor", outcome: "ok", summary }));

it("shows the last seven tool calls, newest first, and nothing else", () => {
  // The connection is published last, yet call 3 is still listed: connections are filtered out
  // before the newest seven are taken.
  for (let call = 1; call <= 9; call++) publishCall(`call ${call}`);
  publishCall("connected", "connect");
  const { result } = renderHook(() => useRecentAgentCalls());
  const summaries = () => result.current.map(({ ev }) => ev.summary);
  expect(summaries()).toEqual([9, 8, 7, 6, 5, 4, 3].map((call) => `call ${call}`));

  // The hook's subscription sets state, which act applies before the list is read.
  act(() => publishCall("call 10"));
  expect(summaries()[0]).toBe("call 10");
  expect(summaries()).toHaveLength(7);
});
