import type { Locator, Page } from "playwright-core";
import type { AppConfig } from "#model/config/appConfig";

export function button(page: Page, name: string | RegExp) {
  return page.getByRole("button", { name, exact: true });
}

/**
 * Presses a button that is held back for a second after each move. A plain click that has to wait scrolls about
 * between its attempts, and may hit just then.
 */
export async function pressSettled(button: Locator, clickCount = 1): Promise<void> {
  await button.evaluate(async (element) => {
    element.scrollIntoView({ block: "center" });
    // The browser reports the move with the next frames.
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  });
  await button.and(button.page().locator(":not(:disabled, [aria-disabled])")).waitFor();
  await button.click({ clickCount });
}

export async function isPressed(page: Page, name: string): Promise<boolean> {
  return (await button(page, name).getAttribute("aria-pressed")) === "true";
}

export function knob(page: Page, name: string) {
  return page.getByRole("spinbutton", { name });
}

export function readConfig(page: Page) {
  return page.evaluate(() => window.tavrek.config.get());
}

export function configure(page: Page, patch: Partial<AppConfig>) {
  return page.evaluate((patch) => window.tavrek.config.update(patch), patch);
}
