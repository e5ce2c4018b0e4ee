/*
 * Checks that the ledger pages agree with the engine's records and stay honest when the engine
 * stalls, refuses or answers badly. The `window` fixture gives each test an application of its
 * own, and `setScenario` changes what its practice engine does while the page is open. Expected
 * figures are computed from `window.tavrek.data.positions`, then compared with tiles, tabs and
 * table cells. A new scenario counts only from the engine's next request, so a test sets it first
 * and then reloads, refreshes or visits a page.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { test as base } from "./harness/test";
import { prepareAccount, showPage } from "./harness/walkPages";

/**
 * Goes under every later scenario too, because each call rewrites the whole scenario file: a bare
 * `{}` would lose the seed and the start time.
 */
const calm: Scenario = { seed: 7, startTime: "2026-01-05T10:00:00Z", rhythm: false };

const test = base.extend<{ window: { page: Page; setScenario(scenario: Scenario): void } }>({
  window: async ({ start, open }, use) => {
    const app = await start({ scenario: calm });
    const page = await open(app);
    await prepareAccount(page);
    // `prepareAccount` changes the account through the bridge, past the page's own controls, so
    // the page is loaded anew with the result.
    await page.reload();
    // Nothing carries over from the call before except `calm`, so `setScenario({})` ends a refusal
    // or a fixed reply.
    await use({ page, setScenario: (scenario) => app.setScenario({ ...calm, ...scenario }) });
  },
});

/**
 * Whole cents compare exactly where dollars as floats may not: "$1,234.56" becomes 123456, and
 * "-$3.10" becomes -310.
 */
const toCents = (text: string | null) => Math.round(100 * Number(text?.replace(/[$,]/g, "")));
const readTile = (page: Page, label: string) =>
  page.locator(".tavrek-tile", { hasText: label }).locator(".tavrek-tile-value").textContent();
/**
 * Columns count from 1. It reads what is there at once, without waiting for rows, so wait for the
 * page first.
 */
const readColumn = (page: Page, column: number) =>
  page.locator(`tbody td:nth-child(${column})`).allTextContents();

/** Scrolls through the page and adds up the P&L of every row that passes by. */
function sumTable(page: Page) {
  return page.locator(".tavrek-page-body").evaluate(async (body) => {
    // `nth-child` counts from 1, hence the added one. Without such a heading this gives 0, which
    // matches no cell, and the sum has no rows.
    const column = [...body.querySelectorAll("th")].findIndex(({ textContent }) => textContent === "P&L") + 1;
    // Keyed by the row's place in the scrolled content, so that a row seen at two scroll positions
    // counts once.
    const results = new Map<number, number>();
    // The last step may be cut short: with 2000 pixels of content and 800 in view, the steps are
    // 0, 800 and 1600, but the browser stops at 1200. Some rows then pass twice.
    for (let top = 0; top < body.scrollHeight; top += body.clientHeight) {
      body.scrollTop = top;
      // Gives the table a few frames to draw the rows of the new position.
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
      for (const cell of body.querySelectorAll(`tbody td:nth-child(${column})`)) {
        // Uses the real `scrollTop`, not `top`, which may lie beyond the end. A cell 200 pixels
        // down at scroll 800 gets the same place as 1000 pixels down at scroll 0.
        const place = Math.round(cell.getBoundingClientRect().top + body.scrollTop);
        // Repeats `toCents`, because this function runs in the page and cannot reach it.
        results.set(place, Math.round(100 * Number(cell.textContent.replace(/[$,]/g, ""))));
      }
    }
    body.scrollTop = 0;
    return { rows: results.size, cents: [...results.values()].reduce((sum, cents) => sum + cents, 0) };
  });
}

