// @vitest-environment happy-dom
import { act, cleanup, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { EngineSwitch } from "./EngineSwitch";

const texts = {
  label: "Enable it",
  live: "Placing orders.",
  off: "Only watching.",
  notConnected: "Connect a wallet.",
  enableQuestion: { title: "Enable it?", confirmLabel: "Enable" },
};

interface Setup {
  isEnabled?: boolean;
  isBusy?: boolean;
  isTrading?: boolean;
  isConnected?: boolean;
  isHalted?: boolean;
  isSilent?: boolean;
  isOutdated?: boolean;
  configError?: string;
  accountMode?: "paper" | "live";
  status?: "running" | "stopped";
}

async function renderSwitch(setup: Setup) {
  const {
    isEnabled = true,
    isBusy = false,
    accountMode = "live",
    status = "running",
    configError,
    isSilent,
    ...reported
  } = setup;
  const usual = { isTrading: false, isConnected: true, isHalted: false, isOutdated: false };
  const report = isSilent ? null : { ...usual, ...reported };
  const onSwitch = vi.fn();
  await renderInApp(<EngineSwitch {...{ texts, isEnabled, isBusy, report, onSwitch }} />, {
    config: { accountMode },
    backend: { status, configError },
  });
  return onSwitch;
}

afterEach(cleanup);

it.each<[Setup, string, RegExp]>([
  [{ isEnabled: false }, "OFF", /Only watching/],
  [{ isTrading: true }, "LIVE", /Placing orders/],
  [{ isTrading: true, accountMode: "paper" }, "LIVE", /Placing orders/],
  [{ isTrading: true, isEnabled: false }, "LIVE", /has not confirmed yet/],
  [{ isSilent: true, status: "stopped" }, "WAITING", /waiting for the backend/],
  [{ isSilent: true, isEnabled: false, status: "stopped" }, "OFF", /Only watching/],
  [{ isEnabled: false, configError: "No answer." }, "WAITING", /Switched off — not confirmed/],
  [{ isSilent: true }, "WAITING", /waiting for the engine to report/],
  [{ isOutdated: true }, "WAITING", /waiting for the engine to report/],
  [{ isOutdated: true, isTrading: true, isEnabled: false }, "LIVE", /has not confirmed yet/],
  [{ isConnected: false }, "WAITING", /Connect a wallet/],
  [{ isHalted: true }, "WAITING", /paused \(see below\)/],
  [{ accountMode: "paper" }, "WAITING", /from Paper to Live/],
])("%j reads %s and gives the true reason", async (setup, mode, description) => {
  await renderSwitch(setup);
  screen.getByText(mode);
  screen.getByText(description);
});

it.each([
  [true, [[false]]],
  [false, []],
])("while the page is busy, only stops go through (enabled: %s)", async (isEnabled, calls) => {
  const onSwitch = await renderSwitch({ isEnabled, isBusy: true });
  await act(async () => screen.getByRole("switch").click());
  expect(onSwitch.mock.calls).toEqual(calls);
  expect(screen.queryByRole("dialog")).toBeNull();
});
