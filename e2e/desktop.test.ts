/*
 * Tests what the application does around its pages: the tray menu, saving files, links,
 * notifications, the window's visibility and the life of its processes. Effects are looked for
 * outside the page that caused them, for example in the tray, on disk or in the terminal's output.
 * Tests that end the application or need another environment start one of their own.
 */
import { chmodSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join, resolve } from "node:path";
import { expect } from "vitest";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import { isRunning } from "./harness/isRunning";
import { TRAY_PATH, test } from "./harness/test";

const isWindows = process.platform === "win32";

test("the tray menu tells what its next press does, and does it", async ({ tray }) => {
  // Puts the engine into the paused state first, since the entry's label names what a press would
  // do and not what is the case.
  await tray.evaluate(() => window.tavrek.config.update({ enableTrading: false }));
  await tray.getByRole("button", { name: "Resume main engine" }).click();
  await tray.getByRole("button", { name: "Pause main engine" }).waitFor();
  expect(await tray.evaluate(async () => (await window.tavrek.config.get()).enableTrading)).toBe(true);
});

test("a recording is saved where the user says", async ({ app, page }) => {
  const path = join(app.home, "trailer.mp4");
  // The older file is there to bring up the question about replacing it.
  writeFileSync(path, "an older file");
  // Not awaited here: the promise settles only after both dialogs below are answered, so waiting
  // at this point would never end.
  const saved = page.evaluate(() =>
    window.tavrek.app.saveVideo(Uint8Array.of(0, 127, 255), "mp4", "My trailer"),
  );
  const dialog = page.getByRole("dialog", { name: "Save the trailer" });
  await dialog.getByLabel("File").fill(path);
  await dialog.getByRole("button", { name: "OK" }).click();
  await page
    .getByRole("dialog", { name: "Replace trailer.mp4?" })
    .getByRole("button", { name: "OK" })
    .click();
  expect(await saved).toMatchObject({ ok: true, data: path });
  // The bytes must arrive unchanged. 255 is not valid in UTF-8, so a detour through text would
  // show.
  expect([...readFileSync(path)]).toEqual([0, 127, 255]);
});

test("a press in the tray menu never meets an entry that has just come there", async ({ page, tray }) => {
  await tray.evaluate(() => window.tavrek.config.update({ enableTrading: true }));
  await tray.getByRole("button", { name: "Pause main engine" }).waitFor();
  // Measured before the notification and the change of the entry. Neither may shift the buttons
  // below, or a press could hit the wrong one.
  const placeOfStop = () => tray.getByRole("button", { name: "Stop AI agents" }).boundingBox();
  const before = await placeOfStop();
  await page.evaluate(() => void new Notification("Filled"));
  await tray.getByText("Filled").waitFor();

  const pressed = await tray.evaluate(async () => {
    const menu = document.getElementById("system-ui")?.shadowRoot as ShadowRoot;
    // Watches before the setting changes and clicks a new button as soon as it is reported, sooner
    // than a person could. Only direct children of the menu's root are observed, and added nodes
    // that aren't buttons are skipped.
    const pressOfNewEntry = new Promise<string | null>((resolve) => {
      new MutationObserver((changes) => {
        for (const entry of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
          if (!(entry instanceof HTMLButtonElement)) continue;
          entry.click();
          resolve(entry.textContent);
        }
      }).observe(menu, { childList: true });
    });
    await window.tavrek.config.update({ enableTrading: false });
    return pressOfNewEntry;
  });
  // The new entry was indeed the one pressed. That trading is still off afterwards shows that the
  // press had no effect.
  expect(pressed).toBe("Resume main engine");
  expect(await placeOfStop()).toEqual(before);
  expect(await tray.evaluate(async () => (await window.tavrek.config.get()).enableTrading)).toBe(false);
});

test("links lead out of the pages into the user's browser", async ({ page, tray }) => {
  const address = page.url();
  // Two ways out of a page: a window opened by script and a click on an ordinary link. Both
  // addresses have to turn up in the tray, and the page must stay where it is.
  await page.evaluate(() => {
    window.open("https://polymarket.com/one");
    const link = Object.assign(document.createElement("a"), { href: "https://polymarket.com/two" });
    document.body.append(link);
    link.click();
  });
  await tray.getByText("https://polymarket.com/one").waitFor();
  await tray.getByText("https://polymarket.com/two").waitFor();
  expect(page.url()).toBe(address);
});

test("a page's notification shows, though its browser was never asked", async ({ page, tray }) => {
  await page.evaluate(() => void new Notification("Filled: Rain", { body: "5 @ 41¢" }));
  // The title and the body are joined by a colon into one text.
  await tray.getByText("Filled: Rain: 5 @ 41¢").waitFor();
});

test("the terminal is told that the practice engine runs", async ({ app }) => {
  // The function itself is handed over, so the output is read anew at each try.
  await expect.poll(app.output).toContain(PRACTICE_TEXT);
});

