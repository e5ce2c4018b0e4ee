/*
 * Takes a trader from the lists to a market and back: starring, filtering, searching, and
 * comparing both sides of a price. Titles and ids are read from the page or the application while
 * the test runs and then looked for elsewhere, so no particular market is written down here. The
 * second test stops the engine under an open market and expects the same title after it starts
 * again.
 */
import { expect } from "vitest";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

test("a trader finds a market, reads both sides and stars it", async ({ page }) => {
  await passOnboarding(page);
  await page.getByRole("button", { name: "Discover" }).click();
  // A column is found by a text inside it, as a section that contains the given hint.
  const column = (hint: string) => page.locator("section", { hasText: hint });
  const watchlist = column("Markets you starred");
  await watchlist.getByText("No market is starred yet").waitFor();

  const firstNew = column("Recently listed markets").getByRole("listitem").first();
  await firstNew.hover();
  await firstNew.getByRole("button", { name: "Add to watchlist" }).click();
  await watchlist.getByRole("listitem").waitFor();

  await page.getByRole("button", { name: "Filters" }).click();
  await page.getByRole("button", { name: "Politics", exact: true }).click();
  // The count of excluded markets is the sign that the filter has taken effect.
  await column("Recently listed markets")
    .getByText(/^\d+ excluded$/)
    .waitFor();

  await page.getByPlaceholder(/Search markets/).fill("win the most seats");
  const found = column("Search: “win the most seats”").getByRole("listitem").first();
  const title = (await found.locator(".is-title").textContent()) ?? "";
  await found.getByText(title).click();
  const heading = page.getByRole("heading", { level: 1 });
  await expect.poll(() => heading.textContent()).toBe(title);

  const price = page.locator(".tavrek-price-now .tavrek-num");
  // Reading stops at the first character that isn't part of a number, so "41¢" gives 41.
  const yesCents = Number.parseFloat((await price.textContent()) ?? "");
  await page.getByRole("button", { name: "No", exact: true }).click();
  // Waiting for the other order book first keeps the old side's price from being read a second
  // time.
  await page.getByText("Order book · NO").waitFor();
  // The two sides should add up to about 100. With 41 for Yes, a No of 62 is 3 off and passes,
  // while 64 is 5 off and fails.
  expect(Math.abs(100 - yesCents - Number.parseFloat((await price.textContent()) ?? ""))).toBeLessThan(5);

  const sibling = page.locator(".tavrek-related").first();
  // Read before the click, because the page then shows another market, whose heading has to match.
  const siblingTitle = (await sibling.getAttribute("title")) ?? "";
  await sibling.click();
  await expect.poll(() => heading.textContent()).toBe(siblingTitle);

  await page.getByRole("button", { name: "Watch", exact: true }).click();
  await page.getByRole("button", { name: "Watching" }).waitFor();
  await page.getByRole("button", { name: "Discover" }).last().click();
  await watchlist.getByText(siblingTitle).waitFor();

  // Gives an empty text when the watchlist has no entry.
  const conditionId = await page.evaluate(
    async () => (await window.tavrek.terminal.watchlist({ action: "list" })).entries?.[0]?.conditionId ?? "",
  );
  await page.keyboard.press("Control+k");
  // As fast as a password manager or a scanner types.
  await page.keyboard.type(conditionId);
  await page.getByRole("option").first().waitFor();
  // The whole id must have arrived: characters typed before the search field was ready may neither
  // get lost nor change places.
  expect(await page.getByRole("combobox").inputValue()).toBe(conditionId);
});

test("an engine that stops takes its figures along, and brings them back", async ({ start, open }) => {
  const page = await open(await start());
  await passOnboarding(page);
  await page.getByRole("button", { name: "Discover" }).click();
  await page.locator("section", { hasText: "Most traded" }).getByRole("listitem").first().click();
  const heading = page.getByRole("heading", { level: 1 });
  // Waits for a title that ends in a question mark, so that no placeholder is remembered as the
  // title to compare with later.
  await expect.poll(() => heading.textContent()).toMatch(/\?$/);
  const title = await heading.textContent();

  await page.evaluate(() => window.tavrek.backend.stop());
  await page.getByText(/so the order book could not be read/).waitFor();
  // The title goes along with the order book, so nothing on the page looks current while the
  // engine is stopped.
  expect(await heading.textContent()).toBe("Market unavailable");
  await page.evaluate(() => window.tavrek.backend.start());
  await expect.poll(() => heading.textContent()).toBe(title);
});
