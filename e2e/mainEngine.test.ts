/*
 * Plays a user who runs the main engine, edits its settings and keeps them as profiles. One helper
 * gets past the onboarding to the Main Engine page and returns the short steps from which the
 * tests are built. The tests compare what the page shows with what the config holds, so that
 * neither can change without the other being noticed. They also stop the backend, block the
 * settings file and import broken JSON, to see what the page does when something fails.
 */
import { mkdirSync, readdirSync, rmdirSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

/** The steps of a user on the Main Engine page, where it starts, and on the Profiles page. */
async function openMainEngine(page: Page) {
  const goTo = (name: string) => page.getByRole("navigation").getByRole("button", { name }).click();
  const field = (name: string) => page.getByRole("spinbutton", { name });
  await passOnboarding(page);
  await page.getByRole("tab", { name: "Advanced" }).click();
  await goTo("Main Engine");
  return {
    goTo,
    field,
    // Takes the first of several buttons with the same name, which matters on Profiles, where
    // cards repeat them.
    press: (name: string) => page.getByRole("button", { name, exact: true }).first().click(),
    answer: (title: string, name: string) =>
      page.getByRole("dialog", { name: title }).getByRole("button", { name, exact: true }).click(),
    see: (text: string) => page.getByText(text).first().waitFor(),
    config: () => page.evaluate(() => window.tavrek.config.get()),
    async enter(name: string, text: string) {
      // Filling only types the text; Enter submits it.
      await field(name).fill(text);
      await field(name).press("Enter");
    },
  };
}

test("the main engine starts after either question, trades, and pauses without one", async ({
  start,
  open,
}) => {
  // In this stretch of the practice world the engine finds an entry every 20 s; elsewhere it can take minutes.
  const scenario = { seed: 22, startTime: "2026-01-05T10:00:00Z", pastDays: 0 };
  const page = await open(await start({ scenario }));
  const { press, answer, see, config } = await openMainEngine(page);
  const autoTrading = page.getByRole("switch", { name: "Auto-trading enabled" });

  await press("Start this engine");
  await answer("Start the MAIN engine?", "Cancel");
  await autoTrading.click();
  await answer("Start LIVE trading?", "Cancel");
  // Both ways of starting have been cancelled by now, so neither the stored flag nor the switch
  // may have moved.
  expect((await config()).enableTrading).toBe(false);
  expect(await autoTrading.isChecked()).toBe(false);

  await press("Start this engine");
  await answer("Start the MAIN engine?", "Start engine");
  await see("Switched on — the app is in Paper");
  // With an entry every 20 s, 40 s leaves room for two.
  await expect
    .poll(() => page.evaluate(() => window.tavrek.data.positions()), { timeout: 40_000 })
    .not.toEqual([]);
  // No answer follows, so a question at this point would keep the notice from appearing.
  await press("Pause this engine");
  await see("Main engine paused");

  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live" }));
  await autoTrading.click();
  await answer("Start LIVE trading?", "Start trading");
  await see("LIVE — placing real orders");
  // The switch stays on while the backend is gone, and pausing must work even then.
  await page.evaluate(() => window.tavrek.backend.stop());
  await see("Switched on — waiting for the backend");
  await press("Pause this engine");
  await expect.poll(() => autoTrading.isChecked()).toBe(false);
});

test("an example is loaded and reset; what can't be saved goes back", async ({ start, open }) => {
  const app = await start({ scenario: { rhythm: false } });
  const page = await open(app);
  const { press, answer, see, enter, field, config } = await openMainEngine(page);

  await page.getByRole("button", { name: "Example settings" }).click();
  await page.getByRole("article", { name: "Tavrek Aggressive" }).getByRole("button").click();
  await see("“Tavrek Aggressive” is loaded");
  expect(await field("Max daily loss").inputValue()).toBe("100");
  await enter("Max daily loss", "-80");
  await see("3 examples — every one measured negative");
  // The limit is stored as a negative number, but the field shows it without the sign: -80 here is
  // the 80 that it goes back to below.
  expect(await config()).toMatchObject({ stopLossOnDay: -80, enableTrading: false });

  // A folder in the place of the temporary file fails every write.
  const settingsFile = readdirSync(app.home, { recursive: true, encoding: "utf8" }).find((path) =>
    /Tavrek Wendrel.settings\.json$/.test(path),
  );
  // The path that was found is relative to the home folder. Writing to a folder ends in EISDIR,
  // which the page is expected to show.
  const obstacle = join(app.home, `${settingsFile}.tmp`);
  mkdirSync(obstacle);
  const whales = page.getByRole("switch", { name: "Trade whale signals" });
  // Neither this 5 nor the reset's 50 can be written, so the field must return to 80, the last
  // value saved, and the whale switch to on.
  await enter("Max daily loss", "5");
  await see("EISDIR");
  await whales.click();
  await press("Reset");
  await answer("Reset all trading settings to defaults?", "Reset");
  await expect.poll(() => field("Max daily loss").inputValue()).toBe("80");
  await expect.poll(() => whales.isChecked()).toBe(true);
  expect(await page.getByText("Reset to defaults").count()).toBe(0);

  // The same reset now gets through, and 50 instead of 80 tells it from the failed one.
  rmdirSync(obstacle);
  await press("Reset");
  await answer("Reset all trading settings to defaults?", "Reset");
  await see("Reset to defaults");
  expect(await field("Max daily loss").inputValue()).toBe("50");
});

test("a profile is saved, exported, imported, applied, renamed and deleted", async ({ start, open }) => {
  const page = await open(await start({ scenario: { rhythm: false } }));
  const { goTo, press, answer, see, enter, config } = await openMainEngine(page);
  const cards = page.getByRole("article");
  const submitName = async (name: string) => {
    await page.getByRole("dialog").getByRole("textbox").fill(name);
    await page.keyboard.press("Enter");
  };
  const importFile = async (buffer: Buffer) => {
    // The wait starts before the press, as the event could otherwise fire with nobody listening.
    // The download below is caught in the same way.
    const [picker] = await Promise.all([page.waitForEvent("filechooser"), press("Import")]);
    await picker.setFiles({ name: "profile.json", mimeType: "application/json", buffer });
  };

  await enter("Hard cap per trade", "35");
  await press("Save as Profile");
  await submitName("Fast 5m / BTC");
  await see('Saved main-engine profile "Fast 5m / BTC"');
  // The profile holds 35 and the config now 90, so only applying the profile can bring 35 back.
  await enter("Hard cap per trade", "90");

  await goTo("Profiles");
  const [download] = await Promise.all([page.waitForEvent("download"), press("Export")]);
  // The space, slash and space in the name shrink to a single underscore.
  expect(download.suggestedFilename()).toBe("Fast_5m_BTC.tavrekprofile.json");
  await importFile(Buffer.from("{"));
  await see("Invalid profile JSON");
  // Feeds the exported bytes back unchanged, so export and import are checked against each other.
  await importFile(Buffer.concat(await (await download.createReadStream()).toArray()));
  await see('Imported "Fast 5m / BTC"');

  await press("Apply");
  // Both cards bear the same name at this point, so the card is told by its position.
  await cards.last().getByText("Active").waitFor();
  expect((await config()).hardMaxPositionUsd).toBe(35);

  await press("Rename");
  await submitName("Old");
  await page.getByRole("article", { name: "Old" }).getByRole("button", { name: "Delete" }).click();
  await answer('Delete profile "Old"?', "Delete");
  // One card is left under the old name, which shows that renaming and deleting touched only the
  // other.
  await expect.poll(() => cards.getByRole("heading").allInnerTexts()).toEqual(["Fast 5m / BTC"]);
});
