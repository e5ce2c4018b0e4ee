/*
 * Tests the frame around the pages: onboarding, navigation, status bars, the switch between Paper
 * and Live, and toasts. Most tests take the shell fixture, a main window past the onboarding,
 * while those that need their own scenario or a first start open the window themselves. What the
 * window shows is read through expectPage and readBars, mostly by polling, since the bars follow
 * the engine with a delay. Engine trouble is made by stopping or killing the backend, or by a
 * scenario that refuses or delays setConfig.
 */
import type { Locator, Page } from "playwright-core";
import { expect } from "vitest";
import { passOnboarding } from "./harness/passOnboarding";
import { probeStage } from "./harness/stageProbe";
import { test as base } from "./harness/test";
import { headingOf } from "./harness/walkPages";

const test = base.extend<{ shell: Page }>({
  /** The main window of a user who has seen the onboarding. */
  shell: async ({ app, open, tray }, use) => {
    // Done through the tray page before the main window is opened, so that this window finds the
    // disclaimer accepted from its first moment.
    await tray.evaluate(async () => {
      await window.tavrek.state.acceptDisclaimer();
      await window.tavrek.app.markOnboardingSeen();
      await window.tavrek.state.setUiMode("advanced");
    });
    await use(await open(app));
  },
});

/**
 * Polls, because the heading changes only after the page has been loaded. It relies on there being
 * one level 1 heading at a time.
 */
const expectPage = (page: Page, title: string | null) =>
  expect.poll(() => page.getByRole("heading", { level: 1 }).textContent()).toBe(title);

/**
 * Kept to the top bar, as other parts of the window can have buttons with the same name.
 */
const modePill = (page: Page, name: string) =>
  page.locator(".tavrek-topbar").getByRole("button", { name, exact: true });

/** What the bars say about money and engine, in the order of their places. */
const readBars = (page: Page) =>
  page.evaluate(() =>
    [".tavrek-engine-status", ".tavrek-headline", ".tavrek-topbar .is-lg", ".tavrek-wallet .is-caps"].map(
      (bar) => document.querySelector(bar)?.textContent,
    ),
  );

test("a first start lets nobody past the disclaimer, and remembers who accepted it", async ({
  start,
  open,
}) => {
  const page = await open(await start());
  const gate = page.getByRole("dialog", { name: "Onboarding" });
  await gate.waitFor();
  // Escape must not close the gate, which the clicks that follow depend on.
  await page.keyboard.press("Escape");
  // The first click leaves the welcome step. The second is made with both boxes unticked and only
  // brings up the request to tick them.
  for (const _ of ["welcome", "disclaimer"]) await gate.getByRole("button", { name: "Continue" }).click();
  await page.getByText("Please tick both boxes to continue").waitFor();
  await gate.getByRole("button", { name: "Back" }).click();
  await passOnboarding(page);
  await page.getByRole("button", { name: "Guide" }).click();
  await expectPage(page, "Guide");
  await page.reload();
  await expectPage(page, "Guide");
  // count() doesn't wait, so it is read only after the page has come up again.
  expect(await gate.count()).toBe(0);
});

test("the tour leads to every page; sidebar, keys and palette to those they name", async ({ shell }) => {
  await probeStage(shell);
  await shell.reload();
  await expectPage(shell, "AI Agents");
  const titles = await shell.getByRole("navigation").getByRole("button").allTextContents();
  // A fixed number, which has to be changed along with the entries of the sidebar.
  expect(titles).toHaveLength(25);
  await shell.getByRole("button", { name: "Take the app tour" }).click();
  for (const title of titles) {
    await shell.getByRole("button", { name: "Go there" }).press("Enter");
    // An entry and the heading of its page can differ, as "Bot positions" and "Positions" do
    // below, so headingOf translates between them.
    await expectPage(shell, headingOf(title));
  }
  await shell.keyboard.press("ArrowLeft");
  await shell.setViewportSize({ width: 1100, height: 720 });
  // Tests the centre of the entry: with x 10 and width 200, the point at 110. elementsFromPoint
  // lists everything stacked there, so an overlay doesn't count as hiding it, while a point
  // outside the window gives an empty list.
  const isInSight = (entry: Element) => {
    const { x, y, width, height } = entry.getBoundingClientRect();
    return document.elementsFromPoint(x + width / 2, y + height / 2).includes(entry);
  };
  // In the smaller window the tour itself has to bring the entry into view.
  await expect.poll(() => shell.locator('[data-tour="nav-about"]').evaluate(isInSight)).toBe(true);
  await shell.keyboard.press("Escape");

  await shell.getByRole("button", { name: "Bot positions" }).click();
  await expectPage(shell, "Positions");
  // Each pair of letters is typed as two key presses in a row, with no field in focus.
  for (const [keys, title] of Object.entries({ gd: "Discover", gm: "Market", gt: "Track", gs: "Settings" })) {
    await shell.keyboard.type(keys);
    await expectPage(shell, title);
  }
  await shell.keyboard.press("Control+k");
  // The word isn't part of the title "Remote control", so the palette has to match more than
  // titles.
  await shell.keyboard.type("phone");
  await shell.keyboard.press("Enter");
  await expectPage(shell, "Remote control");
});