test("Ctrl+C ends host and engine", async ({ start, open, skip }) => {
  skip(isWindows, "no program can press Ctrl+C in another one's terminal there");
  const app = await start();
  const page = await open(app, TRAY_PATH);
  const engine = () => page.evaluate(() => window.tavrek.backend.info());
  await expect.poll(engine).toMatchObject({ status: "running" });
  // Asked for while the engine still answers. The negative number in the signal below addresses
  // the whole process group, as a terminal does, and not the host alone.
  const { pid } = await engine();
  // A terminal tells every process that it started.
  process.kill(-(app.process.pid ?? 0), "SIGINT");
  // The exit code stays null for a process that a signal has killed, so 0 means that the host
  // ended in good order.
  await expect.poll(() => app.process.exitCode).toBe(0);
  await expect.poll(() => isRunning(pid ?? 0)).toBe(false);
});

test("a window that outlives its application says so", async ({ start, open }) => {
  const app = await start();
  const page = await open(app);
  // Gets the first-run steps out of the way. The reload makes the page start with them done.
  await page.evaluate(async () => {
    await window.tavrek.state.acceptDisclaimer();
    await window.tavrek.app.markOnboardingSeen();
  });
  await page.reload();
  await page.getByText("Backend online").waitFor();
  // This signal can't be caught, so the application has no chance to say goodbye and the page must
  // notice the loss by itself.
  app.process.kill("SIGKILL");
  await page.getByText("Backend stopped").waitFor();
  await page.getByText("Last error: Tavrek Wendrel has ended.").waitFor();
  await page.getByRole("alert").getByText("Start it again and open its new address.").waitFor();
  await page.getByText("practice", { exact: true }).waitFor();
  await page.getByRole("button", { name: "Restart engine" }).click();
  await page.getByText("Restart failed: Tavrek Wendrel has ended.").waitFor();
});

test("a closed page doesn't hide the window while another one shows it", async ({ app, page, open }) => {
  const other = await open(app);
  // A handle keeps the list alive in the page, so each later reading shows what has been reported
  // up to that moment.
  const reports = await page.evaluateHandle(() => {
    const reports: boolean[] = [];
    window.tavrek.window.onVisibility((isVisible) => reports.push(isVisible));
    return reports;
  });
  await other.close();
  // By then the host has heard of the one that was closed.
  await open(app);
  expect(await reports.jsonValue()).toEqual([]);
  // Minimizing does bring a report, which proves that the listener works and that the empty list
  // above was no accident.
  await page.evaluate(() => window.tavrek.window.minimize());
  await expect.poll(() => reports.jsonValue()).toEqual([false]);
});

test("a page that the browser brings back is connected again", async ({ page }) => {
  // The wait is set up before the event is sent, since the reload it causes could otherwise be
  // over too soon. The event claims that the page comes from the browser's back and forward cache.
  const reloaded = page.waitForEvent("load");
  await page.evaluate(() => dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true })));
  await reloaded;
  expect(await page.evaluate(() => window.tavrek.accounts.current())).toBe("Default");
});

test("a packaged build starts its own engine and keeps its pages to themselves", async ({
  start,
  open,
  skip,
}) => {
  skip(isWindows, "its engine is a program there, and not a script");
  const resources = mkdtempSync(join(tmpdir(), "tavrek-resources-"));
  const engine = join(resources, "python", "tavrek-wendrel-backend");
  mkdirSync(dirname(engine));
  // With exec, the shell is replaced by the engine and doesn't stay as a process in between, so
  // signals and the process id belong to the engine itself.
  writeFileSync(engine, `#!/bin/sh\nexec "${process.execPath}" "${resolve("build/engine/main.mjs")}"\n`);
  chmodSync(engine, 0o755);

  const app = await start({ env: { TAVREK_RESOURCES: resources, NODE_ENV: "development" } });
  const page = await open(app);
  await expect
    .poll(() => page.evaluate(() => window.tavrek.backend.info()))
    .toMatchObject({ status: "running" });
  // The page is reloaded because the headers can be read only from a response.
  expect((await page.reload())?.headers()["content-security-policy"]).toContain("default-src 'self'");
  expect(await page.evaluate(() => fetch("http://127.0.0.1:9/").catch(String))).toContain("TypeError");
  // The absent practice text shows that the engine from the resources folder was used.
  expect(app.output()).not.toContain(PRACTICE_TEXT);
  rmSync(resources, { recursive: true });
});

test("without a place for its data the application says so and ends", async ({ start }) => {
  // An ordinary file stands where a home folder is expected, so no folder can be made below it.
  // The three variables cover the places that different systems use.
  const file = join(mkdtempSync(join(tmpdir(), "tavrek-full-")), "file");
  writeFileSync(file, "");
  await expect(start({ env: { HOME: file, XDG_CONFIG_HOME: file, APPDATA: file } })).rejects.toThrow(
    /Tavrek Wendrel could not start\n.*Tavrek Wendrel\n/,
  );
});
