/*
 * Starts the app and a Chromium browser, and hands back the page with one close function for both.
 * The page is loaded twice: the first load gives access to the app's bridge and storage, the
 * second starts the app with what was written there. The caller has to call close, or both keep
 * running.
 */
import { type Browser, chromium, type Page } from "playwright-core";
import { type RunningApp, startApp } from "#e2e/harness/startApp";
import type { Scenario } from "#engine/protocol/scenario";
import { findBrowser } from "#scripts/findBrowser.mjs";
import type { PageId } from "#ui/shell/pages/pageIds";

const LAST_PAGE_KEY = "tavrek.wendrel.lastPage";

export interface OpenWindow {
  app: RunningApp;
  browser: Browser;
  page: Page;
  close(): Promise<void>;
}

/** The main window of a user who has seen the onboarding, on an engine where nothing happens by itself. */
export async function openWindow(firstPage: PageId, scenario: Scenario = {}): Promise<OpenWindow> {
  // The caller's scenario is spread last, so it can override the quiet rhythm.
  const app = await startApp({ scenario: { rhythm: false, ...scenario } });
  // Chromium refuses to run sandboxed as root, so user id 0 turns the sandbox off. Where getuid
  // doesn't exist, as on Windows, it stays on.
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    chromiumSandbox: process.getuid?.() !== 0,
  });
  const page = await browser.newPage({ viewport: { width: 1380, height: 900 } });
  await page.goto(app.address);
  await page.evaluate(
    async ([key, firstPage]) => {
      await window.tavrek.state.acceptDisclaimer();
      await window.tavrek.app.markOnboardingSeen();
      localStorage.setItem(key, firstPage);
    },
    [LAST_PAGE_KEY, firstPage] as const,
  );
  await page.reload();
  await page.getByRole("heading", { level: 1 }).waitFor();
  return {
    app,
    browser,
    page,
    async close() {
      await browser.close();
      await app.stop();
    },
  };
}
