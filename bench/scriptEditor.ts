/*
 * Collects the page's script responses while it walks through the app, and searches their text for
 * the mark of the editor library. The first count must be zero and the second at least one, which
 * also shows that the mark can be found at all.
 */
import type { Response } from "playwright-core";
import { showPage } from "#e2e/harness/walkPages";
import { pageTable } from "#pages/pageTable";
import type { BenchResult } from "./benchResult";
import { libraryMarks } from "./firstLoad";
import { openWindow } from "./openWindow";

const SETTLE_MS = 400;

/** Visits every other page first, then Scripts, and counts the chunks that hold the editor. */
export async function benchScriptEditor(): Promise<BenchResult[]> {
  const { page, close } = await openWindow("agents");
  try {
    const responses: Response[] = [];
    page.on("response", (response) => response.url().endsWith(".js") && responses.push(response));
    const countEditorChunks = async () => {
      // Emptying the list here starts the next count from nothing, so the second covers just what
      // came after the walk through the other pages.
      const texts = await Promise.all(responses.splice(0).map((response) => response.text()));
      return texts.filter((text) => libraryMarks.editor.test(text)).length;
    };
    // The listener is already attached, so scripts fetched by the reload count towards the other
    // pages.
    await page.evaluate(() => window.tavrek.state.setUiMode("advanced"));
    await page.reload();
    for (const { title } of Object.values(pageTable).filter((entry) => entry !== pageTable.scripts)) {
      await showPage(page, title);
      // Gives chunks that a page requests late some time to arrive before the next page is shown.
      await page.waitForTimeout(SETTLE_MS);
    }
    const elsewhere = await countEditorChunks();

    await showPage(page, pageTable.scripts.title);
    await page.getByRole("button", { name: "New script" }).click();
    // The text box shows that the editor has loaded, so its chunk is in the list when the second
    // count is made.
    await page.getByRole("textbox", { name: "Script code" }).waitFor();
    return [
      { name: "Editor chunks loaded by other pages", value: elsewhere, limit: 0, mustBe: "below" },
      {
        name: "Editor chunks loaded by Scripts",
        value: await countEditorChunks(),
        limit: 1,
        mustBe: "above",
      },
    ];
  } finally {
    await close();
  }
}
