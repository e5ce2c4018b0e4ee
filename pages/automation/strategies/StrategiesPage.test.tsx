// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { Crypto15mStatus } from "#model/engine/crypto";
import type { ScriptStatusEvent } from "#model/engine/events";
import type { EdgePreset, ScriptApiDocs, ScriptRecord, ScriptSaveResult } from "#model/engine/scripts";
import { SCRIPT_CHANGED_TEXT } from "#model/texts/scriptChangedText";
import { button } from "#ui/kit/testing/userActions";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { StrategiesPage } from "./StrategiesPage";

type Scripts = DesktopBridge["scripts"];

const preset: EdgePreset = {
  id: "fade",
  name: "Fade",
  tagline: "Fades spikes.",
  expected: "About nothing.",
  risks: "Trends.",
  bankrollMin: 50,
  code: 'BANKROLL_USD = 100\nRISK = "medium"\n',
};

const script = (fields: Partial<ScriptRecord>) =>
  ({
    id: "s1",
    name: "Fade",
    code: 'RISK = "low"\n',
    enabled: true,
    dryRun: true,
    ...fields,
  }) as ScriptRecord;

/** Trades as soon as it is switched on in Live. */
async function readCryptoEngine() {
  const { crypto15mEnabled, accountMode } = await window.tavrek.config.get();
  return { authed: true, trading: crypto15mEnabled && accountMode === "live" } as Crypto15mStatus;
}

async function renderPage(config: ConfigPatch = {}, installed?: ScriptRecord) {
  let stored = installed;
  const scripts = {
    docs: async () => ({ presets: [preset] }) as ScriptApiDocs,
    list: vi.fn<Scripts["list"]>(async () => ({ scripts: stored ? [stored] : [] })),
    save: vi.fn<Scripts["save"]>(async ({ code = "" }) => {
      stored = { ...(stored ?? script({ enabled: false })), code };
      return { script: stored } as ScriptSaveResult;
    }),
    setEnabled: vi.fn<Scripts["setEnabled"]>(async (_id, enabled) => ({
      script: { ...(stored ?? script({})), enabled },
    })),
  };
  const page = <StrategiesPage title="Strategies" onNav={vi.fn()} />;
  const options = { config, answers: { scripts, crypto15m: { status: readCryptoEngine } } };
  return { scripts, ...(await renderInApp(page, options)) };
}

const press = (name: string | RegExp) => act(async () => fireEvent.click(button(name)));
const bankrollField = () => screen.getByRole<HTMLInputElement>("spinbutton");
const typeBankroll = (value: string) => fireEvent.change(bankrollField(), { target: { value } });

afterEach(cleanup);

const loadHourly = () => {
  const card = within(screen.getByRole("article", { name: "Hourly markets" }));
  return act(async () => fireEvent.click(card.getByRole("button", { name: "Load settings" })));
};

it.each<[ConfigPatch, asks: boolean, notice: RegExp]>([
  [{ accountMode: "live" }, false, /^Hourly markets settings loaded\. The engine is still off/],
  [{ crypto15mEnabled: true }, false, /^Hourly markets settings loaded$/],
  [
    { accountMode: "live", crypto15mEnabled: true },
    true,
    /^Hourly markets settings loaded — the engine is LIVE/,
  ],
])("with %j, a quick start asks before it is loaded: %s", async (current, asks, notice) => {
  const { config, patches } = await renderPage(current);
  await loadHourly();
  if (asks) {
    screen.getByText(
      "The crypto engine trades by it at once: 5 contracts a bet, up to 2 open, stops for the day after losing $10.",
    );
    expect(patches).toEqual([]);
    await press("Apply");
  }
  screen.getByText(notice);
  within(screen.getByRole("article", { name: "Hourly markets" })).getByText("Loaded");
  expect(config()).toMatchObject({ ...current, crypto15mInterval: "hourly" });
});

it("starts the crypto engine only on a clear yes, and stops it without asking", async () => {
  const { patches, host } = await renderPage({ accountMode: "live" });
  await press("Start engine…");
  fireEvent.mouseDown(screen.getByRole("dialog"));
  await press("Cancel");
  expect(patches).toEqual([]);

  await press("Start engine…");
  await press("Start trading live");
  const { config } = host.answers;
  host.answers.config = { update: () => Promise.reject(new Error("Disk full")) };
  await press("Stop engine");
  screen.getByText("Could not switch the engine: Disk full");
  screen.getByText("Crypto engine LIVE");

  host.answers.config = config;
  await press("Stop engine");
  expect(patches).toEqual([{ crypto15mEnabled: true }, { crypto15mEnabled: false }]);
});

