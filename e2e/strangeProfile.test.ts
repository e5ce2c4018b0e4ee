/*
 * Loads profiles full of values that the application doesn't know and then visits the pages to see
 * whether they still stand. The strange settings are derived from defaultConfig, so a new setting
 * is covered without a change here. They are imported and applied through the tray page before the
 * main page is opened.
 */
import { expect } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import { pageTable } from "#pages/pageTable";
import { configure } from "./harness/controls";
import { TRAY_PATH, test } from "./harness/test";
import { findFaults, openPage, prepareAccount, skipMotion, WALK_TIMEOUT_MS } from "./harness/walkPages";

const STRANGE_WORD = "trend";
const strangeRules = [{ field: STRANGE_WORD, op: "=", value: STRANGE_WORD }];

/**
 * Texts become "trend", and lists and nulls become ["trend"], while numbers, switches and nested
 * objects keep their defaults. The keys after the spread replace what it produced, so the strange
 * rules are in force.
 */
const strangeConfig = {
  ...Object.fromEntries(
    Object.entries(defaultConfig).map(([key, value]) => {
      if (typeof value === "string") return [key, STRANGE_WORD];
      return [key, value === null || Array.isArray(value) ? [STRANGE_WORD] : value];
    }),
  ),
  useRules: true,
  rules: strangeRules,
  crypto15mUseRules: true,
  crypto15mRules: strangeRules,
};

test("a profile from a stranger or a newer version leaves every page standing", {
  timeout: WALK_TIMEOUT_MS,
}, async ({ start, open }) => {
  const app = await start({ scenario: { pastDays: 2 } });
  const tray = await open(app, TRAY_PATH);
  await prepareAccount(tray);
  const profiles = ["main", "crypto", "copy", "perps"].map((scope) =>
    JSON.stringify({ profile: { id: "p", name: scope, scope, config: strangeConfig } }),
  );
  await tray.evaluate(async (files) => {
    const { profiles } = window.tavrek;
    for (const file of files) await profiles.import(file);
    for (const { id } of await profiles.list()) await profiles.apply(id);
  }, profiles);
  // Comes after the profiles, so that applying them can't turn these switches back.
  await configure(tray, {
    enableTrading: true,
    crypto15mEnabled: true,
    copyEnabled: true,
    perpsEnabled: true,
  });

  const page = await open(app);
  await skipMotion(page);
  // Gathers the faults of all visited pages instead of stopping at the first, so that one run
  // names each of them.
  const faults: string[] = [];
  // The live views show no settings.
  for (const { title } of Object.values(pageTable).filter((row) => row !== pageTable.visualizer)) {
    await openPage(page, title);
    faults.push(...(await findFaults(page, title)));
    if (await page.getByText("Not up to date").count()) faults.push(`${title}: not up to date`);
  }
  expect(faults).toEqual([]);
});
