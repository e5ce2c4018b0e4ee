/*
 * Runs axe-core inside the app's pages, tabs, dialogs, tray and first start, and gathers the
 * findings as lines of text that name their place. The tests compare the whole list with an empty
 * one at the end, so a single run reports every place that it reached. A page has to go through
 * `addAxe` before `findViolations` can read axe from its window. One test works without axe and
 * compares computed colors under a contrast theme.
 */
import { createRequire } from "node:module";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { pageTable } from "#pages/pageTable";
import { acceptDisclaimer } from "./harness/passOnboarding";
import { probeStage } from "./harness/stageProbe";
import { test as base, TRAY_PATH } from "./harness/test";
import {
  openHeldMarket,
  openPage,
  prepareAccount,
  press,
  skipMotion,
  WALK_TIMEOUT_MS,
  waitForRest,
} from "./harness/walkPages";

/** What the checks use of axe-core, which runs in the page. */
interface Axe {
  run(
    root: Element,
    options: object,
  ): Promise<{ violations: { id: string; impact: string; nodes: { html: string }[] }[] }>;
}

const test = base.extend<{ shell: Page }>({
  shell: async ({ app, open, tray }, use) => {
    await prepareAccount(tray);
    // Set from the tray page before the app's page opens, so that page starts with both settings
    // on.
    await tray.evaluate(() => window.tavrek.config.update({ mcpEnabled: true, remoteEnabled: true }));
    await use(await addAxe(await open(app)));
  },
});

/** A page, and the button that opens a dialog there. */
const dialogs: [page: string, button: string | RegExp][] = [
  ["AI Agents", "Go live"],
  ["AI Agents", "New agent"],
  ["AI Agents", "Edit"],
  ["AI Agents", "Connect"],
  ["AI Agents", "Import"],
  ["AI Agents", "Export (no token, no id)"],
  ["AI Agents", "Quick setup"],
  ["Main Engine", "Start this engine"],
  ["Main Engine", "Save as Profile"],
  ["Strategies", "Start engine…"],
  ["Scripts", "AI Context Pack"],
  ["Accounts", "New account"],
  ["Settings", "Go live…"],
  ["Settings", "Full reset"],
  ["Guide", "Setup video"],
  ["Accounts", "Tavrek Stats"],
  ["Accounts", /^Boss fight/],
  ["Accounts", "Take the app tour"],
  ["Agent Hub", "Trailer"],
];

test("axe finds nothing serious on any page or tab", { timeout: WALK_TIMEOUT_MS }, async ({
  shell: page,
}) => {
  await openHeldMarket(page);
  // More lists scroll in a small window.
  await page.setViewportSize({ width: 1100, height: 720 });
  await page.getByLabel("Size (contracts)").fill("10");
  await press(page, /^Review paper buy 10/);
  // Scanned as a whole document while the order still waits for its confirmation, a state that the
  // walk through the pages below does not produce.
  const found = await findViolations(page, "Window with an order to confirm", "html");
  for (const { title } of Object.values(pageTable)) {
    await openPage(page, title);
    // Its view may take longer than the wait for rest, and until then nothing in the page can be focused.
    if (title === "Agent Hub") await page.getByRole("main").getByRole("button", { name: "Walk" }).waitFor();
    found.push(...(await findViolations(page, title, "main")));
    // The hub's tabs only change the picture.
    if (title === "Agent Hub") continue;
    const tabs = page.getByRole("main").getByRole("tab");
    // The count is read again in each round, so tabs that appear after a click are visited too.
    for (let index = 0; index < (await tabs.count()); index++) {
      const tab = tabs.nth(index);
      // The tab that is open at first was covered by the scan of the page itself. With three tabs
      // and the first one selected, the loop clicks and scans only the second and third.
      if ((await tab.getAttribute("aria-selected")) === "true") continue;
      await tab.click();
      found.push(...(await findViolations(page, `${title}, ${await tab.innerText()}`, "main")));
    }
  }
  expect(found).toEqual([]);
});

