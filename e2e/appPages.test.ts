/*
 * Tests single pages of the app against an engine with three days of past results in most cases:
 * preferences, glass, onboarding, accounts, remote control and the full reset. Most tests enter
 * through `openAt`, which prepares the account from the tray page and then opens the wanted page
 * in a second one. What the pages show is checked against the stored config, the files of the app
 * and the messages that a page sends, and a restart or a reload separates what is stored from what
 * is only on screen.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { button, readConfig } from "./harness/controls";
import { findText, readFiles, readPage } from "./harness/findSecret";
import type { RunningApp } from "./harness/startApp";
import { TRAY_PATH, test } from "./harness/test";
import { headingOf, prepareAccount, showPage, startEngine, stopEngine } from "./harness/walkPages";

const scenario = { seed: 7, pastDays: 3, rhythm: false };

type Open = (app: RunningApp, path?: string) => Promise<Page>;

async function openAt(title: string, app: RunningApp, open: Open): Promise<Page> {
  // Done in the tray page first, so the main page opens on an account that is already prepared.
  // After a restart on the same home it runs again.
  await prepareAccount(await open(app, TRAY_PATH));
  const page = await open(app);
  await goTo(page, title);
  return page;
}

async function goTo(page: Page, title: string): Promise<void> {
  await showPage(page, title);
  // The heading may differ from the title in the navigation, so `headingOf` translates it. Waiting
  // for it keeps later steps from acting on the page before.
  await page.getByRole("heading", { level: 1, name: headingOf(title) }).waitFor();
}

test("each preference survives a restart", async ({ start, open }) => {
  // Each value is the state after one click, so the switch must start in the opposite one: the
  // Discord profile is on by default and ends as false.
  const flipped = {
    "Start with Windows": true,
    "Start minimized to tray": true,
    "Show Tavrek Wendrel on your Discord profile": false,
    "Desktop notification when a standing instruction fires": false,
    "Offline mode — contact no providers": true,
  };
  const first = await start({ scenario });
  const page = await openAt("Settings", first, open);
  for (const [name, checked] of Object.entries(flipped)) {
    await page.getByText(name, { exact: true }).click();
    await page.getByRole("switch", { name, checked }).waitFor({ state: "attached" });
  }
  await page.getByRole("tab", { name: "Frost" }).click();
  await page.close();
  first.process.kill();
  // The first process must have ended before another one starts on the same home.
  await expect.poll(() => first.process.exitCode).not.toBeNull();

  const restarted = await openAt("Settings", await start({ home: first.home }), open);
  for (const [name, checked] of Object.entries(flipped)) {
    await restarted.getByRole("switch", { name, checked }).waitFor();
  }
  await restarted.getByRole("tab", { name: "Frost", selected: true }).waitFor();
});

test("live glass bends the sample's lines, and frost blurs them", async ({ start, open }) => {
  const page = await openAt("Settings", await start({ scenario }), open);
  const sample = page.getByRole("img", { name: "A sample of the glass" });
  /** How much the brightness varies along a row of pixels through the middle of the pane. */
  const measureContrast = async () =>
    page.evaluate(
      async (png) => {
        // `evaluate` passes plain data, so the screenshot arrives as an array of numbers and is
        // made into a PNG again, which the browser decodes.
        const picture = await createImageBitmap(new Blob([new Uint8Array(png)]));
        const context = new OffscreenCanvas(picture.width, picture.height).getContext("2d");
        context?.drawImage(picture, 0, 0);
        // One row of 80 pixels around the middle: in a picture 300 pixels wide, those from x = 110
        // to x = 189.
        const row = context?.getImageData(picture.width / 2 - 40, picture.height / 2, 80, 1).data ?? [];
        // Each pixel has four bytes, red, green, blue and alpha, so the indexes 1, 5, 9 and so on
        // hold the greens, 80 in all.
        const greens = [...row].filter((_value, index) => index % 4 === 1);
        // The largest step between neighbors. `slice(1)` shifts the list, so `greens[index]` is
        // the pixel to the left: 20, 22, 60 gives the steps 2 and 38, and the result is 38.
        return Math.max(...greens.slice(1).map((green, index) => Math.abs(green - (greens[index] ?? 0))));
      },
      [...(await sample.screenshot())],
    );

  await page.getByRole("tab", { name: "Frost" }).click();
  // Blurred lines leave only small steps between neighbors, while bent ones keep sharp edges. The
  // gap between the limits 5 and 15 keeps the two modes clearly apart.
  await expect.poll(measureContrast).toBeLessThan(5);
  await page.getByRole("tab", { name: "Live" }).click();
  await expect.poll(measureContrast).toBeGreaterThan(15);
  const readFilter = () => sample.locator("> *").evaluate((pane) => getComputedStyle(pane).backdropFilter);
  // Sharp lines would also show through a pane with no filter at all, so the test makes sure that
  // the glass refers to one by `url(`.
  await expect.poll(readFilter).toContain("url(");
});

