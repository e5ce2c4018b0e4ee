import type { Page } from "playwright-core";

/** What a new user goes through before the first page. */
export async function passOnboarding(page: Page): Promise<void> {
  const startOnPaper = page.getByRole("button", { name: "Start on paper" });
  await startOnPaper.waitFor();
  for (const box of await page.getByRole("checkbox").all()) await box.check();
  await startOnPaper.click();
  await page.getByRole("button", { name: "Not now" }).click();
}
