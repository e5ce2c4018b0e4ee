/*
 * Walks through every page and tab while the engine is stopped or gives odd replies, and gathers
 * the faults found on the way. The engine answers soundly until a held market is open; only then
 * are its replies changed and the engine stopped, and started again if it has replies to give.
 */
import { expect } from "vitest";
import type { MethodOverride } from "#engine/protocol/scenario";
import { pageTable } from "#pages/pageTable";
import { probeStage } from "./harness/stageProbe";
import { TRAY_PATH, test } from "./harness/test";
import {
  findFaults,
  openHeldMarket,
  openPage,
  prepareAccount,
  startEngine,
  stopEngine,
  WALK_TIMEOUT_MS,
} from "./harness/walkPages";

const engines: { name: string; replies?: MethodOverride }[] = [
  { name: "is stopped" },
  { name: "answers errors", replies: { error: "The exchange is closed." } },
  { name: "answers null", replies: { reply: null } },
  { name: "answers {}", replies: { reply: {} } },
  { name: "refuses with a record", replies: { reply: { ok: false, message: { code: 7 } } } },
  { name: "sends null for every figure", replies: { figures: "null" } },
  { name: "leaves out every figure", replies: { figures: "absent" } },
];

test.for(engines)(
  "every page stands when the engine $name",
  { timeout: WALK_TIMEOUT_MS },
  async ({ replies }, { start, open }) => {
    const app = await start({ scenario: { pastDays: 5, rhythm: false } });
    await prepareAccount(await open(app, TRAY_PATH));
    const page = await open(app);
    await probeStage(page);
    await page.reload();
    await openHeldMarket(page);

    app.setScenario({ rhythm: false, otherMethods: replies });
    await stopEngine(page);
    if (replies) await startEngine(page);

    const faults: string[] = [];
    for (const { title } of Object.values(pageTable)) {
      await openPage(page, title);
      faults.push(...(await findFaults(page, title)));
      // The names are read once, before any click. A tab called Open (12) is looked for as Open (
      // and so is still found when it says 13.
      for (const tab of await page.getByRole("main").getByRole("tab").allInnerTexts()) {
        // A count at the end of a name may change meanwhile.
        const name = tab.replace(/(?<=[(\n])\d+\)?$/, "");
        await page.getByRole("main").getByRole("tab", { name }).first().click();
        faults.push(...(await findFaults(page, `${title}, ${tab}`)));
      }
    }
    // Compared at the end, so one run reports the faults of all pages.
    expect(faults).toEqual([]);
  },
);
