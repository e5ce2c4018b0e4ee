// Makes the setup video, which is a title card for now, and its poster. Needs a browser and ffmpeg.
import { readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { chromium } from "playwright-core";
import { findOrInstallBrowser } from "./installBrowser.mjs";
import { runCommand } from "./runCommand.mjs";

const POSTER = "pages/onboarding/video/setup-guide-poster.jpg";
const VIDEO = "pages/onboarding/video/setup-guide.mp4";
/** `setupVideoLength` tells the same to the user. */
const SECONDS = "6";

process.chdir(fileURLToPath(new URL("..", import.meta.url)));

const titleCard = `<style>
  ${fontFace("press-start-2p")}
  ${fontFace("chakra-petch")}
  body {
    margin: 0; height: 100vh; display: grid; place-content: center; gap: 28px; text-align: center;
    font: 30px chakra-petch; color: #d8d1c8;
    background: radial-gradient(60% 70% at 20% 0, #27307a, transparent), radial-gradient(50% 60% at 85% 10%, #12514f, transparent),
      radial-gradient(70% 40% at 50% 110%, #5a3524, transparent), #0a0a0f;
  }
  b { font: 56px press-start-2p; color: #f8f3ea; }
</style>
<b>TAVREK WENDREL</b>
<div>The full setup video is still to come.<br>Until then, the setup steps and the app tour show you around.</div>`;

const browser = await chromium.launch({ executablePath: (await findOrInstallBrowser()) ?? undefined });
const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
await page.setContent(titleCard);
await page.screenshot({ path: POSTER, quality: 85 });
await browser.close();

const encoding = "-c:v libx264 -tune stillimage -crf 26 -pix_fmt yuv420p -r 10 -movflags +faststart".split(
  " ",
);
await runCommand("ffmpeg", [
  "-y",
  "-loglevel",
  "error",
  "-loop",
  "1",
  "-i",
  POSTER,
  "-t",
  SECONDS,
  ...encoding,
  VIDEO,
]);

/** @param {string} name */
function fontFace(name) {
  const file = readFileSync(
    `node_modules/@fontsource/${name}/files/${name}-latin-400-normal.woff2`,
    "base64",
  );
  return `@font-face { font-family: ${name}; src: url(data:font/woff2;base64,${file}); }`;
}
