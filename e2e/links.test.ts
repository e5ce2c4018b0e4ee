/*
 * Presses links in a running window and checks that they lead to the right page and, where a table
 * row names one, to a landmark in sight. The table drives the main walk; the other tests follow a
 * link to one script, scroll by keyboard straight after a link, and go through the tour. They
 * share a fixture that clears the credentials and sets a small window before it hands over the
 * page. The tour's geometry is measured by a function that is sent into the page and returns plain
 * flags.
 */
import type { Locator, Page } from "playwright-core";
import { expect } from "vitest";
import { probeStage } from "./harness/stageProbe";
import { test as base } from "./harness/test";
import { headingOf, openHeldMarket, openPage, prepareAccount, press } from "./harness/walkPages";

const test = base.extend<{ smallWindow: Page }>({
  /** In Paper and without a wallet, which is when pages offer the most links. */
  smallWindow: async ({ app, open, tray }, use) => {
    await prepareAccount(tray);
    await tray.evaluate(() => window.tavrek.credentials.clear());
    const page = await open(app);
    // A low window leaves long pages something to scroll, without which neither a landmark in
    // sight nor PageDown would prove much.
    await page.setViewportSize({ width: 1100, height: 720 });
    await probeStage(page);
    await page.reload();
    await use(page);
  },
});

type Landmark = (page: Page) => Locator;

/**
 * Without exact, a name like Account would also match longer headings that contain it.
 */
const section = (name: string) => (page: Page) => page.getByRole("heading", { name, exact: true });
/**
 * Matches only while the tab is the chosen one, so a link that opens the page on another tab
 * fails.
 */
const tab = (name: string) => (page: Page) => page.getByRole("tab", { name, selected: true });

/** From a page, by a button and perhaps one in the dialog that it opens, to a page, where the landmark is in sight. */
const links: [from: string, buttons: string[], to: string, landmark?: Landmark][] = [
  ["AI Agents", ["AI settings"], "Settings", section("AI provider")],
  ["AI Agents", ["set in Settings"], "Settings", section("AI provider")],
  ["AI Agents", ["Open Settings"], "Settings", section("Account")],
  ["AI Agents", ["Open AI Agents"], "AI Agents", section("Connection")],
  ["AI Agents", ["Open Wallet"], "Wallet"],
  ["AI Agents", ["Open Remote"], "Remote"],
  ["AI Agents", ["Go live", "Open Wallet"], "Wallet"],
  ["Dashboard", ["Connect Wallet"], "Wallet"],
  ["Dashboard", ["View all of Latest signals"], "Signals"],
  ["Dashboard", ["View all of Recent resolutions"], "History", tab("Trade history")],
  ["Settings", ["Open AI Agents"], "AI Agents", section("Autopilot")],
  ["Settings", ["Go live…", "Open AI Agents"], "AI Agents"],
  ["Settings", ["Go live…", "Connect a wallet"], "Wallet"],
  ["Market", ["Go to Discover"], "Discover"],
  ["AI Agents", ["Watch it in the Agent Hub"], "Agent Hub"],
];

const readHeading = (page: Page) => page.getByRole("heading", { level: 1 }).textContent();

/** Whether the middle of the element can be seen: neither scrolled away nor covered. */
const isInSight = (locator: Locator) =>
  locator.evaluate((element) => {
    // In this window of 720 pixels, a box at y 700 that is 60 high has its middle at 730;
    // elementFromPoint gives null there, and contains(null) is false. A child of the element
    // counts as the element itself.
    const { x, y, width, height } = element.getBoundingClientRect();
    return element.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  });

test("every link between pages lands where it says", async ({ smallWindow: page }) => {
  for (const [from, buttons, to, landmark] of links) {
    const message = [from, ...buttons].join(" → ");
    await openPage(page, from);
    for (const [index, name] of buttons.entries()) {
      // The AI Agents page has an Open Wallet button of its own, so the dialog must be there
      // before the second button is pressed.
      if (index > 0) await page.getByRole("dialog").waitFor();
      await press(page, name);
    }
    await expect.poll(() => readHeading(page), { message }).toBe(headingOf(to));
    if (landmark) await expect.poll(() => isInSight(landmark(page)), { message }).toBe(true);
    expect(await page.getByRole("dialog").count(), message).toBe(0);
  }
});

