/*
 * Spoils one reply at a time and visits just the places where that reply shows, once in paper and
 * once in live mode. Sound replies are first taken from the running engine, then copied with a
 * single thing changed, so that a fault can be traced to that change. For each of them the engine
 * restarts with the reply in place, and the visits call back whenever the window is worth a look.
 * Faults are gathered under the names of the reply and the visit, and compared at the end.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { TRAY_PATH, test } from "./harness/test";
import {
  findFaults,
  openHeldMarket,
  openPage,
  prepareAccount,
  skipMotion,
  startEngine,
  stopEngine,
  WALK_TIMEOUT_MS,
} from "./harness/walkPages";

/** What a user does on the way to a reply; `check` looks at the window as it is then. */
type Visit = (page: Page, check: () => Promise<void>) => Promise<void>;

/**
 * The keys are also the functions' names, which end up in the fault messages. With satisfies, each
 * visit can still be picked by its own key.
 */
const visits = {
  async dashboard(page, check) {
    await openPage(page, "Dashboard");
    await check();
    // The second look has the stats card open; Escape then clears the way for the next visit.
    await page.getByTitle("Open your shareable stats card").click();
    await check();
    await page.keyboard.press("Escape");
  },
  async modeDialog(page, check) {
    // The button is named after the current mode, so the pattern serves both runs.
    await page
      .getByRole("button", { name: /^(Paper|Live)$/ })
      .first()
      .click();
    const dialog = page.getByRole("dialog");
    await dialog.waitFor();
    // There may be no such button, in which case all() gives an empty list and the loop does
    // nothing.
    for (const button of await dialog.getByRole("button", { name: /^Test wallet/ }).all())
      await button.click();
    await check();
    await dialog
      .getByRole("button", { name: /^(Cancel|Close|Stay on Paper)$/ })
      .first()
      .click();
  },
  async search(page, check) {
    await openPage(page, "Discover");
    await page.getByPlaceholder(/Search markets/).fill("bank");
    await page.getByRole("heading", { name: /^Search:/ }).waitFor();
    // The same query runs in the palette on top of the results, so one look covers both lists.
    await page.keyboard.press("Control+k");
    await page.getByRole("combobox").fill("bank");
    // The look has to wait for the reply, or it would find only the palette's waiting text.
    await page.getByText("Searching…").waitFor({ state: "detached" });
    await check();
    await page.keyboard.press("Escape");
  },
  async walletTest(page, check) {
    await openPage(page, "Wallet");
    await page.getByRole("button", { name: "Test", exact: true }).click();
    await check();
  },
  async track(page, check) {
    await openPage(page, "Track");
    await check();
    await page.getByRole("tab", { name: "Paper" }).click();
    await page.getByRole("button", { name: "Reconcile fills" }).click();
    await check();
  },
  async market(page, check) {
    await openPage(page, "Market");
    await check();
  },
  async order(page, check) {
    await openPage(page, "Market");
    // The look after Review meets the preview's reply, the one after Confirm that of placing the
    // order. An odd preview must therefore still let the user confirm.
    await page.getByLabel("Price (probability ¢)").fill("20");
    await page.getByLabel("Size (contracts)").fill("10");
    await page.getByRole("button", { name: /^Review / }).click();
    await check();
    await page.getByRole("button", { name: /^Confirm/ }).click();
    await check();
  },
} satisfies Record<string, Visit>;

