// @vitest-environment happy-dom
import { cleanup, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it } from "vitest";
import { click, readRows, renderPerpsPage, typeInto } from "../testing/renderPerpsPage";

/**
 * What an untouched form sends. The tests below compare whole requests with it, so changing a
 * default of the form means changing it here.
 */
const replay = { days: 3, feeTier: 0, queueShare: 0.5, latencyMs: 250 };
/**
 * Each run is spread last, so a test names just the fields it cares about and the rest stay empty.
 */
const reportOf = (...runs: object[]) => ({
  ok: true,
  markets: [],
  assumptions: [],
  runs: runs.map((run) => ({ markets: [], totals: {}, ...run })),
});

// The page mounts the backtest panel in advanced mode only, so the choice has to be stored before
// the page renders.
beforeEach(() => localStorage.setItem("perpsUiMode", "advanced"));
afterEach(() => {
  cleanup();
  localStorage.clear();
});

it("sends the presets only when asked, and markets only when some are named", async () => {
  const { perps } = await renderPerpsPage();
  perps.backtest.mockResolvedValue(reportOf());
  await typeInto("Markets", "btc-usd,  eth-usd,");
  await click("Run backtest");
  // The extra space and the trailing comma must yield no empty symbols, and lower case is sent as
  // upper case. For the variants just their number is checked.
  expect(perps.backtest.mock.lastCall?.[0]).toMatchObject({
    markets: ["BTC-USD", "ETH-USD"],
    variants: { length: 4 },
  });

  // Blank text counts as no markets, and the click unticks the presets, leaving the plain replay
  // settings.
  await typeInto("Markets", "  ");
  await click("Also run every preset for comparison", "checkbox");
  await click("Run backtest");
  expect(perps.backtest).toHaveBeenLastCalledWith(replay);
});

it("sends every value to the optimizer, however many it runs, and nothing while a list is empty", async () => {
  const { perps } = await renderPerpsPage();
  perps.backtest.mockResolvedValue(reportOf());
  await click("Optimize", "tab");
  // "abc" holds no number, so this list is empty and the product of the three is 0. The click on
  // the disabled button must send nothing, which the single recorded call at the end confirms.
  await typeInto("Inventory skew (bps)", "abc");
  await click("Optimize (0 runs)");
  // Parses to 2, 5, 10, 5: empty parts and "x" drop out, 1e1 is 10 and the repeated 5 stays. With
  // 4 distances and 3 sizes that makes 4 × 3 × 4 = 48 combinations.
  await typeInto("Inventory skew (bps)", "2, 5,,x 1e1 5,");
  screen.getByText("48 combinations — only the first 36 run.");
  await click("Optimize (36 runs)");
  const grid = { perpsQuoteBps: [1, 3, 5, 8], perpsSizeUsd: [100, 250, 500], perpsSkewBps: [2, 5, 10, 5] };
  expect(perps.backtest.mock.calls).toEqual([[{ ...replay, grid }]]);
});

it("ranks by result plus reward, applies only a run's knobs, and drops the result after a refusal", async () => {
  const { perps, patches } = await renderPerpsPage();
  // Of these keys just `perpsQuoteBps` may reach the settings; the market selection and the
  // engine's switch must be left alone.
  const config = {
    perpsQuoteBps: 8,
    perpsSelectMode: "volume",
    perpsMarketCount: 3,
    perpsCategories: [],
    perpsEnabled: true,
  };
  perps.backtest.mockResolvedValueOnce(
    reportOf(
      { name: "Unmeasured" },
      { name: "Current", config: {}, totals: { netPerDayUsd: -1 } },
      {
        name: "Wide",
        config,
        totals: { netPerDayUsd: -2, estRewardPerDayUsd: 5, netPnlUsd: -6, volumeUsd: 50_000 },
      },
    ),
  );
  await click("Run backtest");
  // Wide ranks first with -2 + 5 = 3 per day, ahead of Current with -1, and the run without totals
  // comes last. The second column checked is the result per million of volume: -6 / 50,000 ×
  // 1,000,000 = -120.
  expect(readRows().map((cells) => [cells[1], cells[5]])).toEqual([
    ["Wide", "-$120.00"],
    ["Current", "—"],
    ["Unmeasured", "—"],
  ]);
  await click("Apply");
  expect(patches).toEqual([{ perpsQuoteBps: 8 }]);
  screen.getByText('Applied "Wide"');
  expect(readRows()).toHaveLength(3);

  // The refused reply must clear the table, so that old rows don't pass for the new run's result.
  perps.backtest.mockResolvedValueOnce({ ok: false });
  await click("Run backtest");
  screen.getByText("Backtest failed");
  expect(readRows()).toEqual([]);
});

it("asks before a run changes what a live engine spends", async () => {
  // Both conditions are set, a live account and an enabled engine. Apply then has to open the
  // dialog, and no patch may exist while it is unanswered.
  const { perps, patches } = await renderPerpsPage({ config: { accountMode: "live", perpsEnabled: true } });
  perps.backtest.mockResolvedValueOnce(reportOf({ name: "Best", config: { perpsSizeUsd: 500 } }));
  await click("Run backtest");
  await click("Apply");
  expect([patches, screen.getByRole("dialog").textContent]).toEqual([
    [],
    expect.stringContaining("$500 a quote"),
  ]);
});

// One bad value rejects the whole run: in the first case the valid size of 100 isn't applied
// either. The second shows that a distance of 0 is within range, and the third that null is
// refused too.
it.each([
  [{ perpsQuoteBps: -5, perpsSizeUsd: 100 }, "Quote distance must be between 0 and 100"],
  [{ perpsQuoteBps: 0, perpsSizeUsd: 1e12 }, "Size per quote must be between 10 and 100,000"],
  [{ perpsSkewBps: null }, "Inventory skew must be between 0 and 100"],
])("applies nothing of the run %j", async (config, reason) => {
  const { perps, patches } = await renderPerpsPage();
  perps.backtest.mockResolvedValueOnce(reportOf({ name: "Wild", config }));
  await click("Run backtest");
  await click("Apply");
  screen.getByText(`Not applied: ${reason}.`);
  expect(patches).toEqual([]);
});