it("doesn't call an engine live that has yet to hear of its stop", async () => {
  await renderInApp(<StrategiesPage title="Strategies" onNav={vi.fn()} />, {
    config: { accountMode: "live" },
    answers: { crypto15m: { status: async () => ({ authed: true, trading: true }) as Crypto15mStatus } },
  });
  await loadHourly();
  screen.getByText(/^Hourly markets settings loaded\. The engine is still off/);
});

it("doesn't say that an engine without a report isn't trading", async () => {
  await renderInApp(<StrategiesPage title="Strategies" onNav={vi.fn()} />, {
    config: { accountMode: "live" },
    answers: { crypto15m: { status: () => Promise.reject(new Error("Busy.")) } },
  });
  await press("Start engine…");
  await press("Start trading live");
  screen.getByText(/^Crypto engine is LIVE/);
});

it.each<[Partial<BackendInfo>, Partial<Crypto15mStatus>, AppConfig["accountMode"], RegExp]>([
  [{}, {}, "paper", /the app is in Paper/],
  [{}, { authed: false }, "live", /once your wallet is connected/],
  [{}, { haltReason: "daily loss" }, "live", /^daily loss$/],
  [{ status: "stopped" }, {}, "live", /waiting for the backend/],
])("with the backend %j and the report %j in %s, a start is not told as done", async (...setup) => {
  const [backend, report, accountMode, state] = setup;
  const status = async () => ({ authed: true, trading: false, ...report }) as Crypto15mStatus;
  await renderInApp(<StrategiesPage title="Strategies" onNav={vi.fn()} />, {
    config: { accountMode },
    backend,
    answers: { crypto15m: { status } },
  });
  await press("Start engine…");
  await press("Start trading live");
  screen.getByText(state);
  screen.getByText("Switched on.");
  expect(screen.queryByText(/^Crypto engine/)).toBeNull();
});

it("nor is a start whose engine has stopped before it was confirmed", async () => {
  const { host } = await renderPage({ accountMode: "live" });
  await press("Start engine…");
  await act(async () => host.push("backend", "onInfo", defaultBackendInfo));
  await press("Start trading live");
  screen.getByText("Switched on.");
});

it.each([
  [-25, "Expect to pay for the lesson; the −$25 daily breaker caps how much per day."],
  [0, "Expect to pay for the lesson."],
])("the question before the start names the daily breaker of the settings: %d", async (limit, text) => {
  await renderPage({ crypto15mDailyLossLimit: limit });
  await press("Start engine…");
  expect(screen.getByRole("dialog").textContent).toContain(text);
});

it.each([
  [0, "100"],
  [1, "100"],
  [120, "50"],
  [1002, "251"],
])("with a starting bankroll of $%d a preset is offered $%s", async (startBankrollUsd, offered) => {
  await renderPage({ startBankrollUsd });
  expect(bankrollField().value).toBe(offered);
});

it("installs a preset with the chosen bankroll and risk, and updates that script from then on", async () => {
  const { scripts } = await renderPage();
  typeBankroll("49");
  expect(button("Install (shadow)")).toMatchObject({ disabled: true, title: "Needs at least $50" });

  typeBankroll("250");
  await press("Aggressive");
  await press("Install (shadow)");
  const code = expect.stringMatching(/^BANKROLL_USD = 250\.0 .*\nRISK = "high" /);
  expect(scripts.save.mock.lastCall?.[0]).toEqual({ name: "Fade", code });
  expect(scripts.setEnabled).toHaveBeenCalledWith("s1", true, { code });
  screen.getByText(/^Fade installed in shadow mode/);
  screen.getByText("No shadow entries yet — waiting for a matching market.");

  await press("Update settings");
  expect(scripts.save.mock.lastCall?.[0]).toEqual({ id: "s1", name: "Fade", code });
  screen.getByText(/^Fade: shadow code replaced/);
});

