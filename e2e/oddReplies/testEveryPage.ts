import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { MethodOverride } from "#engine/protocol/scenario";
import { pageTable } from "#pages/pageTable";
import { probeStage } from "../harness/stageProbe";
import { TRAY_PATH, test } from "../harness/test";
import {
  FAULTY_TEXT,
  findFaults,
  openHeldMarket,
  openPage,
  prepareAccount,
  skipMotion,
  startEngine,
  stopEngine,
  WALK_TIMEOUT_MS,
} from "../harness/walkPages";

/** What an engine does, and what it answers to nearly every request; nothing while it is stopped. */
type OddEngine = [name: string, replies?: MethodOverride];

function holdFrames(page: Page, isHeld: boolean): Promise<void> {
  return page.evaluate((isHeld) => {
    window.stageProbe.isHeld = isHeld;
  }, isHeld);
}

/** Steps the live view once it runs, and lists what no user may see in its picture. */
async function findPaintedFaults(page: Page, place: string): Promise<string[]> {
  await page.getByText(/\d+ fps/).waitFor({ timeout: 60_000 });
  const texts = await page.evaluate(() => {
    const { stageProbe } = window;
    return Array.from({ length: 5 }).flatMap(() => {
      stageProbe.advance(0.05);
      return stageProbe.texts.map(({ text }) => text);
    });
  });
  expect(texts, place).not.toEqual([]);
  return [...new Set(texts)].filter((text) => FAULTY_TEXT.test(text)).map((text) => `${place}: ${text}`);
}

/** Walks through all pages and tabs once for each engine. The files beside this one share the engines, and so the lanes. */
export function testEveryPage(...engines: OddEngine[]): void {
  test.for(engines)(
    "every page stands when the engine %s",
    { timeout: WALK_TIMEOUT_MS },
    async ([_name, replies], { start, open }) => {
      const app = await start({ scenario: { pastDays: 5, rhythm: false } });
      const tray = await open(app, TRAY_PATH);
      await prepareAccount(tray);
      await probeStage(tray.context());
      const page = await open(app);
      await skipMotion(page);
      await openHeldMarket(page);

      app.setScenario({ rhythm: false, otherMethods: replies });
      await stopEngine(page);
      if (replies) await startEngine(page);

      const faults: string[] = [];
      // A live view catches what its frames throw.
      page.on("console", (message) => message.text().includes("frame failed") && faults.push(message.text()));
      for (const { title } of Object.values(pageTable)) {
        const hasLiveViews = title === pageTable.visualizer.title;
        await holdFrames(page, hasLiveViews);
        await openPage(page, title);
        faults.push(...(await findFaults(page, title)));
        for (const tab of await page.getByRole("main").getByRole("tab").allInnerTexts()) {
          // A count at the end of a name may change meanwhile.
          const name = tab.replace(/(?<=[(\n])\d+\)?$/, "");
          await page.getByRole("main").getByRole("tab", { name }).first().click();
          if (hasLiveViews) faults.push(...(await findPaintedFaults(page, `${title}, ${tab}`)));
          faults.push(...(await findFaults(page, `${title}, ${tab}`)));
        }
      }
      expect(faults).toEqual([]);
    },
  );
}
