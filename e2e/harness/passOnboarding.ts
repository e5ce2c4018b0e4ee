/*
 * Clicks through the onboarding in three stages, where each longer function begins by running the
 * shorter one, so call just one of them, while the wizard's welcome shows.
 */
import type { Page } from "playwright-core";

/** From the wizard's welcome to its agent step. */
export async function acceptDisclaimer(page: Page): Promise<void> {
  const wizard = page.getByRole("dialog", { name: "Onboarding" });
  const proceed = wizard.getByRole("button", { name: "Continue" });
  await proceed.click();
  await wizard.getByLabel("I've read the disclaimer").check();
  await wizard.getByLabel("I confirm I am legally eligible").check();
  // The locator is looked up anew at each click, so it also serves the disclaimer step.
  await proceed.click();
  await wizard.getByRole("heading", { name: "Connect your AI agent" }).waitFor();
}

/**
 * Skips connecting an agent and chooses paper; the "Not now" prompt is left to the caller.
 */
export async function finishWizard(page: Page): Promise<void> {
  await acceptDisclaimer(page);
  await page.getByRole("button", { name: "Skip" }).click();
  await page.getByRole("button", { name: "Start on paper", exact: true }).click();
}

/** What a new user goes through before the first page. */
export async function passOnboarding(page: Page): Promise<void> {
  await finishWizard(page);
  await page.getByRole("button", { name: "Not now" }).click();
}
