import { rmSync } from "node:fs";
import { join } from "node:path";
import { type Browser, type BrowserContext, chromium, type Page, type WebError } from "playwright-core";
import { test as base, expect, inject } from "vitest";
import { followRequests } from "./openRequests";
import { type AppOptions, type RunningApp, startApp } from "./startApp";

interface Fixtures {
  /** The browser's program. */
  browserPath: string;
  /** One for each file: all pages of a browser are put on the screen by a single thread, which lanes would wait for. */
  browser: Browser;
  /** One for each file, too: what one page has compiled and decoded, the next one finds. */
  context: BrowserContext;
  /** One application for all tests of a file; change nothing in it that another test would notice. */
  app: RunningApp;
  /** Its main window. */
  page: Page;
  /** Its tray menu and notifications. The page has the bridge too and opens much faster than a window. */
  tray: Page;
  /** Opens a page of any application, the main window when no path is named. */
  open(app: RunningApp, path?: string): Promise<Page>;
  /** Starts an application of the test's own, which ends with it. */
  start(options?: AppOptions): Promise<RunningApp>;
}

export const TRAY_PATH = "/desktop/tray";

export const test = base.extend<Fixtures>({
  browserPath: [async ({}, use) => use(inject("testBrowserPath")), { scope: "file" }],
  browser: [
    async ({ browserPath }, use) => {
      const browser = await chromium.launch({
        executablePath: browserPath,
        chromiumSandbox: process.getuid?.() !== 0,
        args: ["--renderer-process-limit=1"],
      });
      await use(browser);
      await browser.close();
    },
    { scope: "file" },
  ],
  context: [
    async ({ browser }, use) => {
      const context = await browser.newContext({ viewport: { width: 1380, height: 900 } });
      await followRequests(context);
      await keepProcess(context);
      await use(context);
    },
    { scope: "file" },
  ],
  app: [
    async ({}, use) => {
      const app = await startApp();
      await use(app);
      await app.stop();
    },
    { scope: "file" },
  ],
  page: async ({ app, open }, use) => use(await open(app)),
  tray: async ({ app, open }, use) => use(await open(app, TRAY_PATH)),
  // With `start`, so that the pages are still alive when they are logged: fixtures end in reverse order.
  open: async ({ context, start: _start, task }, use) => {
    const pages: Page[] = [];
    const errors: string[] = [];
    const keepError = (error: WebError) => errors.push(error.error().message);
    context.on("weberror", keepError);
    const dataFolders = new Set<string>();
    await use(async ({ address, dataFolder }, path = "/") => {
      const page = await context.newPage();
      pages.push(page);
      // What pages of an earlier test have stored.
      if (!dataFolders.has(dataFolder)) rmSync(join(dataFolder, "page-storage.json"), { force: true });
      dataFolders.add(dataFolder);
      await page.goto(new URL(path + new URL(address).search, address).href);
      return page;
    });
    if (task.result?.state === "fail") await logPages(pages);
    for (const page of pages) await page.close();
    await context.setStorageState({ cookies: [], origins: [] });
    context.off("weberror", keepError);
    expect(errors, "errors that no page caught").toEqual([]);
  },
  start: async ({}, use) => {
    const started: RunningApp[] = [];
    await use(async (options) => {
      const app = await startApp(options);
      started.push(app);
      return app;
    });
    for (const app of started.reverse()) await app.stop();
  },
});

/** For failures that nobody can repeat. */
async function logPages(pages: readonly Page[]): Promise<void> {
  for (const page of pages) {
    console.error(`What the page showed when the test failed:\n${await page.ariaSnapshot().catch(String)}`);
  }
}

/** An empty page on this computer, whose process lives on for the pages that tests open and close. */
async function keepProcess(context: BrowserContext): Promise<void> {
  const page = await context.newPage();
  await page.route("**", (route) => route.fulfill({ body: "" }));
  await page.goto("http://127.0.0.1/");
}
