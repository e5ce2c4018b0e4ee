// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import type { ConfigPatch } from "#model/config/appConfig";
import type { CredentialStatus } from "#model/engine/credentials";
import type { BotPosition } from "#model/engine/ledger";
import type { StandingInstruction } from "#model/engine/terminalOrders";
import { defaultBackendInfo } from "../store/appStoreValue";
import type { Answers } from "../testing/fakeBridge";
import { startApp } from "../testing/startApp";
import { accountGoLiveChecklist } from "./accountGoLiveChecklist";

/**
 * The address matters: the fingerprint "0xab|" in the checklist test below is built on it.
 */
const wallet = { hasWalletKey: true, address: "0xab" } as CredentialStatus;
const credentials = { current: "mainnet", mainnet: wallet } as const;
const tested = { balanceUsd: 12.5, ready: true, issues: [], fatalIssues: [], region: null };

const dialog = () => within(screen.getByRole("dialog"));
/**
 * Searches inside the dialog only, so a button of the same name on the page behind can't be
 * pressed by mistake. The async act lets the promises that the click starts settle before the next
 * assertion.
 */
const press = (name: string | RegExp) =>
  act(async () => fireEvent.click(dialog().getByRole("button", { name })));
/**
 * The pill that shows the current mode lies outside the dialog. It is focused by hand because
 * fireEvent.click doesn't move focus, and the tests check where focus is after the dialog has
 * closed.
 */
const pressPill = (name: string) =>
  act(async () => {
    const pill = screen.getByRole("button", { name });
    pill.focus();
    fireEvent.click(pill);
  });

afterEach(cleanup);

// Selling is still possible in a close_only region, so with nothing armed the wallet step only
// warns and the checklist is ready. One armed engine sets buys to true, and the same region then
// blocks. The tick is given and armedStops is 0, so the armed list alone makes the difference.
it.each([
  [[], "keys warn, engines ok, ack ok", true],
  [["Copy trading: on"], "keys block, engines warn, ack ok", false],
])("a region where one can only sell blocks what would buy: armed %j", (armed, states, isReady) => {
  const verify = { ...tested, ok: true, message: "", fingerprint: "0xab|" };
  const region = { status: "close_only" } as const;
  const { steps, ready } = accountGoLiveChecklist({
    creds: credentials,
    verify,
    armed,
    armedStops: 0,
    ack: true,
    region,
  });
  expect(steps.map(({ id, state }) => `${id} ${state}`).join(", ")).toBe(states);
  expect(ready).toBe(isReady);
});

/**
 * Answers are replaced after the app has started, so the push of onChanged is needed to make it
 * read the wallet; without it the dialog would still work with the credentials from the start.
 */
async function startWithWallet(config: ConfigPatch) {
  const app = await startApp({ config });
  app.host.answers.credentials = {
    status: async () => wallet,
    statusAll: async () => credentials,
    test: async () => ({ ok: true, data: tested }),
  };
  await act(async () => app.host.push("credentials", "onChanged", undefined as never));
  return app;
}

it("goes live after the wallet's test and the tick, and back to paper with a warning", async () => {
  const { host } = await startWithWallet({ enableTrading: true, mcpTradeMode: "paper" });
  const switchButton = () => dialog().getByRole<HTMLButtonElement>("button", { name: "Switch to Live" });

  await pressPill("Paper");
  expect(dialog().getByText(/still needs you/).textContent).toBe(
    "Polymarket wallet, Real money still needs you.",
  );
  await press(/^Test wallet/);
  expect(dialog().getByText("Tested with Polymarket · balance $12.50.")).toBeTruthy();
  // A passed wallet test isn't enough: the box is still unticked, and both steps must stop
  // blocking.
  expect(switchButton().disabled).toBe(true);
  fireEvent.click(dialog().getByRole("checkbox"));
  const { config } = host.answers;
  let answer = () => {};
  // Holds back the config write so that the time between the click and the engine's answer can be
  // observed. The wrapper calls the original answer, which was taken out beforehand, so the patch
  // is still applied once the promise resolves.
  const engineAnswer = new Promise<void>((resolve) => {
    answer = resolve;
  });
  host.answers.config = { update: (patch) => engineAnswer.then(() => config?.update?.(patch) as never) };
  await press("Switch to Live");
  // While the write is pending the user can't back out through this button, as the switch may
  // already be under way.
  expect(dialog().getByRole<HTMLButtonElement>("button", { name: "Stay on Paper" }).disabled).toBe(true);
  await act(async () => answer());
  // Puts the immediate answer back, because the switch to Paper further down writes the config
  // too.
  host.answers.config = config;
  expect(screen.queryByRole("dialog")).toBeNull();
  expect(document.activeElement?.textContent).toBe("Live");
  expect(screen.getByText("The app is LIVE: orders now spend the real USDC in your wallet.")).toBeTruthy();

  // Only the first counts as open: the second is filled but already resolved, and the third was
  // canceled. Hence the 1 in the text below.
  const positions = [
    { id: 1, status: "filled", resolved: false },
    { id: 2, status: "filled", resolved: true },
    { id: 3, status: "canceled", resolved: false },
  ] as BotPosition[];
  host.answers.data = { ...host.answers.data, positions: async () => positions };
  // The error outweighs the empty list: the count becomes null and is shown as a dash, not as 0.
  host.answers.terminal = { standing: async () => ({ instructions: [], error: "not running" }) };
  await act(async () => host.push("app", "onDataReset", undefined as never));
  await pressPill("Live");
  expect(dialog().getByText(/^Open positions/).textContent).toBe(
    "Open positions the engines track: 1 · armed standing instructions: —.",
  );
  await press("Switch to Paper");
  expect(screen.getByText(/^Back on Paper/)).toBeTruthy();
  expect(document.activeElement?.textContent).toBe("Paper");
});

