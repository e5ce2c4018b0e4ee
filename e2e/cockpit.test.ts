/*
 * Watches the HUD while the engine under it changes: prices move, a signal arrives, the engine
 * stops and starts again. The first test reads texts and canvas pixels, and the second counts
 * drawing and requests after the page was left. Both begin in openHud, which returns only once a
 * Bitcoin price is on show.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as delay } from "node:timers/promises";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { RunningApp } from "./harness/startApp";
import { TRAY_PATH, test } from "./harness/test";
import { prepareAccount, showPage, startEngine, stopEngine } from "./harness/walkPages";
import { createWhaleSignal, watchCanvases } from "./harness/watchHud";

/**
 * The account is prepared through a page of its own, before the one under test is opened. The
 * price must come with an arrow here, while the check after a stop asks for the figures alone.
 */
async function openHud(app: RunningApp, open: (app: RunningApp, path?: string) => Promise<Page>) {
  await prepareAccount(await open(app, TRAY_PATH));
  const page = await open(app);
  await showPage(page, "Cockpit HUD");
  const panel = (name: string) => page.getByRole("region", { name });
  const readBitcoin = () => page.getByRole("listitem").filter({ hasText: "BTC/USD" }).textContent();
  await expect.poll(readBitcoin).toMatch(/^BTC\/USD[\d,]+[▲▼]/);
  return { page, panel, readBitcoin };
}

/** Only a particle that leaves the core is green or rose. Runs in the page. */
function showsLeavingParticle(): boolean {
  const canvas = document.querySelector<HTMLCanvasElement>(".tavrek-hud-field canvas");
  const pixels = canvas?.getContext("2d")?.getImageData(0, 0, canvas.width, canvas.height).data ?? [];
  // Four bytes make a pixel: red, green, blue and opacity. Pixels less than about half opaque are
  // passed over.
  for (let index = 0; index < pixels.length; index += 4) {
    if ((pixels[index + 3] ?? 0) < 128) continue;
    const [red = 0, green = 0, blue = 0] = pixels.slice(index, index + 3);
    // A pixel of 60, 230, 120 counts as green and one of 250, 90, 120 as rose. White is neither,
    // because its blue is too high for the one and its green too high for the other.
    const isGreen = red < 90 && green > 200 && blue < 160;
    const isRose = red > 235 && green < 130;
    if (isGreen || isRose) return true;
  }
  return false;
}

test("the HUD follows the engine, a new signal, a stop and a restart", async ({ start, open }) => {
  const app = await start({ scenario: { pastDays: 5, rhythm: false } });
  const { page, panel, readBitcoin } = await openHud(app, open);
  // The inner call is made once, before the polling starts, so this waits until the price differs
  // from that first reading.
  await expect.poll(readBitcoin).not.toBe(await readBitcoin());
  await panel("SESSION P&L")
    .getByText(/^[+-]\$/)
    .first()
    .waitFor();
  await panel("LAST 10 FILLS")
    .getByTitle(/WON$|LOST$/)
    .first()
    .waitFor();
  // A difference of 0 means that the whole HUD fits without scrolling.
  expect(await page.getByRole("main").evaluate((hud) => hud.scrollHeight - hud.clientHeight)).toBe(0);
  // The counterpart of the wait below: without it, a canvas that shows these colours all along
  // would pass as well.
  expect(await page.evaluate(showsLeavingParticle)).toBe(false);

  app.setScenario({ rhythm: false, events: [{ name: "signal:new", data: createWhaleSignal(1) }] });
  const newestChip = panel("DECISION TRACE").getByRole("listitem").first();
  await expect.poll(() => newestChip.textContent()).toBe("FRESH-1 ▸ whale ▸ conf 85 ▸ placed");
  await page.waitForFunction(showsLeavingParticle, undefined, { timeout: 40_000 });

  await stopEngine(page);
  await page.getByText("OFFLINE", { exact: true }).waitFor();
  const age = page.getByText(/^as of /);
  await age.waitFor();
  // A stop leaves the last price standing, now under an "as of" note, while live feeds and dollar
  // amounts have to disappear.
  expect(await readBitcoin()).toMatch(/^BTC\/USD[\d,]+/);
  expect(await panel("FEED HEALTH").textContent()).not.toContain("LIVE");
  expect(await panel("SESSION P&L").textContent()).not.toContain("$");

  await startEngine(page);
  await age.waitFor({ state: "detached" });
});

test("the HUD's drawing and polling end with the page", async ({ start, open }) => {
  const app = await start({ scenario: { pastDays: 0, rhythm: false } });
  const requestLog = join(app.home, "requests.jsonl");
  // Set only now, because the log lies in the application's home, which is known once it has
  // started.
  app.setScenario({ rhythm: false, requestLog });
  // Splitting gives one piece more than there are matches: two polls make three pieces.
  const countPolls = () => readFileSync(requestLog, "utf8").split('"crypto15m"').length - 1;
  const { page } = await openHud(app, open);
  const takeTouches = await watchCanvases(page);
  await expect.poll(takeTouches).toBeGreaterThan(0);

  await showPage(page, "Wallet");
  await page.getByRole("heading", { level: 1, name: "Wallet" }).waitFor();
  // The result is dropped on purpose: it takes away the touches made up to here, so that the last
  // reading covers only the time after leaving.
  await takeTouches();
  // A poll that was already on its way reaches the engine first.
  await page.evaluate(() => window.tavrek.data.account());
  const polls = countPolls();
  // Without this, a log that never recorded a poll would look like polling that has ended.
  expect(polls).toBeGreaterThan(0);
  await delay(3500);
  expect([await takeTouches(), countPolls()]).toEqual([0, polls]);
});
