import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Browser, Page } from "playwright-core";
import { build } from "vite";

/** A page with nothing but a chart, for which it has the function `drawChart`. */
export async function openChart(browser: Browser): Promise<Page> {
  const outDir = mkdtempSync(join(tmpdir(), "tavrek-chart-"));
  try {
    await build({
      configFile: false,
      logLevel: "error",
      build: {
        outDir,
        copyPublicDir: false,
        rolldownOptions: {
          input: join(import.meta.dirname, "page.tsx"),
          output: { format: "iife", entryFileNames: "page.js", codeSplitting: false },
        },
      },
    });
    const page = await browser.newPage({ viewport: { width: 800, height: 600 } });
    await page.addScriptTag({ path: join(outDir, "page.js") });
    await page.evaluate(() => window.drawChart([50]));
    await page.waitForSelector("canvas");
    return page;
  } finally {
    rmSync(outDir, { recursive: true });
  }
}
