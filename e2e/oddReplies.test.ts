import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { MethodOverride, Scenario } from "#engine/protocol/scenario";
import { pageTable } from "#pages/pageTable";
import { TRAY_PATH, test } from "./harness/test";

const WALK_TIMEOUT_MS = 180_000;

const engines: { name: string; replies?: MethodOverride }[] = [
  { name: "is stopped" },
  { name: "answers errors", replies: { error: "The exchange is closed." } },
  { name: "answers null", replies: { reply: null } },
  { name: "answers {}", replies: { reply: {} } },
  { name: "refuses with a record", replies: { reply: { ok: false, message: { code: 7 } } } },
  { name: "sends null for every figure", replies: { figures: "null" } },
  { name: "leaves out every figure", replies: { figures: "absent" } },
];

test.for(engines)(
  "every page stands when the engine $name",
  { timeout: WALK_TIMEOUT_MS },
  async ({ replies }, { start, open }) => {
    const app = await start({ scenario: { pastDays: 5, rhythm: false } });
    await prepareAccount(await open(app, TRAY_PATH));
    const page = await open(app);
    await openHeldMarket(page);

    app.setScenario({ rhythm: false, otherMethods: replies });
    await stopEngine(page);
    if (replies) await startEngine(page);

    const faults: string[] = [];
    for (const { title } of Object.values(pageTable)) {
      await showPage(page, title);
      faults.push(...(await findFaults(page, title)));
      for (const tab of await page.getByRole("main").getByRole("tab").allInnerTexts()) {
        await page.getByRole("main").getByRole("tab", { name: tab }).first().click();
        faults.push(...(await findFaults(page, `${title}, ${tab}`)));
      }
    }
    expect(faults).toEqual([]);
  },
);

/** What a user does on the way to a reply; `check` looks at the window as it is then. */
type Visit = (page: Page, check: () => Promise<void>) => Promise<void>;

const visits = {
  async dashboard(page, check) {
    await showPage(page, "Dashboard");
    await check();
    await page.getByTitle("Open your shareable stats card").click();
    await check();
    await page.keyboard.press("Escape");
  },
  async modeDialog(page, check) {
    await page
      .getByRole("button", { name: /^(Paper|Live)$/ })
      .first()
      .click();
    const dialog = page.getByRole("dialog");
    await dialog.waitFor();
    for (const button of await dialog.getByRole("button", { name: /^Test wallet/ }).all())
      await button.click();
    await check();
    await dialog
      .getByRole("button", { name: /^(Cancel|Close|Stay on Paper)$/ })
      .first()
      .click();
  },
  async search(page, check) {
    await showPage(page, "Discover");
    await page.getByPlaceholder(/Search markets/).fill("bank");
    await page.getByRole("heading", { name: /^Search:/ }).waitFor();
    await page.keyboard.press("Control+k");
    await page.getByRole("combobox").fill("bank");
    await page.getByText("Searching…").waitFor({ state: "detached" });
    await check();
    await page.keyboard.press("Escape");
  },
  async walletTest(page, check) {
    await showPage(page, "Wallet");
    await page.getByRole("button", { name: "Test", exact: true }).click();
    await check();
  },
  async track(page, check) {
    await showPage(page, "Track");
    await check();
    await page.getByRole("tab", { name: "Paper" }).click();
    await page.getByRole("button", { name: "Reconcile fills" }).click();
    await check();
  },
  async market(page, check) {
    await showPage(page, "Market");
    await check();
  },
  async order(page, check) {
    await showPage(page, "Market");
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
  const portfolios = (change: (portfolio: typeof wallet | typeof paper) => object) => ({
    terminalPortfolio: { reply: { ...wallet, ...change(wallet) } },
    terminalPaperPortfolio: { reply: { ...paper, ...change(paper) } },
  });
  const refusal = { reply: { ok: false, message: { code: 7 } } };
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
    await openHeldMarket(page);
    const oddReplies = await listOddReplies(page);
    await page.evaluate(
      (accountMode) =>
        window.tavrek.config.update({ accountMode, terminalPaperMode: accountMode === "paper" }),
      accountMode,
    );

    const faults: string[] = [];
    for (const [name, methods, places] of oddReplies) {
      app.setScenario({ rhythm: false, methods });
      await showPage(page, "About");
      await stopEngine(page);
      await startEngine(page);
      for (const visit of places) {
        await visit(
          page,
          async () => void faults.push(...(await findFaults(page, `${name}, ${visit.name}`))),
        );
      }
    }
    expect(faults).toEqual([]);
  },
);