/** Sound replies with one thing wrong, and where each of them shows. */
async function listOddReplies(page: Page): Promise<[name: string, Scenario["methods"], Visit[]][]> {
  // Must run before any reply is spoiled, as these answers are the sound originals that the rows
  // below copy.
  const { listing, wallet, paper, market, preview } = await page.evaluate(async () => {
    const { terminal } = window.tavrek;
    const paper = await terminal.paperPortfolio();
    const conditionId = paper.positions[0]?.conditionId ?? "";
    const order = { conditionId, side: "yes", action: "buy", orderType: "GTC", confirmUsd: 0 } as const;
    return {
      listing: await terminal.search({ query: "bank", limit: 3 }),
      wallet: await terminal.portfolio(),
      paper,
      market: (await terminal.market(conditionId)).market,
      preview: await terminal.preview({ ...order, priceCents: 20, size: 10, paper: true }),
    };
  });
  const { dashboard, modeDialog, search, walletTest, track, order } = visits;
  // Changes the wallet's and the paper portfolio alike, so the odd reply turns up whichever of
  // them a page asks for. The change is spread last and wins: positions set to undefined replaces
  // the real list.
  const portfolios = (change: (portfolio: typeof wallet | typeof paper) => object) => ({
    terminalPortfolio: { reply: { ...wallet, ...change(wallet) } },
    terminalPaperPortfolio: { reply: { ...paper, ...change(paper) } },
  });
  // The message is a record where a text would be expected, which a page can't simply print. Live
  // and paper orders share it.
  const refusal = { reply: { ok: false, message: { code: 7 } } };
  // A name, the replies by method, and the visits that meet them. In the search row the null comes
  // before the real rows, so a list that stumbles over it shows none of them.
  return [
    ["positions null", { positions: { reply: null } }, [dashboard, modeDialog]],
    ["signals {}", { signals: { reply: {} } }, [dashboard]],
    ["signals without figures", { signals: { figures: "absent" } }, [dashboard]],
    ["win rate null", { account: { figures: "null" } }, [dashboard, modeDialog]],
    ["scanner win rate null", { scannerStats: { figures: "null" } }, [dashboard]],
    ["a search row null", { terminalSearch: { reply: { rows: [null, ...listing.rows] } } }, [search]],
    ["issues null", { testCredentials: { reply: { ready: true, issues: null } } }, [walletTest, modeDialog]],
    ["no positions", portfolios(() => ({ positions: undefined })), [track, visits.market, modeDialog]],
    [
      "a position's sources null",
      portfolios(({ positions }) => ({ positions: positions.map((held) => ({ ...held, sources: null })) })),
      [track, visits.market],
    ],
    [
      "a market's sources null",
      { terminalMarket: { reply: { market: { ...market, sources: null } } } },
      [visits.market],
    ],
    ["the book alone fails", { terminalBook: { error: "No book." } }, [visits.market]],
    ["no market", { terminalMarket: { reply: { market: null } } }, [visits.market]],
    [
      "warnings null",
      { terminalPreview: { reply: { ...preview, paper: undefined, warnings: null } } },
      [order],
    ],
    ["a message is a record", { terminalPlace: refusal, terminalPaperPlace: refusal }, [order]],
    ["a note is a record", { terminalReconcile: { reply: { note: { code: 7 } } } }, [track]],
    ["a reconcile without counts", { terminalReconcile: { figures: "absent" } }, [track]],
  ];
}

test.for(["paper", "live"] as const)(
  "pages, dialogs and the palette stand one odd reply at a time, in %s",
  { timeout: WALK_TIMEOUT_MS },
  async (accountMode, { start, open }) => {
    const app = await start({ scenario: { pastDays: 5, rhythm: false } });
    await prepareAccount(await open(app, TRAY_PATH));
    const page = await open(app);
    await skipMotion(page);
    await openHeldMarket(page);
    const oddReplies = await listOddReplies(page);
    // Both settings change together, so that the account and the terminal are in the same mode. It
    // happens after the sound replies are taken, which include a paper preview in either run.
    await page.evaluate(
      (accountMode) =>
        window.tavrek.config.update({ accountMode, terminalPaperMode: accountMode === "paper" }),
      accountMode,
    );

    const faults: string[] = [];
    for (const [name, methods, places] of oddReplies) {
      app.setScenario({ rhythm: false, methods });
      // The engine restarts while the window is on About, so the visits that open a page come to
      // it with the new reply already in force.
      await openPage(page, "About");
      await stopEngine(page);
      await startEngine(page);
      // The order counts: the mode dialog opens on whatever page the visit before it has left.
      for (const visit of places) {
        // The void drops the count that push returns, since a check promises nothing. A visit with
        // two looks reports both under one label, such as no market, market.
        await visit(
          page,
          async () => void faults.push(...(await findFaults(page, `${name}, ${visit.name}`))),
        );
      }
    }
    expect(faults).toEqual([]);
  },
);