test("a link to a market or a script opens that very one", async ({ smallWindow: page }) => {
  await openHeldMarket(page);
  await press(page, "Discover");
  await expect.poll(() => readHeading(page)).toBe("Discover");

  await openPage(page, "Strategies");
  const preset = page.getByRole("article").filter({ hasText: "Honest range" }).first();
  const name = await preset.getByRole("heading").first().innerText();
  await preset.getByRole("button", { name: "Install (shadow)" }).click();
  await preset.getByRole("button", { name: "Review & arm" }).waitFor();
  await openPage(page, "Scripts");
  // Leaves another script behind on the Scripts page, so that a link which merely opened that page
  // would not be enough.
  await press(page, "New script");
  await openPage(page, "Strategies");
  await press(page, "Review & arm");
  await expect.poll(() => readHeading(page)).toBe("Scripts");
  await section(name)(page).waitFor();
});

test("the keyboard scrolls the page that a link has opened", async ({ smallWindow: page }) => {
  await openPage(page, "Dashboard");
  await press(page, "View all of Latest signals");
  // Nothing is clicked between the link and the key: the focus has to come from the link itself.
  // The table is awaited because an empty page can't scroll.
  await page.getByRole("table").waitFor();
  await page.keyboard.press("PageDown");
  const readScroll = () => page.locator(".tavrek-page-body").evaluate(({ scrollTop }) => scrollTop);
  await expect.poll(readScroll).toBeGreaterThan(300);
});

test.for(["Simple", "Advanced"])(
  "in %s mode each step of the tour lights its target, with its card beside it",
  async (mode, { smallWindow: page }) => {
    await page.getByRole("tab", { name: mode }).click();
    const entries = page.getByRole("navigation").getByRole("button");
    // Waits for the entries of the chosen mode, since all() takes the list as it is at that
    // moment.
    await expect.poll(() => entries.count()).toBe(mode === "Simple" ? 12 : 25);
    const targets = [
      ...(await entries.all()),
      page.locator(".tavrek-wallet"),
      page.getByRole("button", { name: "Take the app tour" }),
    ];
    // Has to keep the order of the targets, as both are read by the same index: in Simple mode 0
    // to 11 are entries, 12 is the wallet and 13 the tour button.
    const titles = [...(await entries.allTextContents()), "Wallet", "Replay this tour"];

    await press(page, "Take the app tour");
    for (const [index, target] of targets.entries()) {
      const message = titles[index];
      await page.getByRole("dialog", { name: message, exact: true }).waitFor();
      await expect
        .poll(() => target.evaluate(judgeTourStep), { message })
        .toEqual({ isLit: true, isCardBeside: true, isCardInWindow: true });
      await page.keyboard.press("ArrowRight");
    }
    await page.getByRole("dialog").waitFor({ state: "detached" });
  },
);

/** Runs in the page. */
function judgeTourStep(element: Element) {
  // Playwright sends only this function's own source, so its helpers must stay inside it. A
  // missing element gives an empty box at 0, 0, which can't hold a target of any size.
  const boxOf = (selector: string) =>
    document.querySelector(selector)?.getBoundingClientRect() ?? new DOMRect();
  const holds = (outer: DOMRect, { left, right, top, bottom }: DOMRect) =>
    outer.left <= left && outer.right >= right && outer.top <= top && outer.bottom >= bottom;
  const target = element.getBoundingClientRect();
  const card = boxOf(".tavrek-tour-card");
  const view = (element.closest("nav") ?? document.body).getBoundingClientRect();
  // An entry must also lie within the navigation's box, or it could be lit while scrolled out of
  // it. With a target ending at x 220, a card starting at 232 is beside it; one starting at 200
  // must lie wholly above or below.
  return {
    isLit: holds(boxOf(".tavrek-tour-spotlight"), target) && holds(view, target),
    isCardBeside: card.left >= target.right || card.top >= target.bottom || card.bottom <= target.top,
    isCardInWindow: holds(new DOMRect(0, 0, innerWidth, innerHeight), card),
  };
}
