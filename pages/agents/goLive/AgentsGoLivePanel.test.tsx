// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import type { CredentialStatus } from "#model/engine/credentials";
import type { StandingInstruction } from "#model/engine/terminalOrders";
import { press } from "#ui/kit/testing/userActions";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { AgentsGoLivePanel } from "./AgentsGoLivePanel";

/**
 * The casts allow records that hold just the fields these tests rely on.
 */
const wallet = { hasWalletKey: true, address: "0xab" } as CredentialStatus;
const tested = { balanceUsd: 12.5, ready: true, issues: [], fatalIssues: [], region: null };
const armedStop = { kind: "stopLoss", armed: true } as StandingInstruction;

const toggleApproval = () => act(async () => fireEvent.click(screen.getByRole("switch")));
const shownText = () => document.body.textContent;

/**
 * Renders the panel against scripted host answers: a saved mainnet wallet, a wallet test that
 * passes and one armed stop-loss. A test can therefore reach the last look with review() alone,
 * and changes single answers afterwards to create its own case.
 */
async function openPanel(config: ConfigPatch = {}) {
  const onClose = vi.fn();
  const app = await renderInApp(<AgentsGoLivePanel scoreboard={null} waitingCount={0} onClose={onClose} />, {
    config,
    answers: {
      credentials: {
        status: async () => wallet,
        statusAll: async () => ({ current: "mainnet", mainnet: wallet }),
        test: async () => ({ ok: true, data: tested }),
      },
      terminal: { standing: async () => ({ instructions: [armedStop] }) },
    },
  });
  const reportEngine = (configError?: string) => {
    const info = { ...defaultBackendInfo, status: "running", authOk: true, configError } as const;
    // The stored answer is replaced before the push, so that a later read of the backend info
    // agrees with what was pushed. Calling reportEngine without an error means that the engine has
    // taken the config.
    app.host.answers.backend = { info: async () => info };
    act(() => app.host.push("backend", "onInfo", info));
  };
  return { ...app, onClose, reportEngine };
}

/**
 * Brings the panel from the checklist to the last look. The order matters: the review button stays
 * disabled until the wallet has been tested and the risk acknowledged.
 */
async function review() {
  await press("Test wallet");
  fireEvent.click(screen.getByLabelText(/^I understand/));
  await press("Review & go live");
}

// Mounted panels, timers and mocks are undone after each test, as the queries search the whole
// document and would find leftovers.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it("turns approvals off only once confirmed, and names what will be armed after the switch", async () => {
  const { patches } = await openPanel({ mcpEnabled: true });
  await toggleApproval();
  // The checklist has a Cancel of its own, so the last one in the document is taken to answer the
  // approval question.
  await act(async () => fireEvent.click(screen.getAllByRole("button", { name: "Cancel" }).at(-1) as Element));
  expect(shownText()).toContain("AI agents LIVE: Default (each order waits for your approval)");

  await toggleApproval();
  await press("Turn approvals off");
  await review();
  expect(shownText()).toMatch(/Default \(approval OFF\)\s+• Standing stop-losses and take-profits: 1/);
  // Up to this point all choices live in the panel. The single patch expected below then carries
  // trade mode, account mode and approval together.
  expect(patches).toEqual([]);
  await press("Go live");
  expect(patches).toMatchObject([{ mcpTradeMode: "live", accountMode: "live", mcpLiveApproval: false }]);
});

it("stays at the last look when the host refuses, and keeps an agent that was added meanwhile", async () => {
  const { host, patches } = await openPanel();
  await review();
  const { config } = host.answers;
  // Only update is replaced; reading the config still works, so the failure comes from the write
  // itself.
  host.answers.config = { ...config, update: () => Promise.reject(new Error("Disk is full")) };
  await press("Go live");
  expect(shownText()).toContain("Go live failed: Disk is full");

  // The second try reads a config with an agent that was not there during the review. It claims to
  // be live, but was never picked, so it has to be written as paper.
  const mcpAgents = [defaultAgent(), { ...defaultAgent("live"), id: "late" }];
  host.answers.config = { ...config, get: async () => withDefaultConfig({ mcpAgents }) };
  await press("Go live");
  expect(patches[0]?.mcpAgents?.map(({ id, mode }) => `${id} ${mode}`)).toEqual([
    "default live",
    "late paper",
  ]);
});

