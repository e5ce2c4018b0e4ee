/*
 * Puts the onboarding wizard through double clicks, shortcuts, a reload and a held key. It must
 * not move too far, nor let the keyboard slip to the page behind.
 */
import { expect } from "vitest";
import { acceptDisclaimer } from "./harness/passOnboarding";
import { test } from "./harness/test";

test("the wizard moves one step for a double click, keeps the keyboard, and survives a reload", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: { pastDays: 0, rhythm: false } }));
  const wizard = page.getByRole("dialog", { name: "Onboarding", exact: true });
  const button = (name: string) => wizard.getByRole("button", { name, exact: true });
  const step = () => wizard.getByRole("img", { name: /^Onboarding step/ }).getAttribute("aria-label");
  const hasFocus = () => wizard.evaluate((dialog) => dialog.contains(document.activeElement));

  await expect.poll(hasFocus).toBe(true);
  // Were the keys to reach the page behind, its heading or the focus would differ below.
  for (const key of ["Control+k", "g", "d", "Shift+Tab"]) await page.keyboard.press(key);
  expect(await page.locator(":focus").textContent()).toBe("Continue");
  expect(await page.getByRole("heading", { level: 1 }).textContent()).toBe("AI Agents");

  await acceptDisclaimer(page);
  // One step back leads to step 2; counting both clicks would lead to step 1.
  await button("Back").dblclick();
  expect(await step()).toBe("Onboarding step 2 of 4");
  await button("Continue").dblclick({ delay: 100 });
  await button("Cursor").click();
  await button("Add to Cursor").dblclick({ delay: 100 });
  await page.getByRole("button", { name: "Cancel" }).click();
  expect(await hasFocus()).toBe(true);

  await page.reload();
  await acceptDisclaimer(page);
  await button("Skip").click();
  await button("Start on paper").focus();
  const tourOffer = page.getByText("Take a 1-minute tour");
  await page.keyboard.down("Enter");
  await tourOffer.waitFor();
  // A second down without an up is the repeat of a held key. It must not press anything in the
  // tour offer that has just appeared.
  await page.keyboard.down("Enter");
  expect(await tourOffer.isVisible()).toBe(true);
});
