/*
 * Follows the Dashboard through a running, a stopped and a restarted engine, using the balance,
 * the equity chart and the notices as signs of each state.
 */
import { expect } from "vitest";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

test("the Dashboard shows the account, and brings a stopped engine back", async ({ start, open }) => {
  const page = await open(await start());
  await passOnboarding(page);
  await page.getByRole("button", { name: "Dashboard" }).click();
  const balance = page.locator(".tavrek-tile-hero .tavrek-tile-value");
  // The amount and its label are read as one text, such as "$1,000.00Paper".
  await expect.poll(() => balance.textContent()).toMatch(/^\$[\d,.]+Paper$/);
  await page.getByRole("img", { name: "Equity over the last 168 hours" }).waitFor();
  await page.getByText("The main engine is paused — switch it on from its own page").waitFor();
  await page.getByText("— the engine is paused").waitFor();

  await page.evaluate(() => window.tavrek.backend.stop());
  await page.getByText("Trading engine is stopped").waitFor();
  await page.getByText("— backend not running").waitFor();
  // A dash takes the place of the amount, so an old balance is never shown as a current one.
  expect(await balance.textContent()).toBe("—Paper");

  await page.getByRole("button", { name: "Restart engine" }).click();
  // The text is cut short so that it also matches a notice with another last word. The wait ends
  // when no such notice is left.
  await page.getByText("Trading engine is").waitFor({ state: "detached" });
  await expect.poll(() => balance.textContent()).toMatch(/^\$/);
  await page.getByRole("img", { name: "Equity over the last 168 hours" }).waitFor();
});
