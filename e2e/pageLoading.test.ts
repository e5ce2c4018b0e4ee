/*
 * Aborts one request of the Track page, for its script or for its stylesheet, and checks that Try
 * again brings the page back. performance.timeOrigin belongs to one document, so an equal value
 * afterwards means that the window was not reloaded.
 */
import { expect } from "vitest";
import { test } from "./harness/test";

test.for([
  { missing: "its own chunk", address: /\/TrackPage-[^/]*\.js/, keepsWindow: true },
  { missing: "its stylesheet", address: /\/TrackPage-[^/]*\.css/, keepsWindow: false },
])(
  "a page that missed $missing comes back with Try again",
  async ({ address, keepsWindow }, { app, open, tray }) => {
    await tray.evaluate(async () => {
      await window.tavrek.state.acceptDisclaimer();
      await window.tavrek.app.markOnboardingSeen();
    });
    const page = await open(app);
    await page.route(address, (route) => route.abort());
    await page.getByRole("button", { name: "Track", exact: true }).click();
    await page.getByText("This page crashed").waitFor();
    // The path of the page's address must not show up in the text of the crash screen.
    const { pathname: secretFolder } = new URL(page.url());
    expect(await page.locator("body").innerText()).not.toContain(secretFolder);
    const openedAt = await page.evaluate(() => performance.timeOrigin);

    // Lifted before the click, as the retry would be aborted too.
    await page.unroute(address);
    await page.getByRole("button", { name: "Try again" }).click();
    await page.getByRole("heading", { level: 1, name: "Track" }).waitFor();
    expect((await page.evaluate(() => performance.timeOrigin)) === openedAt).toBe(keepsWindow);
  },
);