test("History agrees with the positions to the cent, and can be cleared", async ({
  window: { page, setScenario },
}) => {
  const positions = await page.evaluate(() => window.tavrek.data.positions({ limit: 500 }));
  // No market settles while the figures are compared.
  setScenario({ methods: { positions: { reply: positions } } });
  // Newest first, since the comparison with the table below takes the first 200.
  const settled = positions
    .filter(({ resolved, outcomeCorrect }) => resolved && outcomeCorrect !== null)
    .filter(({ status, signalSource }) => status !== "dry_run" && signalSource !== "external")
    .sort((a, b) => Date.parse(b.resolvedAt ?? "") - Date.parse(a.resolvedAt ?? ""));
  // Rounds each trade before adding, as the table's cells do. Two trades of $1.004 give 200 cents
  // this way, but 201 if only their sum were rounded.
  const sumCents = (trades: typeof positions, field: "pnlUsd" | "costUsd") =>
    trades.reduce((sum, trade) => sum + Math.round(100 * (trade[field] ?? 0)), 0);
  // Fewer would leave the table's limit of 200 rows untested.
  expect(settled.length).toBeGreaterThan(200);

  await showPage(page, "Bot positions");
  // Wider than `settled`: dry runs and external signals count as lost here too.
  const lost = positions.filter(({ resolved, outcomeCorrect }) => resolved && outcomeCorrect === 0);
  await page.getByRole("tab", { name: `Lost (${lost.length})` }).click();
  expect(await sumTable(page)).toEqual({ rows: lost.length, cents: sumCents(lost, "pnlUsd") });

  await showPage(page, "History");
  await page.getByRole("img", { name: "P&L per run" }).waitFor();
  expect((await sumTable(page)).cents).toBe(toCents(await readTile(page, "P&L across all runs")));
  await page.getByRole("tab", { name: `Trade history ${settled.length}` }).click();
  expect(toCents(await readTile(page, "Total Realized"))).toBe(sumCents(settled, "pnlUsd"));
  expect(toCents(await readTile(page, "Total Risked"))).toBe(sumCents(settled, "costUsd"));
  // The tiles cover every settled trade, the table only the newest 200.
  expect(await sumTable(page)).toEqual({ rows: 200, cents: sumCents(settled.slice(0, 200), "pnlUsd") });

  const clear = async () => {
    await page.getByRole("button", { name: "Clear history" }).click();
    // The dialog's button has the same name as the one that opened it, so the search stays inside
    // the dialog.
    await page.getByRole("dialog").getByRole("button", { name: "Clear history" }).click();
  };
  setScenario({ methods: { clearHistory: { error: "The ledger is locked" } } });
  await clear();
  await page.getByText("The ledger is locked").waitFor();
  // A refused clearing must leave the history on show.
  await page.getByRole("img", { name: "Daily P&L" }).waitFor();
  setScenario({});
  await clear();
  await page.getByText(/Cleared \d+ row\(s\) of history/).waitFor();
  await page.getByText("No resolved trades yet.").waitFor();
  await page.getByRole("tab", { name: /^Run history [01]$/ }).waitFor();
});

