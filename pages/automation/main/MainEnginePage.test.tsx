// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, beforeAll, expect, it, vi } from "vitest";
import { type ConfigKey, type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import type { TradingCondition, TradingStatus } from "#model/engine/tradingStatus";
import { builtinStrategies } from "#model/profiles/builtinStrategies";
import { defaultAppState } from "#model/state/appState";
import { setGlassQuality } from "#ui/glass/glassState";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { MainEnginePage } from "./MainEnginePage";

// The quality is set once for all tests, but the page is removed after each one; a leftover page
// would give the text queries two matches and make them throw.
beforeAll(() => setGlassQuality("frost"));
afterEach(cleanup);

/**
 * getByText throws unless exactly one element matches, so a click also proves that the text is
 * there. Awaiting act lets updates that follow from promises finish first.
 */
const click = (text: string, area: HTMLElement = document.body) =>
  act(async () => within(area).getByText(text).click());

// Each row follows one value from screen to storage: a typed 12.25 becomes 0.1225, a daily loss of
// 12.5 becomes −12.5, and an expiration of 0 becomes null. Other rows cover corrected input: 100
// ends at 0.99, a minus sign before 35 is dropped, and 2.5 positions become 3.
it("shows and stores each converted knob in its own unit", async () => {
  const knobs: [label: string, shown: string, typed: string, key: ConfigKey, stored: number | null][] = [
    ["Min size", "2", "0.05", "minSizeFraction", 0.001],
    ["Max size", "6", "12.25", "maxSizeFraction", 0.1225],
    ["Min cash reserve", "5", "100", "minCashReserveFraction", 0.99],
    ["Max total exposure", "75", "40", "maxTotalExposureFraction", 0.4],
    ["Hard cap per trade", "50", "-35", "hardMaxPositionUsd", 35],
    ["Order expiration", "300", "0", "orderExpirationSec", null],
    ["Max daily loss", "50", "12.5", "stopLossOnDay", -12.5],
    ["Per-position take-profit %", "0", "150", "takeProfitPct", 1],
    ["Lifetime loss limit", "50", "-80", "lifetimeLossLimitPct", 0.8],
    ["Lifetime limit $", "0", "-80", "lifetimeLossLimitUsd", 80],
    ["UTC offset (minutes)", "0", "-300", "tradingTimezoneOffsetMin", -300],
    ["Min entry price (whale)", "0.5", "0.65", "minEntryPriceFrac", 0.65],
    ["Max open positions", "25", "2.5", "maxOpenPositions", 3],
    ["Min contracts", "5", "7.6", "minContracts", 8],
  ];
  const { patches } = await renderInApp(<MainEnginePage />, { config: { tradingHoursEnabled: true } });
  for (const [label, shown, typed, key, stored] of knobs) {
    // A label that is not on the page yet is reached by switching the sizing to fixed contracts
    // first. queryByText is needed here because it returns null where getByText would throw.
    if (!screen.queryByText(label)) await click("Fixed contracts");
    // Searching by the displayed value checks the starting number as well as finding the field.
    const field = within(screen.getByText(label).parentElement as HTMLElement).getByDisplayValue(shown);
    fireEvent.change(field, { target: { value: typed } });
    await act(async () => fireEvent.blur(field));
    // Compares the entire last patch, so a knob that stored a second key along with its own would
    // fail.
    expect(patches.at(-1)).toEqual({ [key]: stored });
  }
});

it.each([
  [0, "Local time, 24h format"],
  [60, "At the UTC offset set here, which is not your local time"],
])("says whose clock the trading hours follow, %d minutes from the computer's", async (aheadMin, hint) => {
  // getTimezoneOffset is negative east of Greenwich: at UTC+2 it gives −120, so 0 becomes 120, the
  // local clock, and 60 becomes 180, an hour ahead of it. The test thus holds in any time zone.
  const tradingTimezoneOffsetMin = aheadMin - new Date().getTimezoneOffset();
  await renderInApp(<MainEnginePage />, { config: { tradingTimezoneOffsetMin } });
  screen.getByText(hint);
});

it("tells no filter, some categories and none apart", async () => {
  // One list has an entry and the other is empty, so both messages can be checked on the same
  // page.
  const { patches } = await renderInApp(<MainEnginePage />, {
    config: { allowedCategories: ["crypto"], allowedWhaleCategories: [] },
  });
  const tiles = screen.getByLabelText("Allowed categories");
  screen.getByText("Allowing 1 of 7 categories.");
  screen.getByText("Nothing selected — this engine will skip every signal.");

  await click("Crypto", tiles);
  screen.getByText("The bot will not trade.");
  await click("Allow all");
  expect(within(tiles).getAllByRole("button", { pressed: true })).toHaveLength(7);
  await click("Sports", tiles);
  // The steps in order: removing the last category leaves an empty list, not null; “Allow all”
  // stores null; and a click on Sports from there stores the other six.
  expect(patches.map((patch) => patch.allowedCategories)).toEqual([
    [],
    null,
    ["politics", "economics", "crypto", "climate", "entertainment", "world"],
  ]);
});

// The engine switches and the chart window may differ from the example without ending the match,
// whereas a category filter or the perps size may not.
it.each<[ConfigPatch, boolean]>([
  [{ enableTrading: true, crypto15mEnabled: true, copyEnabled: true, statsChartWindowHours: 24 }, true],
  [{ allowedWhaleCategories: null }, false],
  [{ perpsSizeUsd: 7 }, false],
])("an example with %j counts as loaded: %s", async (change, isLoaded) => {
  // Cloned so that the page's configuration shares no nested lists with the strategies it is
  // compared with.
  await renderInApp(<MainEnginePage />, {
    config: { ...structuredClone(builtinStrategies[0]?.config), ...change },
    answers: { config: { listStrategies: async () => builtinStrategies } },
  });
  screen.getByText(isLoaded ? /“Edge Stack” is loaded/ : /3 examples/);
});

/** It answers no switch before it is told to. */
function slowEngine() {
  // Each call to setEnabled leaves its resolver here and stays pending. The list is not emptied,
  // which does no harm, as resolving a promise twice has no effect.
  const answers: (() => void)[] = [];
  const setEnabled = vi.fn(
    (_isOn: boolean) => new Promise<{ ok: true }>((resolve) => answers.push(() => resolve({ ok: true }))),
  );
  const answerAll = () =>
    act(async () => {
      for (const answer of answers) answer();
    });
  return { setEnabled, answerAll };
}

it("sends a second pause while the first is unanswered", async () => {
  const { setEnabled, answerAll } = slowEngine();
  const { host } = await renderInApp(<MainEnginePage />, {
    config: { enableTrading: true },
    answers: { trading: { setEnabled } },
  });
  // Stands in for the engine's report: a full default state is pushed in which just the trading
  // switch is set.
  const store = (enableTrading: boolean) =>
    act(async () =>
      host.push("state", "onChange", { ...defaultAppState, config: withDefaultConfig({ enableTrading }) }),
    );
  await click("Pause this engine");
  await store(false);
  await click("Start this engine");
  // Starting takes a second click to confirm, pausing does not.
  await click("Start engine");
  await store(true);
  await click("Pause this engine");
  // Checked before any answer is given, so the calls cannot have waited for one another.
  expect(setEnabled.mock.calls).toEqual([[false], [true], [false]]);
  await answerAll();
});

it("reads Paused only once the engine has reported that it stands still", async () => {
  // Returns a function, so the same helper can serve as the status answer in either condition.
  const report = (state: TradingCondition["state"]) => async () =>
    ({ main: [{ id: "engine", label: "Engine switched on", state }], c15: {} }) as TradingStatus;
  const { setEnabled, answerAll } = slowEngine();
  const { host } = await renderInApp(<MainEnginePage />, {
    config: { accountMode: "live" },
    answers: { trading: { setEnabled, status: report("off") } },
  });
  const store = (enableTrading: boolean) => {
    const config = withDefaultConfig({ enableTrading, accountMode: "live" });
    return act(async () => host.push("state", "onChange", { ...defaultAppState, config }));
  };
  screen.getByText(/^No wallet connected/);
  await click("Start this engine");
  await click("Start engine");
  await store(true);
  screen.getByText("Enabled — waiting for the engine to start.");
  // Replaced before the state is pushed, so that a status read caused by the push already finds
  // the new answer.
  host.answers.trading = { setEnabled, status: report("ok") };
  await store(true);
  screen.getByText("LIVE — placing real orders");
  await click("Pause this engine");
  await store(false);
  // The configuration says off while the status still says ok, and this gap is what “Stopping”
  // stands for.
  screen.getByText(/^Stopping/);
  host.answers.trading = { setEnabled, status: report("off") };
  await answerAll();
  await store(false);
  screen.getByText("Paused");
});
