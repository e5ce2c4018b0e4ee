import { chromium, type Page } from "playwright-core";
import { expect } from "vitest";

/** Served by the stand-in, or in Electron's own scheme. */
const OUR_PAGE = /^(http|tavrek):/;
/** A busy machine starts a browser in a minute. */
const OPENING = { timeout: 120_000 };

/** The application's own window, once it is open in the browser whose address is given, when there is one. */
export async function findWindow(browserAddress: () => string | null): Promise<Page> {
  // Whoever connects to a window without a page takes it for a crashed one.
  await expect
    .poll(() => listPages(browserAddress()), OPENING)
    .toContainEqual(expect.stringMatching(OUR_PAGE));
  const browser = await chromium.connectOverCDP(browserAddress() ?? "", { noDefaults: true });
  const pages = browser.contexts().flatMap((context) => context.pages());
  const page = pages.find((page) => OUR_PAGE.test(page.url())) ?? expect.fail("no page in the window");
  await page.waitForFunction(() => "tavrek" in window);
  return page;
}

async function listPages(browserAddress: string | null): Promise<string[]> {
  const targets = browserAddress ? await (await fetch(`${browserAddress}/json/list`)).json() : [];
  return (targets as { url: string }[]).map(({ url }) => url);
}
