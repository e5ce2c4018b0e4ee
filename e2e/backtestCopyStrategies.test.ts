/*
 * Tries out the pages for backtests, copy trading and strategies against an engine with a prepared
 * scenario. The first two tests switch to the advanced mode through showAdvancedPage, the third
 * stays in the simple one. Each works the page as a user would and then reads the result from the
 * page, the configuration or the engine's own status. Engine stops and starts in between show what
 * the pages say without it.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { button, readConfig } from "./harness/controls";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";
import { showPage, startEngine, stopEngine } from "./harness/walkPages";

async function showAdvancedPage(page: Page, title: string): Promise<void> {
  await passOnboarding(page);
  await page.getByRole("tab", { name: "Advanced" }).click();
  await showPage(page, title);
}

test("backtests of both engines are read, and one without data says what is missing", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: { seed: 7, pastDays: 3 } }));
  await showAdvancedPage(page, "Backtest");
  const result = page.getByRole("region", { name: "Backtest result" });
  const run = () => button(page, "Run backtest").click();

  await page.getByLabel("Strategy / profile").selectOption("preset:favorite");
  await run();
  await result.getByText("replayed 15m windows").waitFor();
  // Text content joins labels and values without spaces, as in "Trades12" or "Win rate55.0%". The
  // first digit may not be 0, so at least one trade is required.
  expect(await result.textContent()).toMatch(/Trades[1-9].* windows scannedWin rate\d+\.\d%/);
  await result.getByRole("img", { name: "Equity over time" }).waitFor();

  await page.getByLabel("Strategy / profile").selectOption("preset:sniper-5m");
  await run();
  // The scenario has recorded 15m windows, so a 5m preset finds nothing to replay and must say
  // which kind there is.
  await result.getByText("No 5m windows recorded").waitFor();
  await result.getByText("recording 15m").waitFor();

  await button(page, "Main engine (whales + momentum)").click();
  await run();
  await result.getByText(/signals scanned$/).waitFor();
  await result.getByRole("img", { name: "P&L by day" }).waitFor();

  await stopEngine(page);
  await run();
  await page.getByText("Engine not running — start the app backend first.").waitFor();
});

test("two wallets followed by quick presses are copied until the engine is switched off, and kept as a profile", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { seed: 7, pastDays: 0 } });
  const page = await open(app);
  await showAdvancedPage(page, "Copy Trading");
  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live", copyPollSec: 1 }));
  await page.getByRole("switch", { name: "Only copy new entries" }).click();

  // With each save taking a second, the second press comes while the first is still being stored.
  // A list built from the old configuration would then lose one wallet.
  app.setScenario({ methods: { setConfig: { delayMs: 1000 } } });
  const followButtons = page.getByRole("table").getByRole("button");
  // Until they can be pressed.
  await followButtons.nth(1).click({ trial: true });
  // Both clicks happen in one call inside the page; clicks sent one by one from the test would
  // leave a gap between them.
  await followButtons.evaluateAll((buttons: HTMLElement[]) => {
    for (const button of buttons.slice(0, 2)) button.click();
  });
  const wallets = page.getByRole("list", { name: "Followed wallets" }).getByRole("listitem");
  await expect.poll(() => wallets.count()).toBe(2);
  app.setScenario({});

  const engineSwitch = page.getByRole("switch", { name: "Enable copy trading" });
  // The switch opens a confirmation whose button has the same name; their roles tell them apart.
  await engineSwitch.click();
  await button(page, "Enable copy trading").click();
  await page.getByText("LIVE — placing real orders that mirror your followed wallets.").waitFor();
  await page
    .getByRole("region", { name: "Copy trading figures" })
    .filter({ hasText: /Open copies[1-9]/ })
    .waitFor();

  await engineSwitch.click();
  await page.getByText("Off — not following anyone.").waitFor();
  // The page's text alone could be ahead of the engine, so the engine's status is asked as well.
  await expect.poll(() => page.evaluate(async () => (await window.tavrek.copy.status()).trading)).toBe(false);

  await button(page, "Save as profile").click();
  await page.getByPlaceholder("Profile name").fill("Two winners");
  await button(page, "Save").click();
  await showPage(page, "Profiles");
  const profile = page.getByRole("region", { name: "Copy trading" }).getByRole("article");
  expect(await profile.textContent()).toMatch(/^Two winners.*wallets2.*Active/);
});

test("in simple mode, strategies are loaded and installed without anything starting to trade", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: { pastDays: 0 } }));
  await passOnboarding(page);
  // In live mode the checks at the end carry weight: loading and installing must still leave each
  // trading switch off.
  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live" }));
  await stopEngine(page);
  await showPage(page, "Strategies");
  await page.getByText("This shows again when the trading engine runs.").waitFor();
  // The page stays open across the start and has to fill itself without being visited again.
  await startEngine(page);

  const quickStart = page.getByRole("article", { name: "5-minute markets", exact: true });
  await quickStart.getByRole("button", { name: "Load settings" }).click();
  await quickStart.getByText("Loaded", { exact: true }).waitFor();
  await page.getByText("Crypto engine off").waitFor();

  const preset = page.getByRole("article", { name: "Tailwind" });
  await preset.getByRole("button", { name: "Install (shadow)" }).dblclick();
  await preset.getByRole("button", { name: "Review & arm" }).click();
  await page.getByRole("heading", { level: 1, name: "Scripts" }).waitFor();

  const { scripts } = await page.evaluate(() => window.tavrek.scripts.list());
  // An array must match in length too, so the double click above may have installed just one
  // script, and that one as a dry run.
  expect(scripts.filter(({ name }) => name === "Tailwind")).toMatchObject([{ enabled: true, dryRun: true }]);
  expect(await readConfig(page)).toMatchObject({
    crypto15mInterval: "5m",
    crypto15mEnabled: false,
    enableTrading: false,
    scriptsLiveEnabled: false,
  });
});
