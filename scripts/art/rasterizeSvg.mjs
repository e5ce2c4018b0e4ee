/*
 * Loads an SVG file as a data URL in a headless browser page, draws it on a canvas of its own size
 * and returns the canvas as WebP bytes.
 */
import { readFileSync } from "node:fs";
import { chromium } from "playwright-core";
import { findBrowser } from "../findBrowser.mjs";

/**
 * Renders a drawing to WebP. SVG filters need a browser.
 *
 * @param {URL} file
 */
export async function rasterizeSvg(file) {
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    const page = await browser.newPage();
    // This function runs in the page and can't see this module's variables, so the drawing goes in
    // as an argument.
    const dataUrl = await page.evaluate(
      async (src) => {
        const image = Object.assign(new Image(), { src });
        await image.decode();
        const { width, height } = image;
        const canvas = Object.assign(document.createElement("canvas"), { width, height });
        canvas.getContext("2d")?.drawImage(image, 0, 0);
        return canvas.toDataURL("image/webp", 0.98);
      },
      `data:image/svg+xml;base64,${readFileSync(file, "base64")}`,
    );
    return Buffer.from(dataUrl.slice(dataUrl.indexOf(",") + 1), "base64");
  } finally {
    await browser.close();
  }
}
