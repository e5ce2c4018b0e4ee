// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, describe, expect, it, vi } from "vitest";
import type { ProviderHealth, ProviderStats } from "#model/engine/terminalMarkets";
import { failResult, okResult } from "#model/results/resultEnvelope";
import { demoteGlassToFrost, setGlassQuality } from "#ui/glass/glassState";
import { button, waitUntilReady } from "#ui/kit/testing/userActions";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { DangerZone } from "./DangerZone";
import { DataPrivacySection } from "./DataPrivacySection";
import { GlassQualityPicker } from "./GlassQualityPicker";
import { SettingsPage } from "./SettingsPage";

// One test switches to fake timers; without the reset they would leak into the tests after it.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * The async act lets promise handlers started by the click settle before the next assertion. The
 * void drops the boolean that fireEvent returns.
 */
const click = (element: HTMLElement) => act(async () => void fireEvent.click(element));

// Both bridge calls reject, so each message has to carry the error's own text.
it("shows why a restart or a preference failed, and keeps the stored value", async () => {
  setGlassQuality("frost");
  await renderInApp(<SettingsPage title="Settings" onNav={() => undefined} />, {
    answers: {
      backend: { restart: () => Promise.reject(new Error("No engine found")) },
      state: { setStartMinimized: () => Promise.reject(new Error("Disk full")) },
    },
  });
  await click(button("Restart backend"));
  screen.getByText("Restart failed: No engine found");
  await click(screen.getByText("Start minimized to tray"));
  screen.getByText("Disk full");
  // The switch is still off because the write was refused.
  screen.getByRole("switch", { name: "Start minimized to tray", checked: false });
  await waitUntilReady("Restart backend");
});

it("names a step-down of the glass until Auto is picked again", async () => {
  setGlassQuality("auto");
  await renderInApp(<GlassQualityPicker />);
  // Stands in for the automatic step-down, which changes the glass but not the picked setting: the
  // Auto tab is still selected in the next step.
  act(demoteGlassToFrost);
  screen.getByText(/^Frost — Auto stepped down/);
  // Clicking the tab that is already selected must count as a new pick and bring live glass back.
  await click(screen.getByRole("tab", { name: "Auto", selected: true }));
  screen.getByText("Live glass.");
  await click(screen.getByRole("tab", { name: "Frost" }));
  screen.getByText("Frost.");
});

describe("data and privacy", () => {
  // The base row: each case overrides only the numbers it is about.
  const idle = {
    purpose: "Books",
    calls: 2,
    errors: 0,
    latencyMs: null,
    cacheHits: 0,
    cacheMisses: 0,
    parkedUntil: null,
  };
  // Hosts are numbered by position, so the first row is host0. The report always says offline,
  // which lets a test tell this flag from the configured one passed as a prop.
  const report = (rows: Partial<ProviderStats>[]): ProviderHealth => ({
    providers: rows.map((row, index) => ({ ...idle, host: `host${index}`, ...row })),
    offline: true,
    fetchedAt: "",
  });
  const open = (health: () => Promise<ProviderHealth>, offline = false) =>
    renderInApp(<DataPrivacySection offline={offline} onToggle={() => undefined} />, {
      answers: { terminal: { health } },
    });

  // Missing counts show a dash, not 0. In the third case the calls are 1200 + 2 + 2 = 1204. Its
  // last row lacks the misses, so its 9 hits are left out as well: 1 hit of 3 lookups gives 33%,
  // where counting them would give 83%. In the fourth, 29 of 200 is 14.5%, shown as 15%.
  it.each<[Partial<ProviderStats>[], string]>([
    [[{}], "2 request(s) this session, 0 error(s)."],
    [[{ calls: null, errors: null }], "— request(s) this session, — error(s)."],
    [
      [
        { calls: 1200, cacheHits: 1 },
        { errors: 3, cacheMisses: 2 },
        { cacheHits: 9, cacheMisses: null },
      ],
      "1,204 request(s) this session, 3 error(s) · 33% served from cache without a request.",
    ],
    [
      [{ cacheHits: 29, cacheMisses: 171 }],
      "2 request(s) this session, 0 error(s) · 15% served from cache without a request.",
    ],
  ])("sums %j", async (rows, line) => {
    await open(async () => report(rows));
    screen.getByText(line);
  });

  it("says that offline mode leaves positions without their stops", async () => {
    await open(async () => report([]), true);
    screen.getByText(/Stop-losses and take-profits are paused/);
  });

  it("skips ticks while a request waits, keeps the table after a failure, and shows the configured switch", async () => {
    vi.useFakeTimers();
    // The first request takes 12 seconds and each later one fails.
    const health = vi
      .fn<() => Promise<ProviderHealth>>()
      .mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 12_000, report([{}]))))
      .mockRejectedValue(new Error("busy"));
    await open(health);
    // Past the first answer, yet still one call: the ticks that fell into the wait were dropped,
    // not queued. The next regular tick arrives within the following second.
    await act(() => vi.advanceTimersByTimeAsync(14_000));
    expect(health).toHaveBeenCalledTimes(1);
    await act(() => vi.advanceTimersByTimeAsync(1000));
    expect(health).toHaveBeenCalledTimes(2);
    // The second request has failed by now, and the row of the first is still shown.
    screen.getByText("host0");
    // Off, as the offline prop says, although the report claims offline.
    screen.getByRole("switch", { checked: false });
  });
});

