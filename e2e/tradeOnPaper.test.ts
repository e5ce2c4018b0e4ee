/*
 * Plays a user who sets up the app, finds a market and works its order ticket, by mouse and by
 * keyboard, mostly with paper money. The helpers lead from search to a ticket under review, and
 * the tests confirm from there. Onboarding has to come before a market is opened, and a market
 * before its ticket is filled in. Where the number of orders matters, a request log counts what
 * reached the engine, since the page alone can't show that an order was sent twice. Scenarios
 * change the engine's answers while the app runs.
 */
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { configure } from "./harness/controls";
import { passOnboarding } from "./harness/passOnboarding";
import type { RunningApp } from "./harness/startApp";
import { test } from "./harness/test";
import { findFairMarket } from "./harness/walkPages";

/** What the engine was asked to do, by method. */
class RequestLog {
  readonly #app: RunningApp;
  readonly #file: string;

  /**
   * Logging begins here, so a test creates the log before the first request that it wants to
   * count.
   */
  constructor(app: RunningApp) {
    this.#app = app;
    this.#file = join(app.home, "requests.jsonl");
    this.follow({});
  }

  /**
   * The log's path goes in last and so wins over one in the scenario. A test that changes the
   * engine's answers through here keeps its file and its count.
   */
  follow(scenario: Scenario): void {
    this.#app.setScenario({ ...scenario, requestLog: this.#file });
  }