it.each([
  [true, "and it is running right now.", /^Fade: ARMED code replaced — /],
  [false, "and it will be re-enabled by this install.", /^Fade: ARMED code replaced and re-enabled — /],
])("asks before replacing an armed script that is enabled: %s", async (enabled, warning, notice) => {
  const stats = { n: 5, wins: 3, losses: 2, pnlUsd: -1.5 };
  const { scripts } = await renderPage({}, script({ dryRun: false, enabled, stats }));
  expect(screen.getByRole("article", { name: "Fade" }).textContent).toContain(
    "Live record: 3W / 2L over 5 entries · -$1.50Bankroll",
  );

  await press("Update settings");
  const question = screen.getByRole("dialog").textContent;
  for (const text of [warning, "OLD code (3W/2L, -$1.50) — ", "Bankroll $100.00 · risk cautious."])
    expect(question).toContain(text);
  await press(/^Cancel/);
  expect(scripts.save).not.toHaveBeenCalled();

  await press("Update settings");
  await press("Replace the armed code");
  screen.getByText(notice);
  expect(scripts.setEnabled).toHaveBeenCalledTimes(enabled ? 0 : 1);
});

it("replaces only the script that its question was about", async () => {
  const edited = script({ code: "print(1)\n", assets: null });
  const { scripts } = await renderPage({}, edited);
  scripts.save.mockRejectedValueOnce(new Error(SCRIPT_CHANGED_TEXT));
  await press("Update settings");
  await press("Replace the code");
  const { code, dryRun, assets } = edited;
  expect(scripts.save).toHaveBeenCalledWith(expect.anything(), { code, dryRun, assets });
  screen.getByText(`Install failed: ${SCRIPT_CHANGED_TEXT}`);
});

it.each<[since: string, before: Partial<ScriptRecord>]>([
  ["while its save was on its way", {}],
  ["while its start was on its way", { enabled: false }],
])("doesn't start a script that was stopped %s", async (_, before) => {
  const { scripts } = await renderPage({}, script({ code: preset.code, ...before }));
  const stopped = script({ enabled: false });
  scripts.save.mockResolvedValue({ script: stopped } as ScriptSaveResult);
  scripts.setEnabled.mockResolvedValue({ script: stopped });
  await press("Update settings");
  screen.getByText("Fade: code replaced, but the script was stopped meanwhile.");
  expect(scripts.setEnabled).toHaveBeenCalledTimes(before.enabled === false ? 1 : 0);
});

it("offers the bankroll and the risk that the installed script has by now, until they are changed", async () => {
  const withKnobs = (bankrollUsd: number, risk: string) =>
    script({ code: `BANKROLL_USD = ${bankrollUsd}.0   # <- set\nRISK = "${risk}"\n` });
  const { host, scripts } = await renderPage({ startBankrollUsd: 1000 }, withKnobs(700, "high"));
  const edit = async (edited: ScriptRecord) => {
    scripts.list.mockResolvedValue({ scripts: [edited] });
    await act(async () => host.push("scripts", "onStatus", { id: "s1" } as ScriptStatusEvent));
  };
  expect(bankrollField().value).toBe("700");
  await edit(withKnobs(70, "low"));
  expect([bankrollField().value, button("Cautious").getAttribute("aria-pressed")]).toEqual(["70", "true"]);
  typeBankroll("90");
  await edit(withKnobs(60, "low"));
  expect(bankrollField().value).toBe("90");

  await edit(withKnobs(90, "low"));
  await edit(withKnobs(50, "low"));
  expect(bankrollField().value).toBe("50");
});

it("asks before replacing code that the user has edited", async () => {
  const { scripts } = await renderPage({}, script({ code: `${preset.code}print("mine")\n` }));
  await press("Update settings");
  await press("Cancel");
  expect(scripts.save).not.toHaveBeenCalled();
  await press("Update settings");
  await press("Replace the code");
  await press("Update settings");
  expect([screen.queryByRole("dialog"), scripts.save.mock.calls.length]).toEqual([null, 2]);
});

it("tells why an install failed, and finds a script that was saved but not enabled", async () => {
  const { scripts } = await renderPage();
  scripts.save.mockResolvedValueOnce({ errors: ["line 1: bad", "line 2: worse"] } as ScriptSaveResult);
  await press("Install (shadow)");
  screen.getByText("Could not install: line 1: bad; line 2: worse");

  scripts.save.mockRejectedValueOnce(new Error("Error: backend exited"));
  await press("Install (shadow)");
  screen.getByText(/outcome is unknown: look at Scripts/);

  scripts.setEnabled.mockRejectedValue(new Error("Too many scripts"));
  await press("Install (shadow)");
  screen.getByText("Install failed: Too many scripts");
  button("Update settings");
});
