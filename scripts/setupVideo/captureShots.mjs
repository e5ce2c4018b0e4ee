/** @import { Browser, Locator, Page } from "playwright-core" */
/** @import { Shot } from "./storyboard.mjs" */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { PICTURE, PIXEL_RATIO } from "./frameSize.mjs";

/**
 * @typedef {{ x: number, y: number, width: number, height: number }} Box
 * @typedef {{ picture: Buffer, ring: Box, tip: { x: number, y: number } }} Capture
 */

const SCENARIO = { seed: 7, pastDays: 0 };
/** The longest transition of the pages. */
const SETTLE_MS = 500;

/**
 * Plays the shots in order in a new installation on the practice engine, and photographs each before its action.
 *
 * @param {Browser} browser
 * @param {Shot[]} shots
 * @param {string} home An empty folder that stands in for the user's.
 */
export async function captureShots(browser, shots, home) {
  const app = startApp(home);
  const exited = once(app, "exit");
  const page = await browser.newPage({ viewport: PICTURE, deviceScaleFactor: PIXEL_RATIO, locale: "en-US" });
  try {
    await page.goto(await readAddress(app.stdout));
    // The film goes live and approves an order, which must never reach a real engine.
    await page.getByText("practice", { exact: true }).waitFor();
    // A new user has no wallet yet.
    await page.evaluate(() => window.tavrek.credentials.clear("mainnet"));

    /** @type {Map<Shot, Capture>} */
    const captures = new Map();
    for (const shot of shots) {
      captures.set(shot, await capture(page, shot, [home, process.cwd()]));
      await act(shot.target(page), shot);
    }
    return captures;
  } finally {
    await page.close();
    app.kill();
    await exited;
  }
}

/** @param {string} home */
function startApp(home) {
  const settings = join(home, process.platform === "darwin" ? "Library/Application Support" : ".config");
  const scenarioFile = join(home, "scenario.json");
  // Without its folder the client counts as not installed.
  mkdirSync(join(settings, "Claude"), { recursive: true });
  writeFileSync(scenarioFile, JSON.stringify(SCENARIO));
  return spawn(process.execPath, [".", "--serve"], {
    env: {
      ...process.env,
      HOME: home,
      USERPROFILE: home,
      XDG_CONFIG_HOME: settings,
      APPDATA: settings,
      LOCALAPPDATA: settings,
      TAVREK_ENGINE: "practice",
      TAVREK_PRACTICE_SCENARIO: scenarioFile,
    },
    stdio: ["ignore", "pipe", "inherit"],
  });
}

/** @param {import("node:stream").Readable} output */
async function readAddress(output) {
  for await (const chunk of output.iterator({ destroyOnReturn: false })) {
    const address = /http:\/\/127\.0\.0\.1:\S+/.exec(String(chunk))?.[0];
    if (!address) continue;
    output.resume();
    return address;
  }
  throw new Error("The application ended early.");
}

/**
 * @param {Page} page
 * @param {Shot} shot
 * @param {string[]} privatePaths
 * @returns {Promise<Capture>}
 */
async function capture(page, { before, toast, target, action, caption }, privatePaths) {
  await before?.(page);
  await page.mouse.move(0, 0);
  if (toast) await page.locator(".tavrek-toast", { hasText: toast }).last().waitFor();
  else await scrollTo(target(page));
  await page.waitForTimeout(SETTLE_MS);
  await dismissToasts(page, toast);

  const text = await page.locator("body").innerText();
  if (privatePaths.some((path) => text.includes(path))) throw new Error(`A local path shows in "${caption}"`);

  const { box, ring } = await target(page).evaluate((element) => {
    const isTickBox = element.matches("[type=checkbox]");
    const ringed = element.closest(isTickBox ? "label" : "button") ?? element;
    return { box: element.getBoundingClientRect().toJSON(), ring: ringed.getBoundingClientRect().toJSON() };
  });
  // The pointer keeps off the words that the caption names.
  const tip =
    action === "look"
      ? { x: ring.right - 24, y: ring.bottom - 4 }
      : { x: box.x + box.width * 0.7, y: box.y + box.height * 0.75 };
  const style = toast ? "" : ".tavrek-toasts { visibility: hidden }";
  return { picture: await page.screenshot({ style }), ring, tip };
}

/**
 * Scrolls only when the target isn't wholly in view, so that the picture rests from one shot to the next.
 *
 * @param {Locator} target
 */
function scrollTo(target) {
  return target.evaluate((element) => {
    const { x, width, top, bottom } = element.getBoundingClientRect();
    const isSeenAt = (/** @type {number} */ y) =>
      document.elementsFromPoint(x + width / 2, y).includes(element);
    if (!isSeenAt(top + 1) || !isSeenAt(bottom - 1))
      element.scrollIntoView({ block: "center", behavior: "instant" });
  });
}

/**
 * The script is faster than a person, so toasts of earlier shots would pile up.
 *
 * @param {Page} page
 * @param {string} [keptText]
 */
async function dismissToasts(page, keptText) {
  await page.locator(".tavrek-toast").evaluateAll((toasts, text) => {
    const kept = toasts.findLast((toast) => text && toast.textContent?.includes(text));
    for (const toast of toasts) if (toast !== kept) toast.querySelector("button")?.click();
  }, keptText);
  if (keptText) await page.locator(".tavrek-toast").nth(1).waitFor({ state: "detached" });
}

/**
 * @param {Locator} target
 * @param {Shot} shot
 */
async function act(target, { action = "click" }) {
  if (action === "click") await target.click();
  if (typeof action !== "object") return;
  await target.fill(action.type);
  // Its focus ring would compete with the next shot's.
  await target.blur();
}
