// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, describe, expect, it, vi } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import type { BackendInfo, BackendStatus } from "#model/engine/backendInfo";
import type { CredentialStatus } from "#model/engine/credentials";
import type { Crypto15mStatus, CryptoPositionRecord } from "#model/engine/crypto";
import type { BotPosition } from "#model/engine/ledger";
import type {
  OrderOrigin,
  StandingInstruction,
  WorkingOrder,
  WorkingOrders,
} from "#model/engine/terminalOrders";
import { wait } from "#ui/kit/testing/userActions";
import { defaultBackendInfo } from "../store/appStoreValue";
import type { Answers } from "../testing/fakeBridge";
import { startApp } from "../testing/startApp";
import { accountGoLiveChecklist } from "./accountGoLiveChecklist";

const wallet = { hasWalletKey: true, address: "0xab" } as CredentialStatus;
const credentials = { current: "mainnet", mainnet: wallet } as const;
const tested = { balanceUsd: 12.5, ready: true, issues: [], fatalIssues: [], region: null };

const dialog = () => within(screen.getByRole("dialog"));
const press = (name: string | RegExp) =>
  act(async () => fireEvent.click(dialog().getByRole("button", { name })));
const pressPill = (name: string) =>
  act(async () => {
    const pill = screen.getByRole("button", { name });
    pill.focus();
    fireEvent.click(pill);
  });

afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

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

it("goes live only a second after something else has been armed", async () => {
  vi.useFakeTimers();
  vi.spyOn(Element.prototype, "getBoundingClientRect").mockReturnValue(new DOMRect(0, 0, 100, 30));
  const { changeState } = await startWithWallet({});
  await wait(1000);
  await pressPill("Paper");
  await press(/^Test wallet/);
  fireEvent.click(dialog().getByRole("checkbox"));
  const isReady = () =>
    dialog().getByRole("button", { name: "Switch to Live" }).getAttribute("aria-disabled") !== "true";
  await wait(1000);
  expect(isReady()).toBe(true);
  changeState({ config: withDefaultConfig({ enableTrading: true }) });
  expect(isReady()).toBe(false);
  await wait(1000);
  expect(isReady()).toBe(true);
});

it("goes live after the wallet's test and the tick, and back to paper with a warning", async () => {
  const { host } = await startWithWallet({ enableTrading: true, mcpTradeMode: "paper" });
  const switchButton = () => dialog().getByRole<HTMLButtonElement>("button", { name: "Switch to Live" });

  await pressPill("Paper");
  expect(dialog().getByText(/still needs you/).textContent).toBe(
    "Polymarket wallet, Real money still needs you.",
  );
  await press(/^Test wallet/);
  expect(dialog().getByText("Tested with Polymarket · balance $12.50.")).toBeTruthy();
  expect(switchButton().disabled).toBe(true);
  fireEvent.click(dialog().getByRole("checkbox"));
  const { config } = host.answers;
  let answer = () => {};
  const engineAnswer = new Promise<void>((resolve) => {
    answer = resolve;
  });
  host.answers.config = { update: (patch) => engineAnswer.then(() => config?.update?.(patch) as never) };
  await press("Switch to Live");
  expect(dialog().getByRole<HTMLButtonElement>("button", { name: "Stay on Paper" }).disabled).toBe(true);
  await act(async () => answer());
  host.answers.config = config;
  expect(screen.queryByRole("dialog")).toBeNull();
  expect(document.activeElement?.textContent).toBe("Live");
  expect(screen.getByText("The app is LIVE: orders now spend the real USDC in your wallet.")).toBeTruthy();

  const positions = [
    { id: 1, status: "filled", resolved: false },
    { id: 2, status: "filled", resolved: true },
    { id: 3, status: "canceled", resolved: false },
  ] as BotPosition[];
  host.answers.data = { ...host.answers.data, positions: async () => positions };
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

it("no longer offers to stay on Paper once another window has gone live", async () => {
  const { changeState } = await startApp({});
  await pressPill("Paper");
  await changeState({ config: withDefaultConfig({ accountMode: "live" }) });
  expect(screen.queryByRole("dialog")).toBeNull();
});

const origins = ["manual", "main", "external", "crypto15m", undefined] as OrderOrigin[];
const orders = origins.map((origin) => ({ origin }) as WorkingOrder);
const listed = async (note: string | null = null) => ({ orders, note, fetchedAt: "" });

it.each<[string, () => Promise<WorkingOrders>, BackendInfo["lostRows"], string]>([
  ["lists them", listed, {}, "3"],
  ["couldn't read them all", () => listed("Polymarket doesn't answer."), {}, "—"],
  ["sends some in a form that nobody can read", listed, { terminalOrders: 1 }, "—"],
  ["hangs", () => new Promise(() => {}), {}, "—"],
])("leaves Live, and counts the orders that can still fill, when the engine %s", async (...situation) => {
  const [, orders, lostRows, count] = situation;
  const { host } = await startApp({ config: { accountMode: "live" } });
  host.answers.terminal = { orders };
  act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "running", lostRows }));
  await pressPill("Live");
  dialog().getByText(`Orders placed by hand or elsewhere that rest on the book: ${count}.`, { exact: false });
  await press("Switch to Paper");
  expect(screen.getByRole("button", { name: "Paper" })).toBeTruthy();
  screen.getByText(/^Back on Paper.* can still fill\.$/);
});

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
  host.answers.crypto15m = withoutBets;
  if (instructions) {
    host.answers.terminal = {
      standing: async () => ({ instructions: instructions as StandingInstruction[] }),
    };
  }
  await pressPill("Paper");
  dialog().getByText(detail);
});

