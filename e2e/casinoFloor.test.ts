/*
 * Feeds the engine's events to the casino floor and waits for the lines that its figures say.
 * Signals, positions, tool calls and script output are put in through setScenario, and the driver
 * moves the scene on until a text shows up. watchFloor comes first in each test, so that old
 * trades are loaded and whatever is staged later stems from the test.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { CASINO_SAVE_KEY } from "#views/casino/games/casinoSave";
import { type CasinoDriver, openCasino } from "./harness/casino";
import { test } from "./harness/liveViewTest";

/**
 * Spread into each later scenario, so that these settings hold while events and replies change.
 */
const quiet: Scenario = { seed: 7, rhythm: false };
/**
 * The floor shortens this title to "Lakers win", which the expected lines below rely on.
 */
const market = { ticker: "lakers", title: "Will the Lakers win tonight?", direction: "yes" };
const toolCall = { kind: "call", client: "scout", outcome: "ok" };

/** A bubble stays up for longer than this. */
const STEP_SEC = 1;

/** Once the history has been read, none of which may be staged. */
async function watchFloor(page: Page): Promise<CasinoDriver> {
  await page.evaluate(() => window.tavrek.config.update({ accountMode: "live" }));
  const casino = await openCasino(page);
  await casino.advanceUntil(/^[+−]?\$\d/);
  await page.getByText("no signals yet").waitFor({ state: "detached" });
  await page.getByText("no trades yet").waitFor({ state: "detached" });
  // Three more seconds without a signal, order, alarm or win show that loaded history isn't played
  // out as news.
  expect((await casino.advance(3)).filter((text) => /^(🐋|📈|🚨|💰 \+)/u.test(text))).toEqual([]);
  return casino;
}

test("a signal, its order and its win pass from room to room", async ({ start, open }) => {
  const app = await start({ scenario: quiet });
  const casino = await watchFloor(await open(app));
  const createdAt = new Date().toISOString();
  const signal = { ...market, id: 90_000_001, source: "whale", dollarValue: 12_400, traded: true, createdAt };
  // Reports one position in its successive states under the same id. The list reply and the event
  // carry the same data, so the page gets one story whichever it reads.
  const report = (fields: object) => {
    const position = { ...market, id: 90_000_002, signalSource: "whale", filledContracts: 30, createdAt };
    const data = { ...position, avgFillPriceCents: 60, status: "filled", resolved: false, ...fields };
    app.setScenario({
      ...quiet,
      methods: { positions: { reply: [data] } },
      events: [{ name: "position:update", data }],
    });
  };

  app.setScenario({
    ...quiet,
    methods: { signals: { reply: [signal] } },
    events: [{ name: "signal:new", data: signal }],
  });
  // The value of 12,400 is shown in thousands, cut to $12K.
  await casino.advanceUntil("🐋 $12K YES on Lakers win!", STEP_SEC);
  await casino.advanceUntil("WHALE → desk", STEP_SEC);

  report({});
  await casino.advanceUntil(/^(BOT (BUY|filled) 30×.* @60¢|🎲 Lakers win YES → POLYMARKET)$/, STEP_SEC);

  // The numbers fit together: 30 contracts at 60 cents cost $18 and pay $30 when right, which
  // leaves $12.
  report({ resolved: true, resolvedAt: new Date().toISOString(), outcomeCorrect: 1, pnlUsd: 12 });
  await casino.advanceUntil("💰 +$12.00 · Lakers win", STEP_SEC);
  // A win of this size must not set off the big celebration that the next test expects.
  expect(await casino.advanceUntil("+$12.00 💰", STEP_SEC)).not.toContain("PAYDAY!");
});

test("a loss in the engine's books calls the risk officer, and a big win is a payday", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const casino = await watchFloor(await open(app));

  app.setScenario({ ...quiet, triggers: ["loss"] });
  // The engine picks the amount and the market, so a pattern is needed. The minus is the
  // typographic sign, not a hyphen.
  await casino.advanceUntil(/^🚨 −\$\d+\.\d\d · /, STEP_SEC);
  await casino.advanceUntil(/^(settled against us ·|logged it:|lost the stake ·) −\$/, STEP_SEC);

  app.setScenario({ ...quiet, triggers: ["loss", "win"] });
  expect(await casino.advanceUntil("PAYDAY! 💰💰💰", STEP_SEC)).toContain("PAYDAY!");
  await casino.advanceUntil(/^\+\$\d+\.\d\d BIG WIN 💰$/, STEP_SEC);
});

test("an agent plays between its tool calls, and its refusal and a script's line are read out", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  const casino = await watchFloor(page);
  await casino.advanceUntil(/Default · 1\.0K$/);

  const search = { ...toolCall, tool: "search_markets", summary: "searched for Lakers" };
  const refusal = {
    ...toolCall,
    tool: "place_order",
    summary: "buy 900 YES",
    outcome: "refused",
    reason: "Over the per-order cap.",
  };
  app.setScenario({ ...quiet, events: [search, refusal].map((data) => ({ name: "mcp:toolCall", data })) });
  const texts = await casino.advanceUntil("🔎 searched for Lakers", STEP_SEC);
  expect(texts).toEqual(
    expect.arrayContaining(["1 agent on the floor", expect.stringMatching(/^scout · \d/)]),
  );
  // The reason loses its capital and its full stop when it is read out.
  await casino.advanceUntil("⛔ refused: over the per-order cap", STEP_SEC);

  app.setScenario({
    ...quiet,
    events: [
      { name: "script:log", data: { id: "gone", lines: ["edge 4¢ on BTC"] } },
      { name: "mcp:order", data: { mode: "action", message: "saved script Fade" } },
      { name: "mcp:order", data: { mode: "action", message: "Autopilot run finished" } },
    ],
  });
  // The waits follow the order in which the lines appear, not the order sent: Autopilot's line
  // comes before the saved script. Each wait moves time on, so a line looked for too late would be
  // gone.
  await casino.advanceUntil("📜 edge 4¢ on BTC");
  await casino.advanceUntil("🤖 Autopilot run finished");
  expect(await casino.advanceUntil("🤖 agent saved script Fade", STEP_SEC)).toContain("1 update");

  // A loss at a slot machine often passes in silence, but shows on the tag.
  await casino.advanceUntil(/^(🃏|🎡|🎰) .* (push|[+−]\d.*)$|^scout · \d{3}$/u, 2);
  // Leaving the page comes before reading the storage, so that the stacks have been saved.
  await page.getByRole("navigation").getByRole("button", { name: "Dashboard" }).click();
  const stacks = await page.evaluate(
    (key) => JSON.parse(localStorage.getItem(key) ?? "{}").agents,
    CASINO_SAVE_KEY,
  );
  // One stack for Default and one for scout, the two names seen on the tags.
  expect(Object.keys(stacks)).toHaveLength(2);
});
