/*
 * Follows bets through the race track: a signal walks to the gate, its position races, and the
 * result ends the race. Two clocks run here, as the engine and the page go on in real time while a
 * held scene moves only when the driver advances it. The tests therefore wait on the page for news
 * to arrive before they give the scene time to show it. The last two tests cover a scene that
 * can't start or can't be loaded.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { button } from "./harness/controls";
import { LiveViewDriver, prepareLiveView } from "./harness/liveView";
import { test } from "./harness/liveViewTest";
import type { RunningApp } from "./harness/startApp";

const quiet: Scenario = { seed: 7, rhythm: false };
const market = {
  ticker: "lakers",
  title: "Will the Lakers win tonight?",
  category: "sports",
  direction: "yes",
};
const signal = {
  ...market,
  id: 90_000_001,
  source: "whale",
  priceCents: 60,
  dollarValue: 12_400,
  traded: true,
};
/**
 * The numbers agree: $18 at 60¢ buys 30 contracts, which pay $30 if right, a win of $12, and
 * nothing if wrong, a loss of $18. The tests settle it with these two results. signalId points to
 * the signal above, though the camera test reports the position without sending one.
 */
const position = {
  ...market,
  id: 90_000_002,
  signalId: signal.id,
  signalSource: "whale",
  status: "filled",
  avgFillPriceCents: 60,
  costUsd: 18,
  resolved: false,
};
const RACER_LABEL = "Lakers win YES";

const now = () => new Date().toISOString();

/**
 * Doesn't wait for the scene, so it also serves the tests in which the 3D view fails to appear.
 */
async function openHub(page: Page): Promise<void> {
  await prepareLiveView(page, { view: "racetrack" });
  await button(page, "Agent Hub").click();
}

/** Holds the scene's time, once the history has been read. */
async function holdScene(page: Page): Promise<LiveViewDriver> {
  const track = new LiveViewDriver(page);
  await track.hold();
  // Accepts an amount with or without a sign. The minus is the typographic one that the view
  // paints, not a hyphen.
  await track.advanceUntil(/^[+−]?\$\d/);
  // The scenario must bring past signals and trades: with an empty history these two notes would
  // stay, and the waits would time out.
  await page.getByText("no signals yet").waitFor({ state: "detached" });
  await page.getByText("no trades yet").waitFor({ state: "detached" });
  await track.advance(3);
  return track;
}

/** The engine announces the position, and lists it from then on. */
function reportPosition(app: RunningApp, fields: object = {}): void {
  // Later fields win, so a test can change the status or settle the bet. The same object goes into
  // the event and the list, so a poll of the positions can't contradict what was announced.
  const data = { ...position, createdAt: now(), lastUpdated: now(), ...fields };
  app.setScenario({
    ...quiet,
    methods: { positions: { reply: [data] } },
    events: [{ name: "position:update", data }],
  });
}

test("a traded signal walks to the gate, races, and wins in a photo finish", async ({ start, open }) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  await openHub(page);
  const track = await holdScene(page);
  // The tally starts at no results and no money, which the finish below is compared with.
  expect(await track.advance(0.1)).toEqual(
    expect.arrayContaining(["practice", "STARTING GATE", "0 · $0.00"]),
  );

  app.setScenario({ ...quiet, events: [{ name: "signal:new", data: { ...signal, createdAt: now() } }] });
  await track.advanceUntil("🐋 $12K YES on Lakers win — to the gate");
  await track.advanceUntil("🐋 $12K YES · Lakers win");
  await track.advanceUntil("AND THEY’RE OFF · BUY");

  reportPosition(app, { status: "dry_run" });
  // Waits in real time until the page has the position. Advancing the held scene before that would
  // run the 14 seconds without a racer.
  await page.locator(".tavrek-card", { hasText: "Latest trades" }).getByText("Lakers win").first().waitFor();
  expect(await track.advance(14)).toContain(RACER_LABEL);

  reportPosition(app, {
    status: "dry_run",
    resolved: true,
    resolvedAt: now(),
    outcomeCorrect: 1,
    pnlUsd: 12,
  });
  // The win of $12 takes the tally from "0 · $0.00" to "1 · +$12.00 (paper)". The dry_run status
  // brings the "(paper)", and a win like this is no payday.
  const finish = await track.advanceUntil("🏁 first past the wire +$12.00 (paper) · Lakers win", 0.05);
  expect(finish).toEqual(expect.arrayContaining(["+$12.00 (paper)", "1 · +$12.00 (paper)"]));
  expect(finish).not.toContain(RACER_LABEL);
  expect(finish).not.toContain("PAYDAY!");
});

test("a big win in the engine's books is a payday", async ({ start, open }) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  await openHub(page);
  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live" }));
  const track = await holdScene(page);

  app.setScenario({ ...quiet, triggers: ["win"] });
  await track.advanceUntil("PAYDAY!");
  await track.advanceUntil(/^🏆 PAYDAY \+\$\d+\.\d\d · /);
  // The banner has to clear by itself within four seconds of scene time.
  expect(await track.advance(4)).not.toContain("PAYDAY!");
});