test("the bars tell when the engine stops, dies and is back", async ({ shell }) => {
  const balance = shell.locator(".tavrek-topfigure .tavrek-num").first();
  // textContent joins neighbouring elements without a space, so "Running" and "paper" read as
  // "Runningpaper". The balance starts with a dollar sign while the engine runs and is a lone dash
  // while it doesn't.
  const expectEngine = async (state: string, headline: string, figure: RegExp) => {
    await expect
      .poll(() => readBars(shell))
      .toEqual([`${state}paper`, `All engines paused · Backend ${headline}`, "Paper", "paper"]);
    await expect.poll(() => balance.textContent()).toMatch(figure);
  };
  await expectEngine("Running", "online", /^\$/);
  await shell.evaluate(() => window.tavrek.backend.stop());
  await expectEngine("Stopped", "stopped", /^—$/);
  await shell.evaluate(() => window.tavrek.backend.start());
  await expectEngine("Running", "online", /^\$/);

  // SIGKILL gives the engine no chance to say goodbye, so the window has to notice the loss
  // itself. No start() follows, which means that the application must bring the engine back on its
  // own.
  process.kill((await shell.evaluate(() => window.tavrek.backend.info())).pid ?? 0, "SIGKILL");
  await expectEngine("Crashed", "crashed", /^—$/);
  await expectEngine("Running", "online", /^\$/);
});

test("the checklist leads to Live, where every bar says so, and one click back to Paper", async ({
  shell,
}) => {
  const paper = modePill(shell, "Paper");
  // Opens the checklist by keyboard, so that it can be seen that Escape gives the focus back to
  // the pill.
  await paper.focus();
  await shell.keyboard.press("Enter");
  const checklist = shell.getByRole("dialog", { name: "Go live — trade real money" });
  await checklist.waitFor();
  await shell.keyboard.press("Escape");
  await expect.poll(() => paper.evaluate((pill) => pill === document.activeElement)).toBe(true);

  await paper.click();
  const goLive = checklist.getByRole("button", { name: "Switch to Live" });
  await checklist.getByRole("checkbox").check();
  // The ticked box alone isn't enough: the button stays disabled until the wallet has been tested
  // too.
  expect(await goLive.isDisabled()).toBe(true);
  await checklist.getByRole("button", { name: /^Test wallet/ }).click();
  await goLive.click();
  await shell.getByText("The app is LIVE: orders now spend the real USDC in your wallet.").waitFor();
  await shell.getByRole("button", { name: "Dismiss" }).click();
  await expect
    .poll(() => readBars(shell))
    .toEqual(["Runningwallet ok", "All engines paused · Backend online", "Live", "live"]);

  await shell.evaluate(() => window.tavrek.backend.stop());
  // The first bar is the engine status. While stopped it says nothing about the wallet, and
  // "wallet ok" has to return after the start without another test by hand.
  await expect.poll(async () => (await readBars(shell))[0]).toBe("Stopped");
  await shell.evaluate(() => window.tavrek.backend.start());
  await shell.getByText("wallet ok").waitFor();

  await modePill(shell, "Live").click();
  await shell.getByRole("button", { name: "Switch to Paper" }).click();
  await shell.getByText(/^Back on Paper/).waitFor();
  await expect
    .poll(() => readBars(shell))
    .toEqual(["Runningpaper", "All engines paused · Backend online", "Paper", "paper"]);
});

test("a page that fails leaves the others alone, and is not where the next start begins", async ({
  shell,
}) => {
  await expectPage(shell, "AI Agents");
  await shell.waitForLoadState("networkidle");
  // Matches the script file of the Track page whatever stands between its name and the ending. It
  // has to be in place before the click, which makes the page load.
  await shell.route(/TrackPage-.*\.js$/, (route) => route.abort());
  await shell.getByRole("button", { name: "Track" }).click();
  await expectPage(shell, "This page crashed");
  await shell.reload();
  // A page that worked is opened again after a reload, as Guide is in the onboarding test, but one
  // that crashed isn't.
  await expectPage(shell, "AI Agents");
});

