import type { Page } from "playwright-core";
import { expect, vi } from "vitest";

/** For a walk through all pages, of which each step has a limit of its own. */
export const WALK_TIMEOUT_MS = 480_000;

/** Drawing transitions takes a third of a walk's work, and a page that is only read needs none. */
export async function skipMotion(page: Page): Promise<void> {
  await page.emulateMedia({ reducedMotion: "reduce" });
}

/** Past the onboarding, with every page in the navigation. */
export async function prepareAccount(page: Page): Promise<void> {
  await waitForEngine(page, "running");
  await page.evaluate(async () => {
    const { app, state } = window.tavrek;
    await state.acceptDisclaimer();
    await app.markOnboardingSeen();
    await state.setUiMode("advanced");
  });
}

/** An open market whose price leaves room on both sides, and whose title no other has. It changes from day to day. */
export async function findFairMarket(page: Page) {
  const find = () =>
    page.evaluate(async () => {
      const { rows } = await window.tavrek.terminal.discover({ column: "volume", limit: 500, filters: {} });
      const isOnlyOne = (title: string) => rows.filter((row) => row.title === title).length === 1;
      const market = rows.find(({ ask, title }) => ask && ask > 30 && ask < 70 && isOnlyOne(title));
      return market && { conditionId: market.conditionId, title: market.title, ask: market.ask ?? 0 };
    });
  // The engine may still be starting.
  return vi.waitUntil(find, { timeout: 20_000, interval: 100 });
}

/** Buys a market on paper and opens it; Market shows it again whenever it is visited. */
export async function openHeldMarket(page: Page): Promise<void> {
  const market = await findFairMarket(page);
  await page.evaluate(async ({ conditionId, title }) => {
    const { terminal } = window.tavrek;
    const order = { conditionId, side: "yes", action: "buy", size: 20, paper: true, confirmUsd: 0 } as const;
    for (const terms of [
      { orderType: "FAK", priceCents: 90 },
      { orderType: "GTC", priceCents: 10 },
    ] as const) {
      const { costUsd } = await terminal.preview({ ...order, ...terms });
      await terminal.paperPlace({ ...order, ...terms, confirmUsd: costUsd ?? 0 });
    }
    const alert = {
      conditionId,
      title,
      side: "yes",
      kind: "alertAbove",
      triggerCents: 99,
      size: null,
    } as const;
    await terminal.standing({ action: "add", item: alert });
  }, market);
  await showPage(page, "Track");
  await page.getByRole("tab", { name: "Paper" }).click();
  await page.getByRole("row").filter({ hasText: market.title }).first().getByRole("button").first().click();
  await page.getByRole("heading", { level: 1, name: market.title }).waitFor();
}

export async function showPage(page: Page, title: string): Promise<void> {
  await page.getByRole("navigation").getByRole("button", { name: title, exact: true }).click();
}

/** As `showPage`, and waits until the page before, which stays while the next one loads, is gone. */
export async function openPage(page: Page, title: string): Promise<void> {
  const entry = page.getByRole("navigation").getByRole("button", { name: title, exact: true });
  if (await entry.getAttribute("aria-current")) return;
  const before = await page.getByRole("main").elementHandle();
  await entry.click();
  await before?.waitForElementState("hidden");
}

/** Presses the first button of this name outside the navigation; while dialogs are open, in the topmost. */
export async function press(page: Page, name: string | RegExp): Promise<void> {
  const dialog = page.getByRole("dialog").last();
  const scope = (await dialog.count()) > 0 ? dialog : page;
  const outsideNavigation = page.locator(":not(nav *)");
  await scope.getByRole("button", { name, exact: true }).and(outsideNavigation).first().click();
}

const ownHeadings: Record<string, string> = {
  Crypto: "15m Crypto",
  "Bot positions": "Positions",
  "Cockpit HUD": "TAVREK\u00a0TERMINAL",
  Remote: "Remote control",
};

/** The heading of the page that has this title in the navigation. */
export function headingOf(title: string): string {
  return ownHeadings[title] ?? title;
}

export async function stopEngine(page: Page): Promise<void> {
  await page.evaluate(() => window.tavrek.backend.stop());
  await waitForEngine(page, "stopped");
}

export async function startEngine(page: Page): Promise<void> {
  await page.evaluate(() => window.tavrek.backend.start());
  await waitForEngine(page, "running");
}

async function waitForEngine(page: Page, status: string): Promise<void> {
  const readStatus = () => page.evaluate(async () => (await window.tavrek.backend.info()).status);
  await expect.poll(readStatus, { timeout: 20_000 }).toBe(status);
}

const SPINNER = ".tavrek-loading:has(.is-busy)";

/**
 * Waits until nothing loads, for half a minute at most, every request is answered and the text stands still, for six
 * seconds at most. Gives what still loads then.
 */
export async function waitForRest(page: Page): Promise<string[]> {
  return page.evaluate(async (spinner) => {
    const { body } = document;
    for (let before = "", round = 0; round < 500; round++) {
      await new Promise((resolve) => setTimeout(resolve, 60));
      const isAnswered = window.openRequests.size === 0;
      const isStill = body.textContent === before && body.querySelector("main h1, [role=dialog]");
      if (((isAnswered && isStill) || round >= 100) && !body.querySelector(spinner)) break;
      before = body.textContent;
    }
    return [...body.querySelectorAll(spinner)].map(
      ({ parentElement }) => `still spinning: ${parentElement?.parentElement?.textContent.slice(0, 60)}`,
    );
  }, SPINNER);
}

/** What no user may see. */
export const FAULTY_TEXT =
  /crashed|could not be shown|\bundefined\b|NaN|Infinity|\bnull\b|Invalid Date|\[object Object\]/;

/** Waits until the window has come to rest, then lists what no user may see: in its text, tooltips and labels. */
export async function findFaults(page: Page, place: string): Promise<string[]> {
  const spinners = await waitForRest(page);
  const texts = await page.evaluate(() => {
    const { body } = document;
    const attributes = [...body.querySelectorAll("[title], [aria-label], [placeholder]")].flatMap((element) =>
      ["title", "aria-label", "placeholder"].map((name) => element.getAttribute(name) ?? ""),
    );
    const texts = [...body.querySelectorAll("*:not(script, style)")].flatMap(({ childNodes }) =>
      [...childNodes].map((node) => (node instanceof Text ? node.data : "")),
    );
    return [...texts, ...attributes];
  });
  const faults = [...spinners, ...texts.filter((text) => FAULTY_TEXT.test(text))];
  return [...new Set(faults)].map((fault) => `${place}: ${fault}`);
}
