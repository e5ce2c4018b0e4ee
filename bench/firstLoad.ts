import { gzipSync } from "node:zlib";
import type { Response } from "playwright-core";
import type { BenchResult } from "./benchResult";
import { openWindow } from "./openWindow";

/** Strings that identify each large library in a bundle. */
export const libraryMarks = { charts: /\bu-over\b/, "3D": /isBufferGeometry/, editor: /TupleExpression/ };

/** The code loaded for the first page, which needs neither charts nor 3D. */
export async function benchFirstLoad(): Promise<BenchResult[]> {
  const { page, close } = await openWindow("agents");
  try {
    const responses: Response[] = [];
    page.on("response", (response) => responses.push(response));
    await page.reload();
    await page.waitForLoadState("networkidle");
    const code = responses.filter((response) => /\.(js|css)$/.test(response.url()));
    const texts = await Promise.all(code.map((response) => response.text()));
    const libraries = Object.values(libraryMarks).filter((mark) => texts.some((text) => mark.test(text)));
    return [
      {
        name: "Code of the first page, compressed",
        value: texts.reduce((sum, text) => sum + gzipSync(text).length, 0) / 1024,
        limit: 250,
        mustBe: "below",
        unit: "KB",
      },
      { name: "Large libraries loaded with it", value: libraries.length, limit: 0, mustBe: "below" },
    ];
  } finally {
    await close();
  }
}