/** Past the onboarding, with every page in the navigation. */
async function prepareAccount(page: Page): Promise<void> {
  await waitForEngine(page, "running");
  await page.evaluate(async () => {
    const { app, state } = window.tavrek;
    await state.acceptDisclaimer();
    await app.markOnboardingSeen();
    await state.setUiMode("advanced");
  });
}

/** Buys a market on paper and opens it; Market shows it again whenever it is visited. */
async function openHeldMarket(page: Page): Promise<void> {
  const title = await page.evaluate(async () => {
    const { terminal } = window.tavrek;
    const { rows } = await terminal.discover({ column: "volume", limit: 100, filters: {} });
    const market = rows.find(({ ask }) => typeof ask === "number" && ask > 30 && ask < 70);
    if (!market) throw new Error("There is no market to buy.");
    const { conditionId, title } = market;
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
    return title;
  });
  await showPage(page, "Track");
  await page.getByRole("tab", { name: "Paper" }).click();
  await page.getByRole("row").filter({ hasText: title }).first().getByRole("button").first().click();
  await page.getByRole("heading", { level: 1, name: title }).waitFor();
}

async function showPage(page: Page, title: string): Promise<void> {
  await page.getByRole("navigation").getByRole("button", { name: title, exact: true }).click();
}

async function stopEngine(page: Page): Promise<void> {
  await page.evaluate(() => window.tavrek.backend.stop());
  await waitForEngine(page, "stopped");
}

async function startEngine(page: Page): Promise<void> {
  await page.evaluate(() => window.tavrek.backend.start());
  await waitForEngine(page, "running");
}

async function waitForEngine(page: Page, status: string): Promise<void> {
  const readStatus = () => page.evaluate(async () => (await window.tavrek.backend.info()).status);
  await expect.poll(readStatus, { timeout: 20_000 }).toBe(status);
}

/** Waits until the window has come to rest, then lists what no user may see: in its text, tooltips and labels. */
async function findFaults(page: Page, place: string): Promise<string[]> {
  const faults = await page.evaluate(async () => {
    const { body } = document;
    const listSpinners = () =>
      [...body.querySelectorAll(".tavrek-loading:has(.is-busy)")].map(
        ({ parentElement }) => `still spinning: ${parentElement?.parentElement?.textContent.slice(0, 60)}`,
      );
    for (let before = "", round = 0; round < 50; round++) {
      await new Promise((resolve) => setTimeout(resolve, 120));
      const isLoading = !body.querySelector("main h1") || listSpinners().length > 0;
      if (!isLoading && body.textContent === before) break;
      before = body.textContent;
    }
    const attributes = [...body.querySelectorAll("[title], [aria-label], [placeholder]")].flatMap((element) =>
      ["title", "aria-label", "placeholder"].map((name) => element.getAttribute(name) ?? ""),
    );
    const fault =
      /crashed|could not be shown|\bundefined\b|NaN|Infinity|\bnull\b|Invalid Date|\[object Object\]/;
    const texts = [...body.querySelectorAll("*:not(script, style)")].flatMap(({ childNodes }) =>
      [...childNodes].map((node) => (node instanceof Text ? node.data : "")),
    );
    return [...listSpinners(), ...[...texts, ...attributes].filter((text) => fault.test(text))];
  });
  return [...new Set(faults)].map((fault) => `${place}: ${fault}`);
}
