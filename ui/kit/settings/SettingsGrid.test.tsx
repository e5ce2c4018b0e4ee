// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeAll, expect, it, vi } from "vitest";
import { type ConfigPatch, defaultConfig, withDefaultConfig } from "#model/config/appConfig";
import { setGlassQuality } from "#ui/glass/glassState";
import { ToastProvider } from "../toasts/ToastProvider";
import { SettingsGrid } from "./SettingsGrid";
import type { Setting } from "./setting";

beforeAll(() => setGlassQuality("frost"));
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

const label = "Setting";
/**
 * `as const` keeps `control` the literal "number", without which the spread rows would not fit the
 * `Setting` union.
 */
const number = { control: "number", label } as const;
const options = ["a", "b", "c"].map((id) => ({ id, label: id }));

/** The type check refuses each of these. */
[
  // @ts-expect-error no such key
  { ...number, key: "maxBetUsd" },
  // @ts-expect-error not a number
  { ...number, key: "tradeWhales" },
  // @ts-expect-error can't hold null
  { ...number, key: "maxOpenPositions", storedAs: "nullForNone" },
  // @ts-expect-error not a boolean
  { control: "toggle", label, key: "maxOpenPositions" },
  // @ts-expect-error not a value of this key
  { control: "select", label, key: "sizingMode", options: [{ id: "fixed", label }] },
  // @ts-expect-error not a value of this key
  { control: "choices", label, key: "mcpTradeMode", options: [], confirm: { when: true, title: "Sure?" } },
  // @ts-expect-error not a free text
  { control: "time", label, key: "orderStyle" },
  // @ts-expect-error can't hold null
  { control: "chips", label, key: "tradingDays", options, anyLabel: "Any" },
] satisfies Setting[];

/**
 * Draws the grid with a spy in place of the real store. The spy changes no configuration, so the
 * grid goes on showing the old values until `push` is called. Each `push` starts again from the
 * defaults and doesn't add to the one before.
 */
function show(settings: Setting[], stored: ConfigPatch = {}) {
  const write = vi.fn(async (_patch: ConfigPatch) => {});
  const grid = (config: ConfigPatch) => (
    <SettingsGrid settings={settings} config={withDefaultConfig(config)} write={write} />
  );
  const { rerender } = render(grid(stored), { wrapper: ToastProvider });
  return {
    write,
    // Each call has one argument, so flattening the calls gives the list of patches in the order
    // they were written.
    written: () => write.mock.calls.flat(),
    push: (config: ConfigPatch) => rerender(grid(config)),
  };
}

/**
 * Throws unless exactly one number field is drawn, so it also proves that a second row is hidden.
 */
const field = () => screen.getByRole<HTMLInputElement>("spinbutton");
const click = (name: string, role = "button") => act(async () => screen.getByRole(role, { name }).click());

/**
 * Types and then leaves the field. The awaited `act` lets the write, and a possible refusal,
 * settle before the test goes on.
 */
async function enter(text: string) {
  field().focus();
  fireEvent.change(field(), { target: { value: text } });
  await act(async () => field().blur());
}

/**
 * The limits are in the shown unit: 0.1 to 100 here is stored as 0.001 to 1.
 */
const fraction: Setting = { ...number, key: "minSizeFraction", storedAs: "fraction", min: 0.1, max: 100 };
const loss: Setting = { ...number, key: "stopLossOnDay", storedAs: "negative", min: 0, max: 1000 };
const expiry: Setting = { ...number, key: "orderExpirationSec", storedAs: "nullForNone" };

it.each<[Setting, number | null, string, string, number | null]>([
  [fraction, 0.07, "7", "99,85", 0.9985],
  [fraction, 0.02, "2", "0.05", 0.001],
  [fraction, 0.9985, "99.85", "150", 1],
  [{ ...fraction, isWhole: true }, 0.2, "20", "12.6", 0.13],
  [loss, -50, "50", "12.5", -12.5],
  [loss, -50, "50", "-80", -80],
  [loss, -50, "50", "-5000", -1000],
  [loss, -50, "50", "0", 0],
  [{ ...fraction, key: "lifetimeLossLimitPct", min: 0, isGuard: true }, 0.5, "50", "-80", 0.8],
  [expiry, 300, "300", "0", null],
  [expiry, null, "0", "60", 60],
  [{ ...number, key: "minContracts", max: (config) => config.maxContracts }, 5, "5", "99", 20],
])("converts between the shown and the stored number (%#)", async (setting, before, shown, typed, after) => {
  const { written } = show([setting], { [setting.key]: before });
  expect(field().value).toBe(shown);
  await enter(typed);
  expect(written()).toEqual([{ [setting.key]: after }]);
});

it("steps a loss limit down to off, and no further", async () => {
  const { written } = show([{ ...loss, step: 5 }], { stopLossOnDay: -5 });
  field().focus();
  // The first press goes from 5 to 0, and the other two stay at the minimum of 0. Leaving the
  // field then writes once, not once for each press.
  for (const _press of [1, 2, 3]) fireEvent.keyDown(field(), { key: "ArrowDown" });
  await act(async () => field().blur());
  expect(written()).toEqual([{ stopLossOnDay: 0 }]);
});

it("writes a second key in the same patch, and goes back to the stored value when refused", async () => {
  const { write, written } = show([
    {
      ...number,
      key: "crypto15mMinRsi",
      // Receives the number in its stored form. For 0 it returns null, which adds no further key
      // to the patch.
      alsoWrite: (rsi) => (rsi ? { crypto15mIndicatorDetect: true } : null),
    },
  ]);
  write.mockRejectedValue(new Error("Disk full"));
  await enter("55");
  expect(written()).toEqual([{ crypto15mMinRsi: 55, crypto15mIndicatorDetect: true }]);
  // The spy recorded the call although it was rejected. The configuration stayed as it was, so the
  // field falls back to its 0.
  expect(field().value).toBe("0");
  screen.getByText(/Disk full/);
});

