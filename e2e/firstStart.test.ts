import { rmSync } from "node:fs";
import { join } from "node:path";
import { expect, inject } from "vitest";
import { configure, readConfig } from "./harness/controls";
import { findWindow } from "./harness/findWindow";
import { isRunning } from "./harness/isRunning";
import { litShare } from "./harness/litShare";
import { passOnboarding } from "./harness/passOnboarding";
import type { RunningApp } from "./harness/startApp";
import { test } from "./harness/test";
import { FINDABLE, findUnseenBrowser, UNSEEN } from "./harness/unseenBrowser";

/** On Windows and macOS, Electron may keep the default account's data where the user's own application does. */
const ACCOUNT = `First start ${process.pid}`;

/** Without a graphics card, a 3D view's first picture takes a busy machine half a minute. */
const SLOW = { timeout: 120_000 };

const { platform, env } = process;
const hasScreen = platform !== "linux" || Boolean(env.DISPLAY || env.WAYLAND_DISPLAY);

test("npm start opens a window that works and keeps settings, and Ctrl+C ends everything", {
  timeout: 600_000,
}, async ({ start }) => {
  const open = async (home?: string) => {
    const app = await start({
      opensWindow: true,
      args: [`--account=${ACCOUNT}`, ...(hasScreen ? FINDABLE : UNSEEN)],
      env: { TAVREK_WINDOW_BROWSER: inject("browserPath") },
      home,
    });
    const page = await findWindow(() => findBrowser(app));
    const engine = () => page.evaluate(() => window.tavrek.backend.info());
    await expect.poll(() => page.evaluate(() => window.tavrek.window.isVisible()), SLOW).toBe(true);
    await expect.poll(engine, SLOW).toMatchObject({ status: "running" });
    const processes = [app.process.pid, (await engine()).pid];
    const quit = async () => {
      // On Windows that is what happens when the terminal is closed.
      app.process.kill("SIGINT");
      await expect.poll(() => page.context().browser()?.isConnected(), SLOW).toBe(false);
      await expect.poll(() => processes.filter((pid) => isRunning(pid ?? 0)), SLOW).toEqual([]);
    };
    return { home: app.home, page, quit };
  };

  const first = await open();
  const { page } = first;
  await passOnboarding(page);
  await page.getByRole("button", { name: "Discover" }).click();
  await page.locator("section", { hasText: "Most traded" }).getByRole("listitem").first().click();
  await expect.poll(() => page.getByLabel("Price (probability ¢)").inputValue(), SLOW).toMatch(/^\d/);
  await page.getByRole("button", { name: "Agent Hub", exact: true }).click();
  await expect.poll(() => litShare(page), SLOW).toBeGreaterThan(0.1);
  await configure(page, { maxOpenPositions: 7 });
  await first.quit();

  const second = await open(first.home);
  expect(await readConfig(second.page)).toMatchObject({ maxOpenPositions: 7 });
  const dataFolder = await second.page.evaluate(() => window.tavrek.app.getUserDataPath());
  await second.quit();
  rmSync(dataFolder, { recursive: true, maxRetries: 10 });
});

/** Electron prints its address; the browser that stands in for it leaves it in its profile. */
function findBrowser({ address, dataFolder }: RunningApp): string | null {
  return address.startsWith("ws:")
    ? `http://${new URL(address).host}`
    : findUnseenBrowser(join(dataFolder, "accounts", ACCOUNT, "browser"));
}
