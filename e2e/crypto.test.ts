/*
 * Runs the crypto page against a seeded scenario: switching its engine on and off, changing
 * settings by keyboard, and backtesting. What the page shows is compared with what the application
 * holds, through the stored settings or the engine's status. Each test opens the page with
 * openCrypto first, and only then brings in the trouble it is about: a failing write, a slow write
 * or a stopped engine.
 */
import { mkdirSync, readdirSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { knob, readConfig } from "./harness/controls";
import { test } from "./harness/test";
import { findFaults, prepareAccount, showPage, stopEngine } from "./harness/walkPages";

/**
 * A fixed seed and start time, which lies nine minutes into the quarter of an hour from 10:09's
 * last full hour, so that runs begin alike.
 */
const scenario = { seed: 7, startTime: "2026-01-05T10:09:00Z" };

const engineSwitch = (page: Page) => page.getByRole("switch", { name: "Enable 15-minute crypto executor" });

/**
 * The reload lets the page start afresh with the account already prepared. The BTC card is the
 * sign that it has its data.
 */
async function openCrypto(page: Page) {
  await prepareAccount(page);
  await page.reload();
  await showPage(page, "Crypto");
  await page.getByRole("article", { name: "BTC" }).waitFor();
}

/**
 * Filling a field also focuses it, so the Enter that follows reaches that same field.
 */
async function enter(page: Page, name: string, text: string) {
  await knob(page, name).fill(text);
  await page.keyboard.press("Enter");
}

test("the engine is started, places a bet, and stops even when that can't be saved", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { ...scenario, pastDays: 0 } });
  const page = await open(app);
  await openCrypto(page);
  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live" }));
  await enter(page, "Favorite ≥", "51");

  await engineSwitch(page).click();
  // Switching on has to be confirmed in a dialog, whereas switching off below takes effect with
  // the click alone.
  await page.getByRole("dialog").getByRole("button", { name: "Enable" }).click();
  await page.getByText("LIVE — placing real orders").waitFor();
  const positions = page.locator("section", { has: page.getByRole("heading", { name: "Open positions" }) });
  await positions.getByRole("cell", { name: "5/5" }).first().waitFor();

  // A folder in the place of the temporary file makes every write of the settings fail.
  const settings = readdirSync(app.home, { recursive: true, encoding: "utf8" }).find((path) =>
    path.endsWith("Tavrek Wendrel/settings.json"),
  );
  // The folder is made only now, because switching the engine on had to be saved first. The path
  // found is relative to the home, hence the join.
  mkdirSync(join(app.home, `${settings}.tmp`));
  await engineSwitch(page).click();
  await page.getByText("Stopped until you quit the application, but not saved").waitFor();
  await page.getByText("Off — monitor only.").waitFor();
  // The page's words alone would not prove it, so the engine itself is asked whether it still
  // trades.
  await expect
    .poll(() => page.evaluate(async () => (await window.tavrek.crypto15m.status()).trading))
    .toBe(false);
});

test("the window and coin buttons keep the keyboard focus through a slow write", async ({ start, open }) => {
  const app = await start({ scenario: { ...scenario, pastDays: 0 } });
  const page = await open(app);
  await openCrypto(page);
  // Slowed down only after the page is ready. The 1.5 seconds keep a button disabled long enough
  // to be seen.
  app.setScenario({ methods: { setConfig: { delayMs: 1500 } } });

  for (const name of ["1 hour", "ETH"]) {
    const button = page.getByRole("button", { name, exact: true });
    // The wait begins before the key is pressed, so that the disabled state can't come and go
    // unnoticed. It is awaited after the press.
    const isWriting = page.getByRole("button", { name, exact: true, disabled: true }).waitFor();
    await button.press("Enter");
    await isWriting;
    await expect.poll(() => button.isDisabled()).toBe(false);
    // A button can lose the focus while it is disabled, and a keyboard user would then have to
    // find the way back.
    expect(await button.evaluate((element) => element === document.activeElement)).toBe(true);
  }
});

test("a preset is applied, tuned and backtested, and outlasts a stopped engine", async ({ start, open }) => {
  const page = await open(await start({ scenario }));
  await openCrypto(page);
  await page.getByRole("main").getByRole("tab", { name: "Advanced" }).click();
  // Stored as a share but shown in percent: 99.85 in the field is 0.9985 here.
  const certainty = async () => (await readConfig(page)).crypto15mModelMinProb;

  await page.getByRole("button", { name: "Settlement Sniper" }).click();
  expect(await knob(page, "Model certainty ≥").inputValue()).toBe("99.85");
  // Entering the value already shown must leave exactly 0.9985, without a rounding remainder from
  // dividing by 100. The preset must not have switched the engine on either.
  await enter(page, "Model certainty ≥", "99.85");
  expect(await readConfig(page)).toMatchObject({
    crypto15mModelMinProb: 0.9985,
    crypto15mTimeDelayMin: 2,
    crypto15mEnabled: false,
  });
  // The detour over 90 proves that entries are written: the same number entered again would look
  // right even if nothing were saved.
  await enter(page, "Model certainty ≥", "90");
  await expect.poll(certainty).toBe(0.9);
  await enter(page, "Model certainty ≥", "99.85");
  await expect.poll(certainty).toBe(0.9985);

  await page.getByRole("button", { name: "Run backtest" }).click();
  // The first digit can't be 0, so a backtest that scanned nothing doesn't pass.
  await page.getByText(/^[1-9][\d,]* windows scanned$/).waitFor();
  await page.getByRole("list", { name: "Results by asset" }).waitFor();
  expect(await findFaults(page, "Crypto")).toEqual([]);

  await stopEngine(page);
  await page.getByText(/^as of /).waitFor();
  await page.getByRole("button", { name: "Run backtest" }).click();
  await page.getByText("Engine not running — start the app backend first.").waitFor();
  expect(await page.getByText("5-contract minimum").count()).toBe(0);

  await page.reload();
  // The engine is still stopped at this point, so the tuned value must reach the reloaded page
  // without it.
  expect(await knob(page, "Model certainty ≥").inputValue()).toBe("99.85");
});
