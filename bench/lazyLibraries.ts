import type { Page, Response } from "playwright-core";
import { probeStage } from "#e2e/harness/stageProbe";
import { showPage } from "#e2e/harness/walkPages";
import { pageTable } from "#pages/pageTable";
import type { PageId } from "#ui/shell/pages/pageIds";
import type { BenchResult } from "./benchResult";
import { libraryMarks } from "./firstLoad";
import { openWindow } from "./openWindow";

const SETTLE_MS = 400;

interface LazyLibrary {
  name: keyof typeof libraryMarks;
  /** The only page that may load it. */
  home: PageId;
  /** Does there what needs it. */
  putToUse(page: Page): Promise<void>;
}

const libraries: LazyLibrary[] = [
  {
    name: "editor",
    home: "scripts",
    async putToUse(page) {
      await page.getByRole("button", { name: "New script" }).click();
      await page.getByRole("textbox", { name: "Script code" }).waitFor();
    },
  },
  { name: "3D", home: "visualizer", putToUse: (page) => page.getByText(/\d+ fps/).waitFor() },
];

export async function benchLazyLibraries(): Promise<BenchResult[]> {
  const results: BenchResult[] = [];
  for (const library of libraries) results.push(...(await countChunks(library)));
  return results;
}

/** Visits every other page first, then the library's own, and counts the chunks that hold it. */
async function countChunks({ name, home, putToUse }: LazyLibrary): Promise<BenchResult[]> {
  const { page, close } = await openWindow("agents");
  try {
    const responses: Response[] = [];
    page.on("response", (response) => response.url().endsWith(".js") && responses.push(response));
    const takeCount = async () => {
      const texts = await Promise.all(responses.splice(0).map((response) => response.text()));
      return texts.filter((text) => libraryMarks[name].test(text)).length;
    };
    await page.evaluate(() => window.tavrek.state.setUiMode("advanced"));
    await probeStage(page);
    await page.reload();
    for (const { title } of Object.values(pageTable).filter((entry) => entry !== pageTable[home])) {
      await showPage(page, title);
      await page.waitForTimeout(SETTLE_MS);
    }
    const elsewhere = await takeCount();

    const { title } = pageTable[home];
    await showPage(page, title);
    await putToUse(page);
    return [
      { name: `Chunks with the ${name} library on other pages`, value: elsewhere, limit: 0, mustBe: "below" },
      {
        name: `Chunks with the ${name} library on ${title}`,
        value: await takeCount(),
        limit: 1,
        mustBe: "above",
      },
    ];
  } finally {
    await close();
  }
}
