/*
 * Operates the Perps page of an account in live mode against a scripted engine. The tests cover
 * quoting from preset to stop, closing positions with and without an answer, and applying the
 * results of backtests. Answers that fail are scripted by setting a new scenario in the middle of
 * a test, after the normal course has been seen.
 */
import { mkdirSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { knob } from "./harness/controls";
import { test } from "./harness/test";
import { findFaults, prepareAccount, showPage, stopEngine } from "./harness/walkPages";

/**
 * The exact name matters: by default Playwright matches part of a name, and "Flatten" would also
 * find "Flatten all positions".
 */
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();

/**
 * The mode is changed before the reload, so that the page starts up with the live account instead
 * of switching to it.
 */
async function showPerps(page: Page): Promise<Page> {
  await prepareAccount(page);
  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live" }));
  await page.reload();
  await showPage(page, "Perps");
  return page;
}

test("the market maker is linked, started with a preset, seen quoting and stopped, though that can't be saved", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { seed: 7, pastDays: 0, rhythm: false } });
  const page = await showPerps(await open(app));
  const engineSwitch = page.getByRole("switch", { name: "Enable Perps market maker" });

  await press(page, "Cautious");
  await expect.poll(() => knob(page, "Quote distance").inputValue()).toBe("8");
  // Choosing a preset fills in the settings but starts nothing: the page still marks its quotes as
  // a preview.
  await expect.poll(() => page.getByText("preview", { exact: true }).count()).toBe(3);

  // The switch just asks. The market maker is enabled by the button of the question, and then
  // still waits for a linked account.
  await engineSwitch.click();
  await press(page, "Enable");
  await page.getByText("Enabled — link your Perps account to start.").waitFor();
  await press(page, "Link Perps account");
  await page.getByText("LIVE — resting real quotes on Polymarket Perps.").waitFor();
  await page.getByText("BIDS (resting)").first().waitFor();

  // A folder in the place of its temporary file keeps the settings from being saved.
  mkdirSync(join(app.dataFolder, "settings.json.tmp"));
  // Stopping has to work although the setting can't be written. The notice limits it to this
  // session, and the bids must be gone all the same.
  await engineSwitch.click();
  await page.getByText("Stopped until you quit the application, but not saved").waitFor();
  await page.getByText(/^Off — preview only/).waitFor();
  expect(await page.getByText("BIDS (resting)").count()).toBe(0);
});

test("positions are flattened, and a flatten or cancel without an answer has an unknown outcome", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { seed: 7, pastDays: 5, rhythm: false } });
  const page = await showPerps(await open(app));
  const main = page.getByRole("main");

  await press(page, "Flatten all positions");
  await press(page, "Flatten");
  // The number of closed positions is left open, so the total of $0.00 is what shows that none
  // remain.
  await page.getByText(/^Closed \d+ positions?\.$/).waitFor();
  await main.getByText("Positions $0.00").waitFor();
  await main
    .getByText(/ · taker$/)
    .first()
    .waitFor();

  // Two ways to get no result: the cancel is answered with null at once, while the flatten gets no
  // answer and stays pending.
  app.setScenario({
    rhythm: false,
    methods: { perpsCancelAll: { reply: null }, perpsFlatten: { silent: true } },
  });
  await page.getByRole("button", { name: "Cancel my quotes" }).click();
  await main.getByText("The outcome is unknown: look at your Perps quotes").waitFor();

  await press(page, "Flatten all positions");
  await press(page, "Flatten");
  // The disabled switch shows that the flatten is under way. Stopping the engine before that could
  // end the test's request before it was made.
  await expect.poll(() => page.getByRole("switch").isDisabled()).toBe(true);
  // Losing the engine ends the pending call, which must be told as unknown and not as failed,
  // since the orders may have gone out.
  await stopEngine(page);
  await main.getByText("No answer came back. The outcome is unknown: look at your Perps positions").waitFor();
  await main.getByText("Trading engine is stopped").waitFor();
});

test("a backtest and an optimizer run are read and applied", async ({ start, open }) => {
  const app = await start({ scenario: { seed: 7, pastDays: 0, rhythm: false } });
  const page = await showPerps(await open(app));
  const run = (name: string) => page.getByRole("row").filter({ hasText: name });
  await page.getByRole("main").getByRole("tab", { name: "Advanced" }).click();

  await page.getByPlaceholder("engine's picks").fill("btc-usd");
  await press(page, "Run backtest");
  await run("Volume Builder").click();
  await page.getByRole("img", { name: /^BTC-USD equity: ends at [+-]?\$/ }).waitFor();
  await run("Volume Builder").getByRole("button", { name: "Apply" }).click();
  await page.getByText('Applied "Volume Builder"').waitFor();
  // toMatchObject leaves the other settings alone and checks the two that tell this preset apart
  // here.
  expect(await page.evaluate(() => window.tavrek.config.get())).toMatchObject({
    perpsSizeUsd: 200,
    perpsSelectMode: "rewards",
  });

  await page.getByRole("tab", { name: "Optimize" }).click();
  // With the single distance of 7, the nine runs named on the button come from the other values:
  // rows differ in size and skew, such as $250 with 10 and $100 with 2. As the name is exact, the
  // press also checks the count.
  await page.getByLabel("Quote distance (bps)").fill("7");
  await press(page, "Optimize (9 runs)");
  await run("7 bps · $250 · skew 10").getByRole("button", { name: "Apply" }).click();
  await expect.poll(() => knob(page, "Inventory skew").inputValue()).toBe("10");
  expect(await knob(page, "Size per quote").inputValue()).toBe("250");

  // The same runs come back without figures. The page has to show a dash and a note in their
  // place, and findFaults must find nothing on it.
  app.setScenario({ rhythm: false, methods: { perpsBacktest: { figures: "null" } } });
  await press(page, "Optimize (9 runs)");
  await page.getByText("maker fee —").waitFor();
  await run("7 bps · $100 · skew 2").click();
  await page.getByText("not enough data").waitFor();
  expect(await findFaults(page, "a result without figures")).toEqual([]);
});