it("leaves Live at once when the engine hangs, and says that orders by hand stay", async () => {
  const { host } = await startApp({ config: { accountMode: "live" } });
  // This promise never settles, so the count of standing instructions stays unknown for the whole
  // test. Leaving Live must not wait for it.
  host.answers.terminal = { standing: () => new Promise(() => {}) };
  await pressPill("Live");
  // getByText throws when nothing matches, so the bare call is an assertion.
  dialog().getByText("Orders that you placed by hand stay on the book and can still fill.");
  await press("Switch to Paper");
  expect(screen.getByRole("button", { name: "Paper" })).toBeTruthy();
});

// Only armed stop-losses and take-profits that don't guard paper contracts count. In the first
// case an alert sells nothing and the stop-loss isn't armed, giving 0. In the second, three are
// armed and the paper one drops out, giving 2. A missing paper flag counts as real.
it.each<[string, Partial<StandingInstruction>[] | null, RegExp]>([
  [
    "nothing that sells",
    [
      { kind: "alertAbove", armed: true },
      { kind: "stopLoss", armed: false },
    ],
    /^Nothing is armed/,
  ],
  [
    "two exits, and one of paper contracts",
    [
      { kind: "stopLoss", armed: true },
      { kind: "takeProfit", armed: true, paper: false },
      { kind: "stopLoss", armed: true, paper: true },
    ],
    /^2 armed: Standing stop-losses/,
  ],
  ["no answer", null, /^Standing stops are not counted yet/],
])("counts standing instructions before going live: %s", async (_, instructions, detail) => {
  const { host } = await startApp({});
  // Null leaves the terminal's answer as startApp set it up, which is the case where the stops
  // can't be counted.
  if (instructions) {
    host.answers.terminal = {
      standing: async () => ({ instructions: instructions as StandingInstruction[] }),
    };
  }
  await pressPill("Paper");
  dialog().getByText(detail);
});

// An unclear answer counts as a risk: only a plain running: false clears the agent. A status
// without that field and a rejected call both give "may be running".
it.each<[string, Answers["autopilot"], RegExp]>([
  [
    "runs",
    { status: async () => ({ running: true }) },
    /^1 armed: AI agents LIVE: Default .*Autopilot running/,
  ],
  ["doesn't run", { status: async () => ({ running: false }) }, /^Nothing is armed/],
  ["isn't told of", { status: async () => ({ enabled: false }) }, /^1 armed: .*may be running/],
  ["can't be asked", { status: () => Promise.reject(new Error("Busy.")) }, /^1 armed: .*may be running/],
])("before Live, an Autopilot off its schedule that %s", async (_case, autopilot, detail) => {
  const { host } = await startApp({ config: { mcpTradeMode: "live", mcpAgents: [defaultAgent("live")] } });
  host.answers.autopilot = autopilot;
  // An empty list makes the stop count 0, so the "1 armed" in the expected texts comes from the
  // agent alone.
  host.answers.terminal = { standing: async () => ({ instructions: [] }) };
  await pressPill("Paper");
  dialog().getByText(detail);
});

it("promises nothing of a switch to Paper that the engine refuses, and warns until it is taken", async () => {
  const { host } = await startApp({ config: { accountMode: "live", enableTrading: true } });
  // Plays the engine's report. Called without an argument, it clears the error, as if the settings
  // had been taken.
  const reportEngine = (configError?: string) =>
    act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "running", configError }));
  await pressPill("Live");
  // Reported before the switch, so the refusal already stands when the user confirms.
  reportEngine("database is locked");
  await press("Switch to Paper");
  // By now the window's own config says Paper, so the banner picks its paper text, which warns
  // that the engine may still be Live.
  expect(screen.getByRole("alert").textContent).toMatch(/may still be Live.*database is locked/);
  expect(screen.queryByText(/Nothing sends a real order now|engines send nothing/)).toBeNull();

  reportEngine();
  expect(screen.queryByRole("alert")).toBeNull();
});