// Storing the change and the engine taking it are two events. Between them the panel may say that
// the change is waiting, but not that agents are live.
it("tells neither switch as done before the engine has taken it", async () => {
  const { reportEngine, onClose } = await openPanel();
  await review();
  reportEngine("database is locked");
  await press("Go live");
  expect(shownText()).toContain("the engine has not taken the change yet");
  expect(shownText()).not.toMatch(/Agents are LIVE|Switched the app/);
  reportEngine();
  expect(shownText()).toMatch(/Agents are LIVE.*Switched the app to Live and connected/);

  // The same rule holds on the way back: the panel closes, yet the announcement must not appear
  // while the engine reports an error.
  reportEngine("database is locked");
  await press("Agents back to paper");
  expect(onClose).toHaveBeenCalled();
  expect(shownText()).not.toContain("Agents are back on paper");
});

it("doesn't take a stopped engine's empty answers for a lost wallet, or for agents that never traded", async () => {
  const { host } = await openPanel();
  const noWallet = { hasWalletKey: false } as CredentialStatus;
  host.answers.credentials = {
    status: async () => noWallet,
    statusAll: async () => ({ current: "mainnet", mainnet: noWallet }),
  };
  // The stop is pushed before the credentials change, so the empty wallet answer arrives when the
  // engine is already known to be stopped and must read as unavailable, not as no wallet.
  act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "stopped" }));
  await act(async () => host.push("credentials", "onChanged", undefined as never));
  expect(shownText()).toContain("Wallet status is unavailable");
  expect(shownText()).not.toMatch(/No wallet connected|No paper trades yet/);
});

it("asks for a new review when the picked agent was switched off meanwhile", async () => {
  const other = { ...defaultAgent(), id: "other", name: "Other" };
  await openPanel({ mcpAgents: [defaultAgent("live"), other] });
  await review();
  // Disabling the one picked agent leaves nothing to apply, which sends the panel back to the
  // checklist.
  await act(() => window.tavrek.config.update({ mcpAgents: [{ ...defaultAgent(), enabled: false }, other] }));
  // Picking another agent makes a change possible again, but the earlier review must not come back
  // with it.
  fireEvent.click(screen.getByRole("checkbox", { name: /Other/ }));
  expect(screen.queryByRole("button", { name: "Go live" })).toBeNull();
});

it("keeps the review while the engine is slow, and then shows what was changed meanwhile", async () => {
  const { host } = await openPanel();
  await review();
  const { config } = host.answers;
  // Replaced inside update with the function that lets the held write finish, so the test decides
  // when the engine answers.
  let answer = () => {};
  host.answers.config = {
    ...config,
    async update(patch) {
      // The normal config answers are put back first. Otherwise the update two steps on would call
      // this same function again, and the later change to paper would be held up too.
      host.answers.config = config;
      const stored = await window.tavrek.config.update(patch);
      return new Promise((resolve) => (answer = () => resolve(stored)));
    },
  };
  await press("Go live");
  expect(shownText()).toContain("Switch the whole app from Paper to Live");

  // This change lands while the first write still hangs. The panel keeps the reviewed state until
  // the answer comes, and then has to show that agents are not live after all.
  await act(() => window.tavrek.config.update({ mcpTradeMode: "paper" }));
  await act(async () => answer());
  expect(shownText()).toContain("agents are not live on real money yet");
});

it("opens on the live state when agents trade live, and tells a cap of 0 as none", async () => {
  await openPanel({
    accountMode: "live",
    mcpTradeMode: "live",
    mcpAgents: [defaultAgent("live")],
    mcpDailySpendUsd: 0,
    mcpDailyLossUsd: 0,
  });
  // The two caps set to 0 read as "no cap"; the order size and position count are not set by this
  // test and come from the default config.
  expect(shownText()).toContain(
    "No cap per day, $25.00 per order, 10 open positions, no cap on a day's loss.",
  );
  // Nothing was applied in this panel, so it must not claim a switch that happened earlier.
  expect(shownText()).not.toContain("Switched the app");
});
