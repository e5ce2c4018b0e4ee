/*
 * Leads the default agent from paper to live through the checklist and back again. The stored
 * config is compared at each stage: it stays untouched up to the review, changes in the listed
 * fields on the final press, and keeps the live account when the agents return to paper.
 */
import { expect } from "vitest";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

test("agents go live through the checklist, and back to paper", async ({ start, open }) => {
  const page = await open(await start({ scenario: { seed: 7, pastDays: 0, rhythm: false } }));
  await passOnboarding(page);
  const panel = page.getByRole("dialog", { name: "Go live", exact: true });
  // Searched inside the panel, since the page behind it has a "Go live" button of its own.
  const button = (name: string) => panel.getByRole("button", { name, exact: true });
  const readConfig = () => page.evaluate(() => window.tavrek.config.get());
  const before = await readConfig();

  await page.getByRole("navigation").getByRole("button", { name: "AI Agents" }).click();
  await page.getByRole("button", { name: "Go live", exact: true }).first().click();
  await panel.getByText("Polymarket wallet, Your agents' record still need you.").waitFor();
  await panel.getByText(/simulated/).waitFor();
  await button("Test wallet").click();
  await panel.getByLabel(/^I understand nothing here shows/).check();
  await button("Use starter caps").click();
  // A decimal comma is accepted: "12,5" appears in the review as $12.50 and is stored as 12.5.
  await panel.getByLabel("Spend per day").fill("12,5");
  await page.keyboard.press("Enter");
  await page.keyboard.press("Tab");
  // Enter in the field must neither submit the form nor move the focus, so one Tab leads to the
  // very next field.
  expect(await panel.getByLabel("Open positions").and(page.locator(":focus")).count()).toBe(1);
  // The second click of the pair must not fall through to "Go live" in the review, which the
  // unchanged config below confirms.
  await button("Review & go live").dblclick();
  await panel.getByText("Change max spend per day to $12.50.").waitFor();
  expect(await readConfig()).toEqual(before);

  await button("Go live").click();
  await panel.getByText("Switched the app to Live and connected.").waitFor();
  expect(await readConfig()).toEqual({
    ...before,
    accountMode: "live",
    terminalPaperMode: false,
    mcpTradeMode: "live",
    mcpMaxOrderUsd: 5,
    mcpDailySpendUsd: 12.5,
    mcpMaxPositions: 3,
    mcpDailyLossUsd: 10,
    mcpAgents: [expect.objectContaining({ id: "default", mode: "live" })],
  });
  await page.keyboard.press("Escape");
  await page.getByText("LIVE: agents can spend real money").waitFor();
  // Closing the panel returns the focus to the button that opened it, now with another label. The
  // Enter below depends on this.
  expect(await page.evaluate(() => document.activeElement?.textContent)).toBe("Live setup");

  await page.keyboard.press("Enter");
  await button("Agents back to paper").click();
  await page.getByText("Agents are back on paper. The account mode was left as it is.").waitFor();
  await panel.waitFor({ state: "detached" });
  expect(await readConfig()).toMatchObject({ accountMode: "live", mcpTradeMode: "paper" });
});