test("what floats above the page is glass, until the user wants it frosted", async ({ shell }) => {
  const readBackdrop = () =>
    shell.locator(".tavrek-palette").evaluate((palette) => getComputedStyle(palette).backdropFilter);
  await expectPage(shell, "AI Agents");
  await shell.keyboard.press("Control+k");
  // The glass look refers to an SVG filter by url(), while the frosted one begins with a plain
  // blur.
  await expect.poll(readBackdrop).toContain("url(");
  // Written straight to storage, so the running page doesn't have to notice it. The reload makes
  // the choice count.
  await shell.evaluate(() => localStorage.setItem("tavrek.glass", "frost"));
  await shell.waitForLoadState("networkidle");
  await shell.reload();
  await expectPage(shell, "AI Agents");
  await shell.keyboard.press("Control+k");
  expect(await readBackdrop()).toMatch(/^blur\(22px\)/);
});

test("a switch to Paper that the engine refuses is shown until it is taken, and no toast covers it", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { pastDays: 0 } });
  const page = await open(app);
  await passOnboarding(page);
  // Live has to be set before the scenario below begins to refuse every change of the settings.
  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live" }));
  app.setScenario({ methods: { setConfig: { error: "database is locked" } } });
  await modePill(page, "Live").click();
  await page.getByRole("button", { name: "Switch to Paper" }).click();

  const alert = page.getByRole("alert").filter({ hasText: "may still be Live" });
  const toasts = page.locator(".tavrek-toasts");
  // The distance from the lower edge of one to the top of the other: a box at 10 with height 40
  // and one at 60 give 10. Zero or less means that they touch or overlap. If one isn't visible the
  // result is null, which fails the comparison.
  const gapBetween = async (upper: Locator, lower: Locator) => {
    const [above, below] = [await upper.boundingBox(), await lower.boundingBox()];
    return above && below && below.y - (above.y + above.height);
  };
  await page.getByText("has not taken the change yet").waitFor();
  expect(await gapBetween(toasts, alert)).toBeGreaterThan(0);
  // As long as the change isn't taken, the window must not claim that it was.
  expect(await page.getByText("Nothing sends a real order now").count()).toBe(0);

  // Ends the refusal. Nothing is clicked after this, so the application itself has to get the
  // change through before the alert goes.
  app.setScenario({});
  await alert.waitFor({ state: "detached" });
  expect(await gapBetween(page.locator(".tavrek-topbar"), toasts)).toBeGreaterThan(0);
});

test("an engine that takes a second for each setting changes nothing that the window says", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { pastDays: 0, rhythm: false } });
  const page = await open(app);
  await passOnboarding(page);
  // String joins the bars with commas, so that toContain can look for a part of the text.
  await expect.poll(() => readBars(page).then(String)).toContain("Backend online");
  app.setScenario({ rhythm: false, methods: { setConfig: { delayMs: 1000 } } });
  const before = await readBars(page);
  let isStored = false;
  // finally() sets the flag on failure too, so the loop below ends either way, and the last await
  // then reports the error.
  const stored = page
    .evaluate(() => window.tavrek.config.update({ maxOpenPositions: 3 }))
    .finally(() => (isStored = true));
  // Reads the bars over and over while the engine takes its second, so that even a short flicker
  // can be caught.
  while (!isStored) {
    expect(await readBars(page)).toEqual(before);
    expect(await page.getByRole("alert").count()).toBe(0);
  }
  await stored;
});

test("toasts leave a page's buttons free, and of more than fit the newest stay in sight", async ({
  shell,
}) => {
  await shell.getByRole("button", { name: "Scripts" }).click();
  await shell.getByRole("button", { name: "New script" }).waitFor();
  const places = await shell.evaluate(async () => {
    const boxOf = (selector: string) => document.querySelector(selector)?.getBoundingClientRect();
    for (let count = 0; count < 30; count++) window.dispatchEvent(new Event("tavrek:glass-demoted"));
    // The events are sent in one go but the toasts are drawn later, so this looks again on each
    // frame until the thirtieth is there.
    while (!boxOf(".tavrek-toast:nth-child(30)")) await new Promise(requestAnimationFrame);
    // Positive numbers mean room to spare. With the toasts ending at 700 and the buttons starting
    // at 760, free is 60, and a newest toast ending at 690 in a window 720 high leaves 30 below
    // it.
    return {
      free: (boxOf(".tavrek-page-head .tavrek-actions")?.left ?? 0) - (boxOf(".tavrek-toasts")?.right ?? 0),
      below: innerHeight - (boxOf(".tavrek-toast:nth-child(30)")?.bottom ?? 0),
    };
  });
  expect(places.free).toBeGreaterThan(0);
  expect(places.below).toBeGreaterThan(0);
});
