/*
 * Starts the app with a real browser as its window and follows that window as it opens, closes,
 * returns and quits. Most tests find it through the browser's profile in the data folder, since
 * the app launches it and not the test. The last test works on an ordinary page and checks that
 * overlays leave the window buttons usable.
 */
import { once } from "node:events";
import { readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { expect, inject } from "vitest";
import { knob } from "./harness/controls";
import { findWindow } from "./harness/findWindow";
import { finishWizard } from "./harness/passOnboarding";
import { TRAY_PATH, test } from "./harness/test";
import { findUnseenBrowser, PORT_FILE, UNSEEN } from "./harness/unseenBrowser";
import { prepareAccount, showPage } from "./harness/walkPages";

test("the window opens by itself, can be closed, and comes back from the tray", async ({ start, open }) => {
  const app = await start({ args: UNSEEN, env: { TAVREK_WINDOW_BROWSER: inject("browserPath") } });
  const profile = join(app.dataFolder, "browser");
  const tray = await open(app, TRAY_PATH);

  const page = await findWindow(() => findUnseenBrowser(profile));
  expect(await page.evaluate(() => window.tavrek.accounts.current())).toBe("Default");
  // A built-in function prints as "[native code]", so this tells the browser's own Notification
  // from a replacement. The s flag lets the pattern run across line breaks.
  expect(await page.evaluate(() => String(Notification) + Notification.permission)).toMatch(
    /native.*granted/s,
  );
  // The button exists in the page but stays hidden, so it has to be looked up with hidden elements
  // included.
  await page.getByRole("button", { name: "Minimize", includeHidden: true }).waitFor({ state: "attached" });
  expect(await page.getByRole("button", { name: "Minimize" }).isVisible()).toBe(false);
  await page.evaluate(() => window.tavrek.window.maximize());
  await expect.poll(() => page.evaluate(() => window.tavrek.window.isMaximized())).toBe(true);

  // The file belongs to the browser that is about to close. Removing it keeps the later search
  // from taking the old port for the new window.
  rmSync(join(profile, PORT_FILE));
  await page.close();
  // The window's own page is gone by now, so the tray's page is asked instead.
  await expect.poll(() => tray.evaluate(() => window.tavrek.window.isVisible())).toBe(false);
  await tray.getByRole("button", { name: "Open Tavrek Wendrel" }).click();
  const reopened = await findWindow(() => findUnseenBrowser(profile));
  expect(await reopened.evaluate(() => window.tavrek.window.isVisible())).toBe(true);
});

test("a number that is being typed is stored when the application quits", async ({ start }) => {
  const { dataFolder, process } = await start({
    args: UNSEEN,
    env: { TAVREK_WINDOW_BROWSER: inject("browserPath") },
  });
  const page = await findWindow(() => findUnseenBrowser(join(dataFolder, "browser")));
  await prepareAccount(page);
  await page.reload();
  await showPage(page, "Main Engine");
  await knob(page, "Hard cap per trade").fill("7");
  // The signal follows right after the typing, with no pause and no move to another field, so the
  // value has to be saved on the way out. The name refers to the app's process here, not to the
  // test's own.
  process.kill();
  await once(process, "exit");
  // The word boundary makes sure that 7 was stored and not a longer number such as 70.
  expect(readFileSync(join(dataFolder, "settings.json"), "utf8")).toMatch(/"hardMaxPositionUsd": ?7\b/);
});

test("an application that was started without a window gets one from a later start", async ({ start }) => {
  const { home, dataFolder, address } = await start({ args: ["--autostart", ...UNSEEN] });
  // Sharing the home folder leads the second start to the running app. The equal address shows
  // that no second one was set up.
  const later = await start({ home, env: { TAVREK_WINDOW_BROWSER: inject("browserPath") } });
  // On a screen that the first start didn't know, no window comes.
  expect(later.address).toBe(address);
  const page = await findWindow(() => findUnseenBrowser(join(dataFolder, "browser")));
  expect(await page.evaluate(() => window.tavrek.window.isVisible())).toBe(true);
});

test("a browser that ends without a window is named, with the address for another one", async ({ start }) => {
  // Node stands in for the browser: it runs, but it never opens a window.
  const app = await start({ env: { TAVREK_WINDOW_BROWSER: process.execPath } });
  await expect.poll(app.output).toMatch(/node\S* ended without a window\. Open http:\S+ in another browser/);
});

test("onboarding, tour, palette and dialogs leave the window's buttons in reach", async ({ page }) => {
  const expectButtonsInReach = async (cover: string) => {
    await page.locator(cover).first().waitFor();
    for (const button of await page.locator(".tavrek-winbuttons button").all()) {
      // A trial click makes all of Playwright's checks without pressing. It fails if something
      // lies over the button.
      await button.click({ trial: true });
    }
    // With no buttons on the page the loop would pass without checking anything, so their number
    // is checked too.
    expect(await page.locator(".tavrek-winbuttons button").count()).toBe(3);
  };
  await expectButtonsInReach("role=dialog");
  await finishWizard(page);
  await page.locator(".tavrek-tour-offer").getByRole("button", { name: "Start" }).click();
  await expectButtonsInReach(".tavrek-tour");
  await page.keyboard.press("Escape");
  await page.keyboard.press("ControlOrMeta+k");
  await expectButtonsInReach("role=dialog");
});
