import { rmSync } from "node:fs";
import { join } from "node:path";
import { chromium, type Page } from "playwright-core";
import { expect, inject } from "vitest";
import { TRAY_PATH, test } from "./harness/test";
import { findUnseenBrowser, PORT_FILE, unseenBrowser } from "./harness/unseenBrowser";

test("the window opens by itself, can be closed, and comes back from the tray", async ({ start, open }) => {
  const app = await start({
    env: { TAVREK_WINDOW_BROWSER: unseenBrowser, SEEN_BROWSER: inject("browserPath") },
  });
  const profile = join(app.home, ".config/Tavrek Wendrel/browser");
  const tray = await open(app, TRAY_PATH);

  const page = await findWindow(profile);
  expect(await page.evaluate(() => window.tavrek.accounts.current())).toBe("Default");
  await page.evaluate(() => window.tavrek.window.maximize());
  await expect.poll(() => page.evaluate(() => window.tavrek.window.isMaximized())).toBe(true);

  rmSync(join(profile, PORT_FILE));
  await page.close();
  await expect.poll(() => tray.evaluate(() => window.tavrek.window.isVisible())).toBe(false);
  await tray.getByRole("button", { name: "Open Tavrek Wendrel" }).click();
  expect(await (await findWindow(profile)).evaluate(() => window.tavrek.window.isVisible())).toBe(true);
});

async function findWindow(profileFolder: string): Promise<Page> {
  await expect.poll(() => findUnseenBrowser(profileFolder)).not.toBeNull();
  const browser = await chromium.connectOverCDP(findUnseenBrowser(profileFolder) ?? "");
  const findPage = () =>
    browser
      .contexts()[0]
      ?.pages()
      .find((page) => page.url().startsWith("http"));
  await expect.poll(findPage).toBeDefined();
  const page = findPage() as Page;
  await page.waitForFunction(() => "tavrek" in window);
  return page;
}
