/*
 * Follows orders and positions on the Track page, on paper in one test and with the wallet in the
 * other. The paper order is placed through window.tavrek by buyOnPaper, which returns price and
 * cash already formatted, so that the test can look for the same text on several pages. The wallet
 * test works through the buttons and stops the engine in between.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { passOnboarding } from "./harness/passOnboarding";
import { TRAY_PATH, test } from "./harness/test";
import { findFairMarket } from "./harness/walkPages";

const SIZE = 20;

/** Buys on paper, well above the ask, so that the order fills wherever the price goes meanwhile. */
async function buyOnPaper(page: Page) {
  // The ask is in cents. An ask of 52.4 gives a limit of 60, since 60.4 is rounded.
  const { conditionId, title, ask } = await findFairMarket(page);
  const order = { conditionId, side: "yes", action: "buy", orderType: "FAK", paper: true } as const;
  const request = { ...order, size: SIZE, priceCents: Math.round(ask + 8), confirmUsd: 0 };
  // The preview comes first, because the order has to confirm the cost that it reports. The zero
  // in the request only fills the field until then. Cash is read after the order, so it already
  // has the cost taken off.
  const { price, cash } = await page.evaluate(async (request) => {
    const { terminal } = window.tavrek;
    const { costUsd } = await terminal.preview(request);
    const { avgPriceCents } = await terminal.paperPlace({ ...request, confirmUsd: costUsd ?? 0 });
    const { cashUsd } = await terminal.paperPortfolio();
    return { price: `${avgPriceCents?.toFixed(1)}¢`, cash: `$${cashUsd?.toFixed(2)}` };
  }, request);
  return { conditionId, title, price, cash };
}

test("a paper order shows the same everywhere, and its stop fires while another page is open", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { pastDays: 0 } });
  const page = await open(app);
  await passOnboarding(page);
  const { conditionId, title, price, cash } = await buyOnPaper(page);

  await page.getByRole("button", { name: "Track" }).click();
  await page.getByRole("tab", { name: "Paper" }).click();
  const position = page.getByRole("row").filter({ hasText: title });
  // The cells are joined without spaces, so title, side, size and price follow each other
  // directly, as in "YES2052.0¢".
  await expect.poll(() => position.textContent()).toContain(`${title}YES${SIZE}${price}`);
  await page.getByText(`filled ${SIZE} @ ${price}`).waitFor();
  await page.getByText("Paper cash").locator("..").getByText(cash).waitFor();

  await position.getByRole("button").click();
  await page.getByText(`${SIZE} contracts`).waitFor();
  await page.getByText("Avg cost").locator("..").getByText(price).waitFor();

  // A stop loss at 99 cents lies above nearly any price, so it can fire without waiting for a
  // fall. It is added while the page of the position is open, not Track.
  await page.evaluate(
    ([conditionId, title, size]) =>
      window.tavrek.terminal.standing({
        action: "add",
        item: { conditionId, title, side: "yes", kind: "stopLoss", triggerCents: 99, size },
      }),
    [conditionId, title, SIZE] as const,
  );
  await page.getByText(new RegExp(`^Stop loss fired at .* sold ${SIZE} of ${SIZE} contracts`)).waitFor();
  // Opened only after the stop has fired, so the tray has to show a notice that it wasn't there to
  // receive.
  const tray = await open(app, TRAY_PATH);
  await tray.getByText(/^Stop loss fired at/).waitFor();
  await tray.close();
  await page.getByRole("button", { name: "Track" }).click();
  await page.getByRole("tab", { name: "Standing instructions" }).click();
  await page.getByText(`Stop loss · YES at 99¢ · ${SIZE} contracts · fired`).waitFor();
});

test("the wallet's orders and positions can be ended, also after the engine was away", async ({
  start,
  open,
}) => {
  const page = await open(await start());
  await passOnboarding(page);
  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live" }));
  await page.getByRole("button", { name: "Track" }).click();

  await page.getByRole("tab", { name: "Resting orders" }).click();
  const cancel = page.getByRole("button", { name: "Cancel this order" });
  await cancel.first().waitFor();
  // Taken once the first order is shown. The later checks build on it: of five orders, four have
  // to remain.
  const count = await cancel.count();
  await cancel.first().click();
  await page.getByText(/^Canceled your order to buy/).waitFor();
  // The row keeps its place until the pointer leaves the list.
  await page.mouse.move(0, 0);
  await expect.poll(() => cancel.count()).toBe(count - 1);

  await page.evaluate(() => window.tavrek.backend.stop());
  await page
    .getByText(/^as of/)
    .first()
    .waitFor();
  // Without the engine the last known orders stay in the list with a note of their age, but they
  // can't be cancelled.
  expect(await cancel.count()).toBe(count - 1);
  expect(await cancel.first().isDisabled()).toBe(true);
  await page.getByRole("button", { name: "Reconcile fills" }).click();
  await page
    .locator(".tavrek-toast.is-error")
    .getByText(/so the reconcile could not be read/)
    .waitFor();
  await page.evaluate(() => window.tavrek.backend.start());
  // The tabs move up when the notes above them go, and a click in that moment would miss them.
  await page
    .getByText(/^as of/)
    .first()
    .waitFor({ state: "hidden" });

  await page.getByRole("tab", { name: "Positions" }).click();
  await page.getByRole("button", { name: "Flatten all" }).click();
  const sell = page.getByRole("button", { name: /^Sell \d+ positions$/ });
  // Scrolls to it, after which it has to stand for half a second.
  await sell.hover();
  // Longer than the half second that the button has to stand, so the click isn't made too early.
  await page.waitForTimeout(700);
  await sell.dblclick();
  // The pattern asks for at least one sale, so an outcome of zero sold never matches.
  const outcome = await page.getByText(/^Sold [1-9]\d* of \d+ position/).textContent();
  // Picks the numbers out of the message: "Sold 3 of 4 positions" gives 3 and 4, which leaves one
  // row to expect.
  const [sold = 0, offered = 0] = outcome?.match(/\d+/g)?.map(Number) ?? [];
  // Now and then a price runs away, and a position stays.
  await expect.poll(() => page.locator("tbody tr").count()).toBe(offered - sold);
});
