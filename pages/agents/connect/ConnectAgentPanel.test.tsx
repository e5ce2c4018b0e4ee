// @vitest-environment happy-dom

import { act, cleanup, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import type { ConfigPatch } from "#model/config/appConfig";
import type { ToolCallEvent } from "#model/engine/events";
import { press, wait } from "#ui/kit/testing/userActions";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { ConnectAgentPanel } from "./ConnectAgentPanel";

/**
 * Gives undefined when no status line is on the page, so a missing line fails the comparison
 * instead of throwing.
 */
const waitingLine = () => document.querySelector(".tavrek-first-call")?.textContent;

/**
 * Picks the Cursor tile after rendering, because the panel opens on Autopilot when no `runner` is
 * given. The stubbed install succeeds, and the result also carries the recorded config patches and
 * the fake host.
 */
async function showCursor(config: ConfigPatch, paperDefault = false) {
  const install = vi.fn(async () => ({ ok: true, message: "Added." }));
  const panel = <ConnectAgentPanel paperDefault={paperDefault} onAutopilot={vi.fn()} />;
  const app = await renderInApp(panel, { config, answers: { mcp: { install } } });
  await press("Cursor");
  return { ...app, install };
}

// Fake timers last until they are undone, so a later test would otherwise run on a clock that
// moves only when told to.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

// Row by row: the server goes on while live mode stays, even with paperDefault; with the mode off,
// both keys go out in one patch; with the server already on and no paperDefault, nothing is
// written.
it.each<[ConfigPatch, boolean, ConfigPatch[]]>([
  [{ mcpTradeMode: "live" }, true, [{ mcpEnabled: true }]],
  [{ mcpTradeMode: "off" }, true, [{ mcpEnabled: true, mcpTradeMode: "paper" }]],
  [{ mcpTradeMode: "off", mcpEnabled: true }, false, []],
])("adding with %j and paperDefault %s writes %j", async (config, paperDefault, written) => {
  const { patches, install } = await showCursor(config, paperDefault);
  await press("Add to Cursor");
  expect(patches).toEqual(written);
  expect(install.mock.calls).toEqual([["cursor", "default"]]);
});

it("asks before it opens the server to live trading; Cancel changes nothing", async () => {
  const { patches, install } = await showCursor({ mcpTradeMode: "live", accountMode: "live" });
  await press("Add to Cursor");
  screen.getByText(/your approvals and caps still apply/);
  await press("Cancel");
  expect([patches, install.mock.calls]).toEqual([[], []]);
});

it("hints a minute after the add, and counts only this agent's calls from this client", async () => {
  vi.useFakeTimers();
  const { host } = await showCursor({});
  const call = (client: string, agentId: string) =>
    act(() =>
      host.push("mcp", "onToolCall", { kind: "call", tool: "get_status", client, agentId } as ToolCallEvent),
    );
  // These 90 seconds pass before the add. If the minute were counted from mounting, the hint would
  // already show at the check made 59 seconds after the add.
  await wait(90_000);
  await press("Add to Cursor");
  // Neither of these two calls may show: the first belongs to another agent, and the second comes
  // from Autopilot, which is not reported as a different client.
  call("cursor-ide", "another");
  call("Autopilot (some-model)", "default");
  await wait(59_000);
  expect(waitingLine()).toBe("Waiting for Cursor's first call…");
  // Codex works for the same agent, so it is named as a different client while the wait for Cursor
  // goes on.
  call("codex", "default");
  await wait(1000);
  expect(waitingLine()).toMatch(/saw Codex — a different client.*Still nothing\? Check Cursor Settings/);
  call("cursor-ide", "default");
  expect(waitingLine()).toBe("Cursor called get_status. It's connected.");
});

it("tells of a running Autopilot, whose orders may be real, and ends it without a question", async () => {
  const config: ConfigPatch = {
    autopilotEnabled: true,
    accountMode: "live",
    mcpTradeMode: "live",
    mcpAgents: [defaultAgent("live")],
  };
  const autopilot = { status: async () => ({ blockedReason: "No key is stored." }) };
  const panel = <ConnectAgentPanel onAutopilot={vi.fn()} />;
  const { patches } = await renderInApp(panel, { config, answers: { autopilot } });
  screen.getByText(/runs as Default.*will not start: No key is stored\. Its orders are REAL/);
  await press("Switch off");
  expect(patches).toEqual([{ autopilotEnabled: false }]);
  screen.getByRole("button", { name: "Set up Autopilot" });
});
