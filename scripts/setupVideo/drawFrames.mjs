/** @import { Browser } from "playwright-core" */
/** @import { Capture } from "./captureShots.mjs" */
/** @import { Card, Scene } from "./storyboard.mjs" */
import { BAR_HEIGHT, FRAME, PIXEL_RATIO } from "./frameSize.mjs";
import { steps } from "./storyboard.mjs";

const BACKDROP = `<div class="tavrek-backdrop">
  <i class="tavrek-night"></i><i class="tavrek-veil"></i><i class="tavrek-curtain"></i><i class="tavrek-ember"></i>
</div>`;
const MASCOT = `<i class="film-mascot"></i>`;
/** Goes with every picture of the application. Cards tell of real places, so they go without. */
const PRACTICE_MARK = `<div class="film-practice">Practice engine:<br>simulated money</div>`;

/** Side of the square that the pointer and its ripples are drawn in, with the pointer's tip at the centre. */
export const SPRITE_SIZE = 80;
export const POINTER = `<path d="M40 40v27l7-6.5 4.5 10.5 5-2.2-4.5-10.3h9.5z" fill="#f8f3ea" stroke="#0a0a0f"
  stroke-width="2" stroke-linejoin="round" style="filter: drop-shadow(0 2px 3px #000)"/>`;
export const RIPPLES = [10, 17, 23, 28].map(
  (radius, index) => `<circle cx="40" cy="40" r="${radius}" fill="#7fd0ff" fill-opacity="0.3" stroke="#f8f3ea"
    stroke-width="2.5" opacity="${1 - index * 0.2}"/>`,
);

/**
 * A page with the application's fonts and colors that turns markup into picture files.
 *
 * @param {Browser} browser
 */
export async function openRenderer(browser) {
  const page = await browser.newPage({ viewport: FRAME, deviceScaleFactor: PIXEL_RATIO });
  await page.goto(new URL("frame.html", import.meta.url).href);

  /** @param {string} html */
  const show = (html) =>
    page.evaluate(async (html) => {
      document.body.innerHTML = html;
      await Promise.all([...document.images].map((image) => image.decode()));
      await document.fonts.ready;
    }, html);

  return {
    /** @type {(path: string, stage: string, bar?: string) => Promise<void>} */
    async saveFrame(path, stage, bar = "") {
      await show(`${bar}<div class="film-stage">${stage}</div>`);
      await page.screenshot({
        path,
        animations: "disabled",
        quality: path.endsWith(".jpg") ? 80 : undefined,
      });
    },
    /** @type {(path: string, shape: string) => Promise<void>} */
    async saveSprite(path, shape) {
      // A dark color scheme would paint the page's ground.
      await show(`<style>:root { color-scheme: normal }</style>
        <svg width="${SPRITE_SIZE}" height="${SPRITE_SIZE}">${shape}</svg>`);
      await page.locator("svg").screenshot({ path, omitBackground: true });
    },
  };
}

/** @param {Capture} capture */
export function drawShot({ picture, ring }) {
  const place = `left: ${ring.x}px; top: ${ring.y}px; width: ${ring.width}px; height: ${ring.height}px`;
  return `${drawImage("film-picture", picture)}<i class="film-ring" style="${place}"></i>`;
}

/** @param {Card} card */
export function drawCard({ place, title, lines }) {
  return `${BACKDROP}<div class="film-card">
    ${MASCOT}<small>${place}</small><h1 class="film-title">${title}</h1>
    ${lines.map((line) => `<p>${emphasise(line)}</p>`).join("")}
  </div>`;
}

/** @param {Buffer} picture */
export function drawCover(picture) {
  return `${BACKDROP}${drawImage("film-cover-picture", picture)}<div class="film-cover">
    <header>${MASCOT}TAVREK WENDREL</header><h1 class="film-title">Set up in<br>seven steps</h1>
    ${steps.map(({ title }, index) => `<p><b>${index + 1}</b>${title}</p>`).join("")}
  </div>`;
}

/**
 * @param {Scene} scene
 * @param {number} stepIndex Outside the steps for the opening and the closing.
 */
export function drawBar(scene, stepIndex) {
  const title = steps[stepIndex]?.title;
  const step = `<div class="film-step"><small>Step ${stepIndex + 1} of ${steps.length}</small>${title}</div>`;
  const progress = steps.map((_, index) => `<i class="${index <= stepIndex ? "is-reached" : ""}"></i>`);
  return `<div class="film-bar" style="height: ${BAR_HEIGHT}px">
    <div class="film-progress">${progress.join("")}</div>
    ${title ? step : ""}<p>${emphasise(scene.caption)}</p>${"lines" in scene ? "" : PRACTICE_MARK}
  </div>`;
}

/** @type {(className: string, png: Buffer) => string} */
function drawImage(className, png) {
  return `<img class="${className}" src="data:image/png;base64,${png.toString("base64")}">`;
}

/** @param {string} text */
function emphasise(text) {
  return text.replace(/\*(.+?)\*/g, "<b>$1</b>");
}
