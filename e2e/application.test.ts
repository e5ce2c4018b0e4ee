/*
 * Runs whole application processes and checks how starts, accounts and the engine get along. A
 * test gets a process from start and a page from open, or takes the ready-made app and tray, and
 * then asks the application about itself through the bridge on window. Starting with a home that
 * is already in use is what makes two processes meet. Their state changes in the background, so
 * most checks poll.
 */
import { once } from "node:events";
import { readFileSync, renameSync, symlinkSync, utimesSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, inject } from "vitest";
import { TRAY_PATH, test } from "./harness/test";
import { UNSEEN } from "./harness/unseenBrowser";

const engineOf = (page: Page) => page.evaluate(() => window.tavrek.backend.info());

test("an engine that is killed comes back", async ({ tray }) => {
  await expect.poll(() => engineOf(tray)).toMatchObject({ status: "running" });
  const { pid } = await engineOf(tray);
  process.kill(pid ?? 0, "SIGKILL");
  // An answer without a pid passes here too, so the next check has to wait until an engine is
  // running again.
  await expect.poll(async () => (await engineOf(tray)).pid).not.toBe(pid);
  await expect.poll(() => engineOf(tray)).toMatchObject({ status: "running" });
});

test("two accounts run side by side", async ({ app, tray, start, open }) => {
  const second = await open(await start({ home: app.home, args: ["--account", "Second"] }), TRAY_PATH);
  await second.evaluate(() => window.tavrek.config.update({ maxOpenPositions: 3 }));
  const read = async (page: Page) =>
    page.evaluate(async () => [
      await window.tavrek.accounts.current(),
      (await window.tavrek.config.get()).maxOpenPositions === 3,
    ]);
  // The limit of 3 was written through the second page, so false for Default shows that the
  // accounts don't share their settings.
  expect([await read(tray), await read(second)]).toEqual([
    ["Default", false],
    ["Second", true],
  ]);
});

test("a second start brings the window of the first one back", async ({ app, tray, start }) => {
  const isVisible = () => tray.evaluate(() => window.tavrek.window.isVisible());
  await tray.evaluate(() => window.tavrek.window.close());
  // Without this wait a window that is still open would satisfy the later check for true.
  await expect.poll(isVisible).toBe(false);
  const second = await start({ home: app.home });
  expect(second.address).toBe(app.address);
  await expect.poll(isVisible).toBe(true);
  await expect.poll(() => second.process.exitCode).toBe(0);
});

test("a start after the data folder was deleted or replaced finds the application that still runs", async ({
  app,
  tray,
  start,
  skip,
}) => {
  skip(process.platform === "win32", "it replaces no folder that is in use");
  const isVisible = () => tray.evaluate(() => window.tavrek.window.isVisible());
  await tray.evaluate(() => window.tavrek.window.close());
  await expect.poll(isVisible).toBe(false);
  renameSync(app.dataFolder, `${app.dataFolder} of yesterday`);
  // Both processes were given the same home, but its data folder is gone from the old path. The
  // start fails, yet the window must reappear, so the running application was reached.
  await expect(start({ home: app.home })).rejects.toThrow("Tavrek Wendrel is running already.");
  await expect.poll(isVisible).toBe(true);
});

test("a start after an update says that the older application still runs", async ({ start }) => {
  const { home, dataFolder } = await start();
  utimesSync(join(dataFolder, "instance.lock"), 0, 0);
  // The start is awaited once, before polling begins; what is polled is its output.
  await expect.poll((await start({ home })).output).toContain("An older Tavrek Wendrel still runs.");
});

test.skipIf(process.platform !== "linux")("a full disk keeps nobody from starting", async ({ start }) => {
  const first = await start();
  first.process.kill();
  // Symlinks can't be made over existing names, and a first process still alive would change what
  // the second start meets.
  await once(first.process, "exit");
  for (const note of ["page-address", "window-browser"])
    symlinkSync("/dev/full", join(first.dataFolder, note));
  const env = { TAVREK_WINDOW_BROWSER: inject("browserPath") };
  expect((await start({ home: first.home, args: UNSEEN, env })).address).toContain("http");
});

test("a start while the application is still quitting waits for its end", async ({ start, open }) => {
  const first = await start({ scenario: { methods: { shutdown: { delayMs: 60_000 } } } });
  const tray = await open(first, TRAY_PATH);
  await expect.poll(() => engineOf(tray)).toMatchObject({ status: "running" });
  await tray.getByRole("button", { name: "Quit" }).click();
  const second = await start({ home: first.home });
  // Read without polling: the first process must be over by the time the second start resolves.
  expect(first.process.exitCode).toBe(0);
  await expect.poll(async () => engineOf(await open(second, TRAY_PATH))).toMatchObject({ status: "running" });
});

test("a launched account opens as an application of its own", async ({ app, tray, open }) => {
  await tray.evaluate(() => window.tavrek.accounts.create("Launched"));
  await tray.evaluate(() => window.tavrek.accounts.launch("Launched"));
  const folder = await tray.evaluate(() => window.tavrek.app.getUserDataPath());
  const readAddress = () => readFileSync(join(folder, "accounts/Launched/page-address"), "utf8");
  // Reading throws until the launched account has written its file; the poll takes that as a
  // failed try and goes on.
  await expect.poll(readAddress).toContain("http");
  const launched = await open({ ...app, address: readAddress() }, TRAY_PATH);
  expect(await launched.evaluate(() => window.tavrek.accounts.current())).toBe("Launched");
  await launched.getByRole("button", { name: "Quit" }).click();
});