test("the filters narrow positions and signals, and start afresh at each visit", async ({
  window: { page },
}) => {
  await showPage(page, "Bot positions");
  // Matches only a count above zero, so the click waits until won positions have loaded.
  const won = page.getByRole("tab", { name: /^Won \([1-9]/ });
  await won.click();
  await page.getByRole("tab", { name: "Momentum" }).click();
  expect(new Set(await readColumn(page, 2))).toEqual(new Set(["momentum"]));
  expect(new Set(await readColumn(page, 9))).toEqual(new Set(["won"]));

  await showPage(page, "Signals");
  await page.getByRole("tab", { name: "whale", exact: true }).click();
  await page.getByRole("slider", { name: "Min confidence" }).fill("70");
  expect(new Set(await readColumn(page, 2))).toEqual(new Set(["whale"]));
  // The minimum of no rows would be Infinity and pass; the check before has already required at
  // least one row.
  expect(Math.min(...(await readColumn(page, 8)).map(Number.parseFloat))).toBeGreaterThanOrEqual(70);

  await showPage(page, "Bot positions");
  await page.getByRole("tab", { name: /^Open/, selected: true }).waitFor();
});

test("a slow or refusing engine never passes for an empty ledger", async ({
  window: { page, setScenario },
}) => {
  const body = page.locator(".tavrek-page-body");
  for (const [answer, note] of [
    [{ silent: true }, "Loading…"],
    [{ error: "The ledger is locked" }, "Not loaded: The ledger is locked"],
    [{ reply: [{ position_id: 1 }] }, /^Not loaded: .* could not be read/],
  ] as const) {
    setScenario({ methods: { positions: answer, signals: answer } });
    // Drops what the page has loaded, so that each answer meets an empty start.
    await page.reload();
    await showPage(page, "Signals");
    await body.getByText(note).waitFor();
    await showPage(page, "History");
    await page.getByRole("tab", { name: "Trade history", exact: true }).click();
    await body.getByText(note).waitFor();
    await showPage(page, "Bot positions");
    // A dash instead of a zero: the number is unknown, not none.
    await page.getByRole("tab", { name: "Open (—)" }).waitFor();
    await body.getByText(note).waitFor();
  }

  setScenario({});
  await page.getByRole("button", { name: "Refresh" }).click();
  await page.getByRole("tab", { name: /^Open \([1-9]/ }).waitFor();
  setScenario({ methods: { positions: { error: "The ledger is locked" } } });
  await page.getByRole("button", { name: "Refresh" }).click();
  await page.getByText("Not up to date: The ledger is locked").waitFor();
  // Once rows have loaded, a refusal adds a note but keeps them.
  expect(await readColumn(page, 1)).not.toEqual([]);

  // One record that can be read and one that cannot: the first is still listed, the second counted
  // as lacking.
  const reply = [{ id: 1, status: "filled" }, { position_id: 2 }];
  setScenario({ methods: { positions: { reply } } });
  await page.getByRole("button", { name: "Refresh" }).click();
  await page.getByText("This page lacks 1 position that could not be read.").waitFor();
  await page.getByRole("tab", { name: "Open (1)" }).waitFor();
});

test("a scrolled table stays put while rows arrive, and Cancel All withdraws the orders", async ({
  window: { page, setScenario },
}) => {
  const positions = await page.evaluate(() => window.tavrek.data.positions({ limit: 500 }));
  await showPage(page, "Bot positions");
  await page.getByRole("tab", { name: `All (${positions.length})` }).click();
  await page.locator(".tavrek-page-body").evaluate((body) => body.scrollTo(0, 5000));
  // Names the row under a fixed point of the window by its third cell, so any shift of the table
  // shows.
  const readMiddleRow = () =>
    page.evaluate(() => document.elementFromPoint(700, 500)?.closest("tr")?.cells[2]?.textContent);
  await expect.poll(readMiddleRow).toBeTruthy();
  const watched = await readMiddleRow();
  const lastUpdated = new Date().toISOString();
  // Copies of a known position under 25 new ids, so each arrives as a row of its own.
  setScenario({
    events: Array.from({ length: 25 }, (_, index) => ({
      name: "position:update",
      data: { ...positions[0], id: 9000 + index, lastUpdated },
    })),
  });
  await page.getByRole("tab", { name: `All (${positions.length + 25})` }).waitFor();
  await expect.poll(readMiddleRow).toBe(watched);

  // The second round must find nothing left, which shows that the first withdrew the orders.
  for (const toast of [/^Canceled [1-9]\d* order/, /^Canceled 0 order/]) {
    await page.getByRole("button", { name: "Cancel All", exact: true }).click();
    await page.getByRole("button", { name: "Cancel all orders" }).click();
    await page.getByText(toast).waitFor();
  }
});

test("Logs follow new lines, stay put when told to, and stay cleared", async ({
  window: { page, setScenario },
}) => {
  const list = page.getByRole("log");
  const log = async (name: string, count: number) => {
    setScenario({ logLines: { text: `${name} line`, count, perSec: 5000 } });
    // The last line of a batch stands for the whole batch.
    await list.getByText(`${name} line #${count}`, { exact: true }).waitFor();
  };
  const filter = (text: string) => page.getByPlaceholder("Filter logs…").fill(text);
  // Leaves room for fractions of a pixel in the scroll position.
  const isAtBottom = () => list.evaluate((box) => box.scrollHeight - box.scrollTop - box.clientHeight < 2);
  await showPage(page, "Logs");
  await log("first", 900);
  expect(await isAtBottom()).toBe(true);

  // Enough new lines to push the oldest out of the list.
  await page.getByLabel("Auto-scroll").uncheck();
  const watched = list.getByText("first line #500", { exact: true });
  await watched.scrollIntoViewIfNeeded();
  const place = await watched.boundingBox();
  await log("second", 300);
  expect(await watched.boundingBox()).toEqual(place);
  await page.getByLabel("Auto-scroll").check();
  expect(await isAtBottom()).toBe(true);

  // Ignores case and matches parts: "#30" is also in "#300", but not in "#130".
  await filter("SECOND LINE #30");
  expect(await list.locator("p").allTextContents()).toEqual(["second line #30", "second line #300"]);
  await page.getByRole("button", { name: "Clear", exact: true }).click();
  await page.getByText("Cleared in-memory logs").waitFor();
  await showPage(page, "Guide");
  // Otherwise the next wait could find the old list, and prove nothing about a fresh visit.
  await list.waitFor({ state: "detached" });
  await showPage(page, "Logs");
  // The engine may have written a line of its own.
  await filter(" line #");
  await list.getByText("No logs match.").waitFor();
  await log("third", 2);
  expect(await list.locator("p").allTextContents()).toEqual(["third line #1", "third line #2"]);
});