test("Settings replays the setup, and About starts it over", async ({ start, open }) => {
  const page = await openAt("Settings", await start({ scenario }), open);
  const isAccepted = () => page.evaluate(async () => (await window.tavrek.state.get()).acceptedDisclaimer);
  await button(page, "Replay onboarding").click();
  await page.getByRole("dialog").waitFor();
  // The replay from Settings only shows the steps again and leaves the acceptance stored; the one
  // from About takes it back.
  expect(await isAccepted()).toBe(true);

  // Leaves the open dialog without going through its steps.
  await page.reload();
  await goTo(page, "About");
  await button(page, "Replay onboarding").click();
  await page.getByRole("dialog").waitFor();
  expect(await isAccepted()).toBe(false);
});

test("a second account is made and opens", async ({ start, open }) => {
  const app = await start({ scenario });
  const page = await openAt("Accounts", app, open);
  const create = async (name: string) => {
    await button(page, "New account").click();
    await page.getByRole("textbox").fill(name);
    await button(page, "Create & open").click();
  };
  // The reserved name is refused in any case of letters.
  await create("DEFAULT");
  await page.getByText('"Default" is reserved.').waitFor();
  // Spaces at the ends, the doubled space and the exclamation marks are dropped, which gives the
  // folder and the account the name "My Sports".
  await create(" My  Sports!! ");

  const folder = await page.evaluate(() => window.tavrek.app.getUserDataPath());
  const readAddress = () => readFileSync(join(folder, "accounts/My Sports/page-address"), "utf8");
  // The second account writes its address once it is up. Until then the file may be missing, and
  // the poll tries again after a failed read.
  await expect.poll(readAddress, { timeout: 20_000 }).toContain("http");
  // The same app with another address, so `open` leads to the second account's pages.
  const second = { ...app, address: readAddress() };
  try {
    await button(page, "Open My Sports").waitFor();
    const window = await openAt("Accounts", second, open);
    await button(window, "Open Default").waitFor();
    // An account offers to open the others, not itself.
    expect(await button(window, "Open My Sports").count()).toBe(0);
  } finally {
    // The second account runs at its own address, so it is ended through its own tray, even when a
    // check above has failed.
    await button(await open(second, TRAY_PATH), "Quit").click();
  }
});

test("a switch takes the first press on its page, and Space after it", async ({ app, open }) => {
  const page = await openAt("Remote", app, open);
  const isOn = async () => (await readConfig(page)).remoteEnabled;
  // By force: a switch that was held back for a moment would be waited for.
  await page.getByRole("switch", { name: "Enable remote control" }).click({ force: true });
  await expect.poll(isOn).toBe(true);
  // Space goes to whatever has the focus, so the switch must have kept it after the click and the
  // change of state.
  await page.keyboard.press("Space");
  await expect.poll(isOn).toBe(false);
});