describe("the full reset", () => {
  type FactoryReset = typeof window.tavrek.app.factoryReset;
  const field = () => screen.getByPlaceholderText<HTMLInputElement>("RESET");
  // Confirms with Enter in the field instead of the button, so the word check has to hold on that
  // path too.
  async function submit(word: string, factoryReset: FactoryReset) {
    await renderInApp(<DangerZone />, { answers: { app: { factoryReset } } });
    await click(button("Full reset"));
    fireEvent.change(field(), { target: { value: word } });
    await act(async () => void fireEvent.keyDown(field(), { key: "Enter" }));
  }

  // The word must match exactly: empty, in another case or with an extra character it is refused,
  // and the reset is never called.
  it.each(["", "Reset", "RESET!"])("refuses %j, and forgets it when closed", async (word) => {
    const factoryReset = vi.fn();
    await submit(word, factoryReset);
    screen.getByText("Type RESET (uppercase) to confirm.");
    expect([field().value, button("Wipe everything").disabled]).toEqual([word, true]);
    // Closing and opening again has to start with an empty field, so that a half-typed word is not
    // waiting there.
    fireEvent.keyDown(field(), { key: "Escape" });
    await click(button("Full reset"));
    expect(field().value).toBe("");
    expect(factoryReset).not.toHaveBeenCalled();
  });

  // The summary lists table counts but leaves out zeros and the _meta entry; with nothing left to
  // list, the engine's message is shown. A rejected call differs from a refusal: after a timeout
  // the wipe may have happened, so the text calls the outcome unknown.
  it.each<[string, FactoryReset]>([
    [
      "Wiped — positions: 12, runs: 1",
      async () => okResult({ deleted: { positions: 12, signals: 0, _meta: 3, runs: 1 } }),
    ],
    ["Cleared 0 row(s)", async () => okResult({ deleted: { positions: 0 } }, "Cleared 0 row(s)")],
    ["The disk is full", async () => failResult("The disk is full")],
    [
      "No answer came back. The outcome is unknown: look at Bot positions before trying again.",
      () => Promise.reject(new Error("RPC factoryReset timed out after 30000ms")),
    ],
  ])("ends with %j", async (text, factoryReset) => {
    // Blanks around the word are accepted.
    await submit(" RESET ", factoryReset);
    screen.getByText(text);
    // Whatever the outcome, the dialog closes and the button can be used again.
    expect([screen.queryByRole("dialog"), button("Full reset").disabled]).toEqual([null, false]);
  });

  it("can't be opened again while it runs, not even after leaving the page", async () => {
    // The promise never settles, so the reset is still running when the page is unmounted. The
    // fresh render must find the button disabled, which state inside the component could not
    // provide.
    await submit("RESET", () => new Promise(() => undefined));
    cleanup();
    await renderInApp(<DangerZone />);
    expect(button("Full reset").disabled).toBe(true);
  });
});
