/*
 * Finds a page's controls by accessible role and name, and reads or changes the settings through
 * the page's own `window.tavrek`.
 */
import type { Page } from "playwright-core";
import type { AppConfig } from "#model/config/appConfig";

export function button(page: Page, name: string | RegExp) {
  // `exact` keeps "Walk" from also matching "Walk in"; it has no effect on a pattern.
  return page.getByRole("button", { name, exact: true });
}

/**
 * A button without the attribute counts as not pressed.
 */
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