test("the camera follows a clicked racer, tours, fills the window, and Esc leads back", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  await openHub(page);
  const track = await holdScene(page);
  const tour = button(page, "Cinematic");
  const back = button(page, /^Back · following lakers win/);
  // More than one button may match while the view fills the window, and Playwright throws when it
  // has to read from several. last() picks one.
  const isTouring = async () => (await tour.last().getAttribute("aria-pressed")) === "true";
  await track.advanceUntil("STARTING GATE");
  const overview = await track.placeOf("STARTING GATE");
  const distanceFromOverview = async () => {
    // A sign outside the picture has no place, and the corner stands in for it. Had it been at
    // (600, 300), the distance would be about 671, so a lost sign counts as a camera that has
    // moved away.
    const { x, y } = await track.placeOf("STARTING GATE").catch(() => ({ x: 0, y: 0 }));
    return Math.hypot(x - overview.x, y - overview.y);
  };
  const clickBelowLabel = async () => {
    await track.advanceUntil(RACER_LABEL);
    const { x, y } = await track.placeOf(RACER_LABEL);
    // The horse is below its label and slightly to the left, hence the offset from the text's
    // place.
    await page.mouse.click(x - 9, y + 30);
    // count answers at once instead of waiting, so the poll can look for the label again and click
    // at its new place.
    return back.count();
  };
  // A label that is giving way to a sign isn't above its horse.
  const followRacer = () => expect.poll(clickBelowLabel).toBe(1);

  reportPosition(app);
  await track.advanceUntil(RACER_LABEL);
  await track.advance(2);
  await followRacer();
  await track.advance(3);
  expect(await distanceFromOverview()).toBeGreaterThan(100);
  await page.keyboard.press("Escape");
  await back.waitFor({ state: "detached" });
  await track.advance(6);
  // Not zero but less than 30 pixels: the camera may still be drifting as it settles.
  expect(await distanceFromOverview()).toBeLessThan(30);

  await followRacer();
  // Starting the tour must end the following, as both would steer the camera.
  await tour.click();
  await back.waitFor({ state: "detached" });
  await track.advance(15);
  expect(await distanceFromOverview()).toBeGreaterThan(100);

  await button(page, "Fullscreen").click();
  const cinema = page.locator(".live-view-cinema canvas");
  // Scene time stands still, so each try moves it on a little before the width of the canvas is
  // read.
  await expect.poll(() => track.advance(0.1).then(() => cinema.getAttribute("width"))).toBe("1380");
  await page.keyboard.press("t");
  await expect.poll(isTouring).toBe(false);
  await page.keyboard.press("t");
  await expect.poll(isTouring).toBe(true);
  // The first Escape leaves the full window and keeps the tour, and the second ends the tour. Each
  // press undoes one step.
  await page.keyboard.press("Escape");
  await cinema.waitFor({ state: "detached" });
  expect(await isTouring()).toBe(true);
  await page.keyboard.press("Escape");
  await expect.poll(isTouring).toBe(false);

  await track.advance(6);
  await followRacer();
  // The followed bet is lost while the camera is on it. With its racer gone, the way back has to
  // disappear without a key press.
  reportPosition(app, { resolved: true, resolvedAt: now(), outcomeCorrect: 0, pnlUsd: -18 });
  await track.advanceUntil("🐴 pulled up −$18.00 · Lakers win");
  await track.advance(3);
  await back.waitFor({ state: "detached" });
});

test("without WebGL the page says so, and its panels live on", async ({ start, open }) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  // An init script takes effect at the next page load and runs ahead of the page's own code, so it
  // is added before the hub is opened.
  await page.addInitScript(() => {
    const { getContext } = HTMLCanvasElement.prototype;
    // The prefix covers "webgl" and "webgl2". Other kinds, such as "2d", go to the original method
    // with the canvas as this, for which an arrow function would not do.
    Reflect.set(HTMLCanvasElement.prototype, "getContext", function (this: unknown, ...args: [string]) {
      return args[0].startsWith("webgl") ? null : Reflect.apply(getContext, this, args);
    });
  });
  await openHub(page);
  await page.getByRole("alert").getByText("WebGL could not start").waitFor();
  expect(await button(page, "Fullscreen").count()).toBe(0);

  // Sent once the scene has failed, to show that the panels still take in new signals.
  app.setScenario({ ...quiet, events: [{ name: "signal:new", data: { ...signal, createdAt: now() } }] });
  await page.getByText(market.title).waitFor();
});

test("a view whose chunk failed loads by Try again", async ({ start, open }) => {
  const chunk = /\/RaceTrackView-[^/]*\.js/;
  const page = await open(await start({ scenario: quiet }));
  await page.route(chunk, (route) => route.abort());
  await openHub(page);
  await page.getByText("3D view unavailable").waitFor();
  await page.getByText("Latest trades").waitFor();

  // The block is lifted first, or the second attempt would fail like the first.
  await page.unroute(chunk);
  await button(page, "Try again").click();
  await new LiveViewDriver(page).advanceUntil("STARTING GATE");
});