test("a contrast theme shows which side is bought and which switch is on", async ({ shell: page }) => {
  await page.emulateMedia({ forcedColors: "active" });
  const colorOf = (role: "button" | "switch", name: string) =>
    page
      .getByRole(role, { name, exact: true })
      .evaluate((control) => getComputedStyle(control).backgroundColor);

  await openHeldMarket(page);
  // Forced colors replace the page's own palette, so a difference made only by the usual
  // background colors could vanish here.
  expect(await colorOf("button", "Buy YES")).not.toBe(await colorOf("button", "Sell YES"));
  await openPage(page, "Main Engine");
  // The comparison needs these two switches to be in opposite states on a prepared account.
  expect(await colorOf("switch", "Trade whale signals")).not.toBe(
    await colorOf("switch", "Auto-trading enabled"),
  );
});

test("axe finds nothing serious in the dialogs", { timeout: WALK_TIMEOUT_MS }, async ({ shell: page }) => {
  const found: string[] = [];
  const checkAndClose = async (place: string) => {
    const dialog = page.getByRole("dialog");
    await dialog.waitFor();
    found.push(...(await findViolations(page, place, "[role=dialog]")));
    const cancel = dialog.getByRole("button", { name: "Cancel", exact: true });
    // A dialog without a Cancel button is closed with Escape.
    await ((await cancel.count()) > 0 ? cancel.click() : page.keyboard.press("Escape"));
    // The old dialog must be gone before the next one opens, or the locator for the role could
    // match two elements or scan the wrong one.
    await dialog.waitFor({ state: "detached" });
  };

  await page.getByRole("main").waitFor();
  await page.keyboard.press("Control+k");
  await checkAndClose("Command palette");
  for (const [title, button] of dialogs) {
    await openPage(page, title);
    await press(page, button);
    await checkAndClose(`${title}, ${button}`);
  }
  expect(found).toEqual([]);
});

test("axe finds nothing serious in the tray and the first start", async ({ start, open }) => {
  const app = await start();
  // The app is started without `prepareAccount`, so its main page still shows the first steps that
  // are checked below.
  const found = await findViolations(await addAxe(await open(app, TRAY_PATH)), "Tray", "html");
  const page = await addAxe(await open(app));
  const check = async (step: string) => found.push(...(await findViolations(page, step, "[role=dialog]")));

  await page.getByRole("dialog").waitFor();
  await check("Welcome");
  await press(page, "Continue");
  await check("Disclaimer");
  // Goes back to the first step, because `acceptDisclaimer` starts from there, as it does on a
  // freshly opened app.
  await press(page, "Back");
  await acceptDisclaimer(page);
  await check("Agent");
  await press(page, "Skip");
  await check("Start");
  expect(found).toEqual([]);
});

async function addAxe(page: Page): Promise<Page> {
  // An ES module has no `require` of its own; this one serves only to find the path of the axe
  // script on disk.
  const require = createRequire(import.meta.url);
  // An init script runs when a document loads, not in the one already open, so the reload below is
  // what puts axe into the page.
  await page.addInitScript({ path: require.resolve("axe-core/axe.min.js") });
  await probeStage(page);
  // Text that is still fading in has too little contrast.
  await skipMotion(page);
  await page.reload();
  return page;
}

async function findViolations(page: Page, place: string, root: string): Promise<string[]> {
  await waitForRest(page);
  const violations = await page.locator(root).evaluate(async (element) => {
    const axe: Axe = Reflect.get(window, "axe");
    return (await axe.run(element, { resultTypes: ["violations"] })).violations;
  });
  // Lesser impacts are dropped, and each remaining element gets its own line: one rule broken by
  // two elements gives two entries. The markup is cut to 160 characters to keep a failure
  // readable.
  return violations
    .filter(({ impact }) => impact === "serious" || impact === "critical")
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${place}: ${id}: ${html.slice(0, 160)}`));
}
