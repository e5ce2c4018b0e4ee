import type { Page } from "playwright-core";
import { expect } from "vitest";
import { button } from "./controls";
import { passOnboarding } from "./passOnboarding";
import { chooseLiveView, probeStage, read } from "./stageProbe";

/** Loads the window anew with the stage probe, past onboarding, and with this view chosen for the Agent Hub. */
export async function prepareLiveView(page: Page, id: string): Promise<void> {
  await probeStage(page);
  await chooseLiveView(page, id);
  await page.reload();
  await passOnboarding(page);
}

/** Opens the Agent Hub with its frames held: the scene's time passes only in the calls below. */
export async function openHeldScene(page: Page): Promise<void> {
  await page.evaluate(() => {
    window.stageProbe.isHeld = true;
  });
  await button(page, "Agent Hub").dispatchEvent("click");
  await watchUntil(page, /^[+−]?\$\d/);
}

/** Returns the first text that matches. */
export async function watchUntil(page: Page, wanted: RegExp): Promise<string> {
  let found: string | undefined;
  const look = async () => (found = (await read(page, 0.2)).find((text) => wanted.test(text)));
  await expect.poll(look, { interval: 50, timeout: 60_000, message: String(wanted) }).toBeDefined();
  return found ?? "";
}

export async function holdKey(page: Page, key: string, seconds: number): Promise<void> {
  await page.keyboard.down(key);
  await read(page, seconds);
  await page.keyboard.up(key);
}