it("hides and disables by the configuration", () => {
  show([
    { ...number, key: "minContracts", visibleWhen: (config) => config.sizingMode === "contracts" },
    { ...fraction, disabledWhen: (config) => !config.enableTrading },
  ]);
  // The row for `minContracts` is hidden, so the one field left is the fraction, whose stored 0.02
  // shows as 2.
  expect(field()).toMatchObject({ value: "2", disabled: true });
});

// Rows skip a render unless something they read has changed. The pushes change other keys than the
// row's own, so the limit, the hint and the disabled state each have to count as a reason to draw
// again.
it("follows the other keys that a row depends on", async () => {
  const { push, written } = show([
    {
      ...number,
      key: "minContracts",
      max: (config) => config.maxContracts,
      hint: (config) => `Mode: ${config.sizingMode}`,
      disabledWhen: (config) => config.enableTrading,
    },
  ]);
  push({ maxContracts: 8 });
  await enter("99");
  // The limit has sunk to 8 since the first render, and 99 is cut to that.
  expect(written()).toEqual([{ minContracts: 8 }]);
  push({ maxContracts: 8, sizingMode: "contracts" });
  screen.getByText("Mode: contracts");
  push({ maxContracts: 8, sizingMode: "contracts", enableTrading: true });
  expect(field().disabled).toBe(true);
});

// The stored 5 is none of the options 0 and 18, yet the list must show it. The DOM hands back the
// string "18", while the patch has to hold the number 18.
it("keeps the type of a chosen option, and shows a stored value that is none", () => {
  const tiers = [0, 18].map((id) => ({ id, label: `${id}%` }));
  const { written } = show([{ control: "select", label, key: "takerRebatePct", options: tiers }], {
    takerRebatePct: 5,
  });
  const select = screen.getByRole<HTMLSelectElement>("combobox");
  expect(select.value).toBe("5");
  fireEvent.change(select, { target: { value: "18" } });
  expect(written()).toEqual([{ takerRebatePct: 18 }]);
});

it("stores no half-typed time, and puts a refused one back", async () => {
  const { write, written } = show([{ control: "time", label, key: "tradingHoursStart" }]);
  const time = screen.getByLabelText<HTMLInputElement>(label);
  write.mockRejectedValue(new Error("Disk full"));
  for (const value of ["", "19:30"]) await act(async () => fireEvent.change(time, { target: { value } }));
  // The emptied field must cause no call at all. Only the complete time reaches `write`, and its
  // refusal brings back 00:00.
  expect(written()).toEqual([{ tradingHoursStart: "19:30" }]);
  expect(time.value).toBe("00:00");
});

// Approval goes from true to false, the value in `when`, so it asks; Whales goes from false to
// true and is written at once. Cancel leaves no patch, and the second question adds none until
// Confirm is clicked.
it("asks before the one value that needs it, and writes only after a yes", async () => {
  const confirm = { when: false, title: "Stop asking?" };
  const { written } = show(
    [
      { control: "toggle", label: "Approval", key: "mcpLiveApproval", confirm },
      { control: "toggle", label: "Whales", key: "tradeWhales", confirm },
    ],
    { mcpLiveApproval: true, tradeWhales: false },
  );
  await click("Approval", "switch");
  await click("Cancel");
  await click("Whales", "switch");
  await click("Approval", "switch");
  expect(written()).toEqual([{ tradeWhales: true }]);
  await click("Confirm");
  expect(written()).toEqual([{ tradeWhales: true }, { mcpLiveApproval: false }]);
});

const categories: Setting = { control: "chips", label, key: "allowedCategories", options, anyLabel: "Any" };
const days: Setting = { control: "chips", label, key: "tradingDays", options, isSorted: true };

// A stored null stands for all, so clicking b leaves a and c, and completing the list turns it
// into null again. Removing the last chip stores an empty list, which isn't the same as null.
// Categories keep the order of the clicks; days follow the options and, having no chip for all,
// store the full list as it is.
it.each<[string[] | null, string, string[] | null, Setting]>([
  [null, "b", ["a", "c"], categories],
  [["a", "c"], "b", null, categories],
  [["c"], "a", ["c", "a"], categories],
  [["c"], "c", [], categories],
  [["c"], "Any", null, categories],
  [["a", "c"], "b", ["a", "b", "c"], days],
])("chips of %j, clicked on %s, store %j", async (before, chip, after, setting) => {
  const { written } = show([setting], { [setting.key]: before });
  await click(chip);
  expect(written()).toEqual([{ [setting.key]: after }]);
});

// The `config` prop never changes here, so the second click can't learn of the first from it. It
// must build on what is stored: c gives [c], and a then gives [a, c] in the order of the options.
it("writes through the queue by default, so that two quick clicks both count", async () => {
  let stored = withDefaultConfig({ tradingDays: [] });
  const update = async (patch: ConfigPatch) => {
    stored = { ...stored, ...patch };
  };
  vi.stubGlobal("tavrek", { config: { get: async () => stored, update } });
  render(
    <ToastProvider>
      <SettingsGrid settings={[days]} config={defaultConfig} />
    </ToastProvider>,
  );
  for (const chip of ["c", "a"]) fireEvent.click(screen.getByText(chip));
  await vi.waitFor(() => expect(stored.tradingDays).toEqual(["a", "c"]));
});