test("a bot is set up and paired, and its token stays nowhere", async ({ start, open }) => {
  // A string of 36 characters that is easy to search for and would not turn up by chance.
  const secret = "s3cr3t".repeat(6);
  const app = await start({ scenario });
  const page = await openAt("Remote", app, open);
  const sent: string[] = [];
  page.on("request", (request) => sent.push(request.url() + request.postData()));
  // A page reports only sockets opened after the listener is attached, so the reload below makes
  // it connect again under observation.
  page.on("websocket", (socket) => socket.on("framesent", ({ payload }) => sent.push(String(payload))));
  await page.reload();

  await page.getByText("Enable remote control").click();
  await page.getByText("Don't paste a real token.").first().waitFor();
  await page.getByLabel("Telegram bot token").fill(`123456789:${secret}`);
  // While it is being typed, the token may be in the input field and nowhere else in the page.
  expect(findText(await readPage(page), secret)).toEqual(["fields"]);
  await page.keyboard.press("Enter");
  await button(page, "Remove the stored token").waitFor();
  await page.getByText("Connect the Telegram bot").click();
  await page.getByText("connected", { exact: true }).waitFor();

  await button(page, "Generate pairing code").first().click();
  const code = await page.locator("output").textContent();
  // The code shown by the page has to come back in a `/pair` message before the phone counts as
  // paired.
  await page.getByRole("row").getByText(`/pair ${code}`).waitFor({ timeout: 30_000 });
  await page.getByText("Practice phone").waitFor();

  await page.getByLabel("Discord user id").fill("me");
  await button(page, "Add").click();
  await page.getByText("That is not a Discord user id").waitFor();
  // Eighteen digits pass as a user id, where "me" was refused.
  await page.getByLabel("Discord user id").fill("123456789012345678");
  await page.keyboard.press("Enter");
  await button(page, "Remove 123456789012345678").click();
  await page.getByText("Nobody paired.").waitFor();

  await stopEngine(page);
  await page.getByText("so no bot answers").waitFor();
  expect(await page.getByText("connected", { exact: true }).count()).toBe(0);
  await startEngine(page);
  // The pairing outlasts a stop and a start of the engine.
  await page.getByText("Practice phone").waitFor();

  // Saving the token takes one message, counted over requests and socket frames together. None
  // before or after it may carry the token again.
  expect(sent.filter((message) => message.includes(secret))).toHaveLength(1);
  // Searched while the token is still stored, so its stored form is covered too, along with the
  // page and the output of the process.
  expect(findText({ ...(await readPage(page)), ...readFiles(app), output: app.output() }, secret)).toEqual(
    [],
  );
  await button(page, "Remove the stored token").click();
  await page.getByText("Token cleared.").waitFor();
});

test("the full reset empties every page, and keeps the settings", async ({ start, open }) => {
  // What each page says when it has nothing left. History has no entry here because its two tabs
  // are checked one by one after the loop.
  const emptyTexts = {
    Dashboard: ["No signals yet", "No resolved trades yet", "Last 0h"],
    // After a few seconds the engine finds what the wallet still holds, so open positions may be back.
    "Bot positions": ["Won (0)", "Lost (0)"],
    Signals: ["No signals"],
    History: [],
  };
  const page = await openAt("Settings", await start({ scenario }), open);
  // A setting changed before the reset, so that the last line can tell a kept value from a
  // restored default.
  await page.evaluate(() => window.tavrek.config.update({ maxOpenPositions: 3 }));
  for (const title of Object.keys(emptyTexts)) {
    await goTo(page, title);
    // Each page must show rows first; otherwise its empty state after the reset would prove
    // nothing.
    await page.getByRole("main").locator("tbody tr, .tavrek-rows > li").first().waitFor();
  }

  await goTo(page, "Settings");
  await button(page, "Full reset").click();
  // Typed without looking for a field, so the dialog must have put the focus into it.
  await page.keyboard.type("RESET");
  await page.keyboard.press("Enter");
  await page.getByText(/^Wiped — .*positions: \d+/).waitFor();
  for (const [title, texts] of Object.entries(emptyTexts)) {
    await goTo(page, title);
    for (const text of texts) await page.getByText(text, { exact: true }).waitFor();
  }
  // The engine begins a new run at once.
  await page.getByRole("tab", { name: "Run history 1", exact: true }).waitFor();
  await page.getByRole("tab", { name: "Trade history" }).click();
  await page.getByText("No history yet").waitFor();
  expect(await page.evaluate(async () => (await window.tavrek.config.get()).maxOpenPositions)).toBe(3);
});

test("after a reset, no page starts with the results it remembers", async ({ start, open }) => {
  // Each pattern needs a digit after its label, so a label without a result doesn't match. The
  // last one ignores case because `innerText` follows the capitals that a style sheet sets.
  const results = {
    Crypto: /W \/ L\s*\d/,
    Perps: /Equity\s*\$\d/,
    "Copy Trading": /Today P&L\s*[+-]?\$\d/i,
  };
  const app = await start({ scenario: { ...scenario, pastDays: 5 } });
  const page = await openAt("Settings", app, open);
  const readText = () => page.getByRole("main").innerText();
  for (const [title, result] of Object.entries(results)) {
    await goTo(page, title);
    // Polled, since the results may arrive after the heading. Visiting the pages here also gives
    // them something to remember.
    await expect.poll(readText).toMatch(result);
  }

  await goTo(page, "Settings");
  await page.evaluate(() => window.tavrek.app.factoryReset());
  // With the other methods silent, fresh answers should not hide what a page brings along from
  // before the reset.
  app.setScenario({ ...scenario, otherMethods: { silent: true } });
  for (const [title, result] of Object.entries(results)) {
    await goTo(page, title);
    // Read once and not polled: a remembered result may show only for a moment, and a poll would
    // pass as soon as it had gone.
    expect(await readText(), title).not.toMatch(result);
  }
});
