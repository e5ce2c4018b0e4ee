// Films the setup video in the real pages and draws its poster. Needs a browser and ffmpeg.
// The wizard's card shows the poster, so a new poster appears inside the film from the second run on.
/** @import { Browser } from "playwright-core" */
/** @import { Still } from "./setupVideo/encodeVideo.mjs" */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { chromium } from "playwright-core";
import { buildWhatChanged } from "./buildWhatChanged.mjs";
import { findOrInstallBrowser } from "./installBrowser.mjs";
import { captureShots } from "./setupVideo/captureShots.mjs";
import {
  drawBar,
  drawCard,
  drawCover,
  drawShot,
  openRenderer,
  POINTER,
  RIPPLES,
} from "./setupVideo/drawFrames.mjs";
import { encodeVideo } from "./setupVideo/encodeVideo.mjs";
import { storyboard } from "./setupVideo/storyboard.mjs";

const POSTER = "pages/onboarding/video/setup-guide-poster.jpg";
const VIDEO = "pages/onboarding/video/setup-guide.mp4";

// The output paths are relative, and the application is later started from the working directory,
// so this must come before the build and the shots.
process.chdir(fileURLToPath(new URL("..", import.meta.url)));
await buildWhatChanged();

const folder = mkdtempSync(join(tmpdir(), "tavrek-video-"));
/**
 * A null from the search becomes undefined, which leaves the choice of browser to Playwright.
 */
const browser = await chromium.launch({ executablePath: (await findOrInstallBrowser()) ?? undefined });
try {
  // The pictures lie in the scratch folder, so encoding has to finish before the cleanup below.
  await encodeVideo({ ...(await drawPictures(browser)), folder, output: VIDEO });
} finally {
  await browser.close();
  rmSync(folder, { recursive: true, maxRetries: 5 });
}

/** @param {Browser} browser */
async function drawPictures(browser) {
  // Only scenes with a target are photographed; cards and the cover are drawn without the
  // application.
  const shots = storyboard.flatMap(({ scene }) => ("target" in scene ? [scene] : []));
  const captures = await captureShots(browser, shots, join(folder, "home"));
  // The first shot in story order that is marked wins.
  const coverPicture = [...captures].find(([shot]) => shot.isOnCover)?.[1].picture;
  if (!coverPicture) throw new Error("No shot is marked for the cover.");
  const cover = drawCover(coverPicture);
  const { saveFrame, saveSprite } = await openRenderer(browser);

  /** @type {Still[]} */
  const stills = [];
  for (const [index, { scene, stepIndex }] of storyboard.entries()) {
    const file = join(folder, `still-${index}.png`);
    // Captures are keyed by the scene object itself, so the storyboard's own objects must be
    // passed along, not copies.
    const capture = "target" in scene ? captures.get(scene) : undefined;
    // A scene with neither a target nor lines shows the cover.
    const stage = capture ? drawShot(capture) : "lines" in scene ? drawCard(scene) : cover;
    await saveFrame(file, stage, drawBar(scene, stepIndex));
    // A shot without an action counts as a click, as it does when the shots are played, and so
    // does one that types.
    const endsInClick = "target" in scene && scene.action !== "look";
    // Cards and the cover have no capture, so their tip stays undefined.
    stills.push({ file, seconds: scene.seconds, tip: capture?.tip, endsInClick });
  }
  // Unlike the stills, the poster is drawn without a progress bar.
  await saveFrame(POSTER, cover);

  const pointer = join(folder, "pointer.png");
  await saveSprite(pointer, POINTER);
  const ripples = [];
  // The list keeps the order of `RIPPLES`, one file a shape.
  for (const [index, shape] of RIPPLES.entries()) {
    const file = join(folder, `ripple-${index}.png`);
    await saveSprite(file, shape);
    ripples.push(file);
  }
  return { stills, pointer, ripples };
}