it("goes live by no answer of an earlier look: a stop may have been armed since", async () => {
  const { host } = await startApp({});
  host.answers.crypto15m = withoutBets;
  host.answers.terminal = { standing: async () => ({ instructions: [] }) };
  await pressPill("Paper");
  dialog().getByText(/^Nothing is armed/);
  await press("Stay on Paper");
  host.answers.terminal = { standing: () => new Promise(() => {}) };
  await pressPill("Paper");
  dialog().getByText(/^Standing stops are not counted yet/);
});

const withoutBets = { status: async () => ({ open: [] }) as unknown as Crypto15mStatus };
const bet = { status: "filled", filledContracts: 5 } as CryptoPositionRecord;

it.each<[ConfigPatch, CryptoPositionRecord[] | null, RegExp]>([
  [{ takeProfitPct: 0.05 }, [], /^1 armed: Main engine: off, but its exits sell/],
  [
    { enableTrading: true, flattenOnDailyStop: true },
    [],
    /^1 armed: Main engine .*, sells every position at its daily loss limit/,
  ],
  [{ flattenOnDailyStop: true, stopLossOnDay: 0 }, [bet], /^1 armed: Crypto: off, but its exits sell/],
  [{}, null, /^1 armed: Crypto: off, but its exits sell/],
  [{}, [{ ...bet, filledContracts: null }], /^1 armed: Crypto: off, but its exits sell/],
  [{ crypto15mExitThreshold: 0 }, [bet], /^Nothing is armed/],
  [
    {},
    [
      { ...bet, status: "dry_run" },
      { ...bet, filledContracts: 0 },
    ],
    /^Nothing is armed/,
  ],
])(
  "names what engines sell, also while they are off, before going live: %j",
  async (config, open, detail) => {
    const { host } = await startApp({ config });
    host.answers.terminal = { standing: async () => ({ instructions: [] }) };
    if (open) host.answers.crypto15m = { status: async () => ({ open }) as Crypto15mStatus };
    await pressPill("Paper");
    dialog().getByText(detail);
  },
);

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
  host.answers.crypto15m = withoutBets;
  host.answers.terminal = { standing: async () => ({ instructions: [] }) };
  await pressPill("Paper");
  dialog().getByText(detail);
});

describe("a switch to Paper that the engine refuses", () => {
  const promise = /Nothing sends a real order now/;

  async function switchAgainstEngine() {
    const app = await startApp({ config: { accountMode: "live", enableTrading: true } });
    const reportEngine = (configError?: string, status: BackendStatus = "running") => {
      const info = { ...defaultBackendInfo, status, configError };
      app.host.answers.backend = { info: async () => info };
      act(() => app.host.push("backend", "onInfo", info));
    };
    await pressPill("Live");
    reportEngine("database is locked");
    await press("Switch to Paper");
    return { ...app, reportEngine };
  }

  it("warns and promises nothing until the engine has taken it", async () => {
    const { reportEngine } = await switchAgainstEngine();
    expect(screen.getByRole("alert").textContent).toMatch(/may still be Live.*database is locked/);
    expect(screen.queryByText(promise)).toBeNull();
    expect(screen.queryByText(/engines send nothing/)).toBeNull();

    reportEngine();
    expect(screen.queryByRole("alert")).toBeNull();
    screen.getByText(promise);
  });

  it("promises nothing when the engine is only restarted", async () => {
    const { reportEngine } = await switchAgainstEngine();
    reportEngine(undefined, "restarting");
    reportEngine("database is locked");
    expect(screen.queryByText(promise)).toBeNull();
  });

  it("is not announced after the user has gone Live again", async () => {
    const { reportEngine, changeState } = await switchAgainstEngine();
    changeState({ config: withDefaultConfig({ accountMode: "live" }) });
    reportEngine();
    expect(screen.queryByText(promise)).toBeNull();
  });
});
