import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Browser, Page } from "playwright-core";
import { build } from "vite";

/** An empty page that runs one script with all it imports, for a component that is tested by itself. */
export async function openBundle(browser: Browser, entry: string): Promise<Page> {
  const outDir = mkdtempSync(join(tmpdir(), "tavrek-bundle-"));
  try {
    await build({
      configFile: false,
      logLevel: "error",
      build: {
        outDir,
        copyPublicDir: false,
        rolldownOptions: {
          input: entry,
          output: { format: "iife", entryFileNames: "page.js", codeSplitting: false },
        },
      },
    });
    const page = await browser.newPage({ viewport: { width: 800, height: 600 } });
    await page.addScriptTag({ path: join(outDir, "page.js") });
    return page;
  } finally {
    rmSync(outDir, { recursive: true });
  }
}