  /**
   * Counts the quoted name in the raw text: two occurrences split it into three pieces, which
   * gives 2. The quotes keep a name from matching inside a longer one.
   */
  count(method: string): number {
    // Without a file nothing has been logged yet, which counts as zero rather than as an error.
    if (!existsSync(this.#file)) return 0;
    return readFileSync(this.#file, "utf8").split(`"${method}"`).length - 1;
  }
}

async function openMarket(page: Page): Promise<void> {
  const { title } = await findFairMarket(page);
  await page.getByRole("button", { name: "Discover" }).click();
  await page.getByPlaceholder(/Search markets/).fill(title);
  // The search is limited to the main area, and the first match is enough, since several buttons
  // there may contain the title.
  await page.getByRole("main").getByRole("button", { name: title }).first().click();
}

/** Leaves some room above the ask, so that the order fills wherever the price goes meanwhile. */
async function reviewPurchase(page: Page, size: string, kind = "paper "): Promise<void> {
  const price = page.getByLabel("Price (probability ¢)");
  // The field can still be empty when the ticket appears. Number("") is 0, so without this wait
  // the order would go out at 8¢.
  await expect.poll(() => price.inputValue()).not.toBe("");
  // A price of 47 becomes 55, and 95 becomes 99, because the cap keeps the result below 100.
  await price.fill(String(Math.min(99, Number(await price.inputValue()) + 8)));
  await page.getByLabel("Size (contracts)").fill(size);
  await review(page, size, kind);
}

/**
 * The kind carries its own trailing space: "paper " asks for "Review paper buy 20 YES", and an
 * empty one for "Review buy 20 YES".
 */
async function review(page: Page, size: string, kind = "paper "): Promise<void> {
  await page.getByRole("button", { name: `Review ${kind}buy ${size} YES` }).click();
}

test("a new user buys and sells on paper", async ({ start, open }) => {
  const app = await start();
  const requests = new RequestLog(app);
  const page = await open(app);
  await passOnboarding(page);
  await openMarket(page);

  await reviewPurchase(page, "20");
  // The second press of the double click must not buy again, which the count below checks once the
  // position is on the page.
  await page.getByRole("button", { name: "Confirm" }).dblclick();
  await page.getByText("See it on Track → Paper").waitFor();
  await page.getByText("20 contracts").waitFor();
  expect(requests.count("terminalPaperPlace")).toBe(1);

  await page.getByRole("button", { name: "Sell paper" }).click();
  await page.getByRole("button", { name: "Sell 20 paper" }).dblclick();
  await page.getByText("Your position here").waitFor({ state: "detached" });
  expect(requests.count("terminalSellPosition")).toBe(1);
});

// Paper gets a single press, so that one has to work at once. Live gets up to 100, with a tenth of
// a second between them, because its first presses may come too early.
test.for([
  { accountMode: "paper", method: "terminalPaperPlace", presses: 1 },
  { accountMode: "live", method: "terminalPlace", presses: 100 },
] as const)(
  "in $accountMode, impatient presses on Confirm buy once, from the first on where nothing is real",
  async ({ accountMode, method, presses }, { start, open }) => {
    const app = await start();
    const requests = new RequestLog(app);
    const page = await open(app);
    await passOnboarding(page);
    await configure(page, { accountMode });
    await openMarket(page);
    await reviewPurchase(page, "20", accountMode === "paper" ? "paper " : "");
    // Playwright's own click would wait until the button is ready. Raw mouse events at its
    // position don't, just like an impatient hand.
    const box = await page.getByRole("button", { name: "Confirm" }).boundingBox();
    const [x, y] = [(box?.x ?? 0) + 30, (box?.y ?? 0) + 15];
    await page.mouse.move(x, y);
    // Presses stop as soon as the log shows a request. The rising click count makes them one
    // series of clicks to the browser.
    for (let clickCount = 1; clickCount <= presses && requests.count(method) === 0; clickCount++) {
      await page.mouse.down({ clickCount });
      await page.mouse.up({ clickCount });
      await page.waitForTimeout(100);
    }
    // The request of the last press may reach the log only after the loop has ended.
    await expect.poll(() => requests.count(method)).toBe(1);
  },
);

test("a typed comma is the decimal sign, or the amount is refused", async ({ start, open }) => {
  const page = await open(await start());
  // Replaces the selected text key by key, so that the field sees each unfinished amount, which a
  // plain fill would skip.
  const type = async (label: string, text: string) => {
    await page.getByLabel(label).selectText();
    await page.keyboard.type(text);
  };
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
  await passOnboarding(page);
  await button("Discover").click();
  await button("Filters").click();
  // On the way to 2.05 the field holds "2." and "2.0", which both equal 2 as numbers. A field that
  // rewrote its text from the number would lose the point or the zero.
  await type("Min probability ¢", "2.05");
  expect.soft(await page.getByLabel("Min probability ¢").inputValue()).toBe("2.05");
  await openMarket(page);

  await reviewPurchase(page, "20");
  await button("Confirm").click();
  await page.getByText("20 contracts").waitFor();
  // This could mean one thousand or one with three decimals, so the ticket asks for another
  // spelling and blocks the review.
  await type("Size (contracts)", "1,000");
  await page.getByText("Write it like 1000 or 4.5").waitFor();
  expect(await button(/^Review/).isDisabled()).toBe(true);

  await button("Sell paper").click();
  const sell = page.getByRole("region", { name: "Sell" });
  // One digit after the comma can only be a decimal, so "10,0" sells 10. The two zeros typed next
  // make it "10,000", which is ambiguous again and disables the button.
  await sell.getByLabel("Size (contracts)").fill("10,0");
  await button("Sell 10 paper").waitFor();
  await sell.getByLabel("Size (contracts)").pressSequentially("00");
  await expect.poll(() => sell.getByRole("button", { name: /^Sell/ }).isDisabled()).toBe(true);

  await button(/Standing instruction/).click();
  await type("Trigger (probability points)", "1,5");
  await type("Contracts to close", "1,000");
  // The trigger of 1,5 is valid by now, so it is the refused size that holds the button back.
  expect(await button("Arm").isDisabled()).toBe(true);
  await type("Contracts to close", "7,5");
  await button("Arm").click();
  await page.getByText(/armed at 1\.5¢/).waitFor();
  // Reads the stored instruction back as numbers, since the text on the page could be right while
  // the values are not.
  const armed = await page.evaluate(() => window.tavrek.terminal.standing({ action: "list" }));
  expect(armed.instructions).toMatchObject([{ triggerCents: 1.5, size: 7.5 }]);
});

test("the keyboard alone leads from anywhere to a filled order", async ({ start, open }) => {
  const page = await open(await start());
  await passOnboarding(page);
  const { keyboard } = page;
  const { title } = await findFairMarket(page);
  await keyboard.press("Control+k");
  await keyboard.type(title);
  // Enter takes what the palette offers at that moment, so the market has to be listed first.
  await page.getByRole("option", { name: title }).first().waitFor();
  await keyboard.press("Enter");

  const price = page.getByLabel("Price (probability ¢)");
  await price.waitFor();
  const isAtPrice = () => price.evaluate((field) => field === document.activeElement);
  // Tabs on until the price has the focus. The limit of 20 stops makes a field that can't be
  // reached fail the test instead of hanging it.
  for (let stops = 0; stops < 20 && !(await isAtPrice()); stops++) await keyboard.press("Tab");
  await keyboard.press("Control+a");
  await keyboard.type(String(Math.min(99, Number(await price.inputValue()) + 8)));
  await keyboard.press("Tab");
  await keyboard.type("20");
  // A key press doesn't wait for anything, so the test itself waits until the review is possible.
  // Enter is then pressed from within the size field.
  await page.locator("button:enabled", { hasText: "Review paper buy 20 YES" }).waitFor();
  await keyboard.press("Enter");
  for (const key of ["Tab", "Tab"]) await keyboard.press(key);
  // Confirm must have the focus and have lost its aria-disabled mark before Enter can count.
  await page.locator("button:focus:not([aria-disabled])", { hasText: "Confirm" }).waitFor();
  await keyboard.press("Enter");
  await page.getByText("See it on Track → Paper").waitFor();
});

test("in a low window, whatever gets the focus in the ticket lies below its heading", async ({
  start,
  open,
}) => {
  const page = await open(await start());
  await page.setViewportSize({ width: 1093, height: 614 });
  await passOnboarding(page);
  await openMarket(page);
  const focused = page.locator(".is-ticket :focus");
  // Probes the middle of the focused element, 3 pixels below its top edge: at x 200, y 50 and
  // width 100 that is the point (250, 53). Another element on top there, or a point outside the
  // window, counts as covered.
  const isCovered = () =>
    focused.evaluate((element) => {
      const { x, y, width } = element.getBoundingClientRect();
      return !element.contains(document.elementFromPoint(x + width / 2, y + 3));
    });

  await reviewPurchase(page, "20");
  await page.getByRole("region", { name: "Last look" }).getByRole("button", { name: "Cancel" }).click();
  expect(await isCovered()).toBe(false);

  await page.getByRole("button", { name: /Standing instruction/ }).click();
  await page.getByLabel("Contracts to close").focus();
  // Walking backwards brings elements in from above, where the heading could hide them. The walk
  // ends at the "Buy YES" button.
  while ((await focused.textContent()) !== "Buy YES") {
    expect(await isCovered()).toBe(false);
    await page.keyboard.press("Shift+Tab");
  }
});

test("when a cancelled order leaves its list, nothing beside the ticket slips away from under the hand", async ({
  start,
  open,
}) => {
  const page = await open(await start());
  await page.setViewportSize({ width: 1380, height: 614 });
  await passOnboarding(page);
  await configure(page, { accountMode: "live" });
  await openMarket(page);
  await page.getByRole("button", { name: "Limit", exact: true }).click();
  await page.getByLabel("Price (probability ¢)").fill("10");
  await page.getByLabel("Size (contracts)").fill("20");
  await review(page, "20", "");
  // A click that waits for the button scrolls to it anew, and then it has to stand for half a second again.
  await page.locator("button:not([aria-disabled])", { hasText: "Confirm" }).click();

  const cancel = page.locator(".tavrek-working-order").getByRole("button", { name: "Cancel" });
  await cancel.click();
  // The cancelled order is marked as gone but still takes up its row, so the place measured next
  // is the one before the list shrinks.
  await page.locator(".tavrek-working-order.tavrek-gone").waitFor();
  const bids = page.locator(".is-bids");
  const readPlace = async () => (await bids.boundingBox()) ?? { x: 0, y: 0 };
  const place = await readPlace();
  // The middle of the column's visible part: the bids themselves may be scrolled away below the bars.
  await page.mouse.move(place.x + 20, 300);
  // The row has now left the list, yet the bids must not move while the pointer rests in their
  // column.
  await cancel.waitFor({ state: "detached" });
  expect(await readPlace()).toEqual(place);

  // Once the pointer is elsewhere, the column may close the gap. This also proves that there was a
  // shift to hold back.
  await page.mouse.move(0, 0);
  await expect.poll(readPlace).not.toEqual(place);
});

test("an engine that dies while it places leaves the order unknown, and sends none twice", async ({
  start,
  open,
}) => {
  const app = await start();
  const requests = new RequestLog(app);
  const page = await open(app);
  await passOnboarding(page);
  await openMarket(page);

  await reviewPurchase(page, "20");
  // From here on the engine takes the order but never answers, which keeps the ticket at
  // "Sending…".
  requests.follow({ methods: { terminalPaperPlace: { silent: true } } });
  await page.getByRole("button", { name: "Confirm" }).click();
  await page.getByRole("button", { name: "Sending…" }).waitFor();
  // The order has to reach the engine before the restart, or its outcome would not be in doubt.
  await expect.poll(() => requests.count("terminalPaperPlace")).toBe(1);
  await page.evaluate(() => window.tavrek.backend.restart());
  await page
    .locator(".tavrek-toast")
    .getByText("The outcome is unknown: look at Track before trying again.")
    .waitFor();

  // The ticket falls back to its review step with no Confirm left, and the count shows that the
  // restart didn't send the order again.
  await page.getByRole("button", { name: "Review paper buy 20 YES" }).waitFor();
  expect(await page.getByRole("button", { name: "Confirm" }).count()).toBe(0);
  expect(requests.count("terminalPaperPlace")).toBe(1);
});

test("an error reply gives its reason; a slow order outlives its page and leads to the Paper tab", async ({
  start,
  open,
}) => {
  const app = await start();
  const page = await open(app);
  await passOnboarding(page);
  await openMarket(page);
  const confirm = page.getByRole("button", { name: "Confirm" });

  app.setScenario({ methods: { terminalPaperPlace: { error: "not enough balance" } } });
  await reviewPurchase(page, "20");
  await confirm.click();
  await page.locator(".tavrek-toast").getByText("not enough balance", { exact: true }).waitFor();

  // The reply takes 25 seconds, long enough to leave the market and come back while the order is
  // still on its way.
  app.setScenario({ methods: { terminalPaperPlace: { delayMs: 25_000 } } });
  await review(page, "20");
  await confirm.click();
  await page.getByRole("button", { name: "Track", exact: true }).click();
  await page.getByRole("tab", { name: "Paper" }).waitFor();
  await page.getByRole("button", { name: "Market", exact: true }).click();
  await page.getByText(/^On its way: Buying 20 YES/).waitFor();
  await page.getByText("See it on Track → Paper").click();
  await page.getByRole("tab", { name: "Paper", selected: true }).waitFor();
});
