/*
 * Plays the casino's games from their seats and checks that the chips add up on the counter and in
 * the saved state. Each play function takes a seat, bets and returns its gain or loss as the
 * picture tells it, and the first test adds these up against the counter. The second buys market
 * tickets, opens the casino again to have them settled, and closes the page with chips still on
 * the felt.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { CASINO_SAVE_KEY, type CasinoSave } from "#views/casino/games/casinoSave";
import { FELT_HEIGHT } from "#views/casino/plan/measures";
import { rouletteCells } from "#views/casino/seats/rouletteCells";
import { type CasinoDriver, openCasino } from "./harness/casino";
import { test } from "./harness/liveViewTest";

const quiet: Scenario = { seed: 7, rhythm: false };
const BLACKJACK_RESULT = /^(Blackjack!|Bust|Dealer busts|Dealer wins|You win) [+−]\d+$|^Push/;
const ROULETTE_RESULT = /^\d+ (RED|BLACK|GREEN)$/;

function storedSave(page: Page): Promise<CasinoSave> {
  return page.evaluate((key) => JSON.parse(localStorage.getItem(key) ?? "null"), CASINO_SAVE_KEY);
}

/** The chip counter's line. */
const counter = (chips: number) => `${chips.toLocaleString("en-US")} chips`;

/**
 * Reads the first number in the first text that fits: "Bust −25" gives -25, and "Push" without a
 * number gives 0. Number can't read the typographic minus, hence the replacement.
 */
function numberIn(texts: string[], line: RegExp): number {
  const [digits = "0"] = texts.find((text) => line.test(text))?.match(/[+−]?[\d,]+/) ?? [];
  return Number(digits.replace("−", "-").replace(",", ""));
}

/** Each game starts with its usual bet. They return what the picture says was won or lost. */
async function playBlackjack(casino: CasinoDriver): Promise<number> {
  await casino.takeSeat("bj0");
  // The usual bet of 25 leaves the 1,000 chips at 975 as soon as the hand is dealt.
  expect(await casino.press("Space")).toContain(counter(975));
  const texts = await casino.advanceUntil(new RegExp(`^strategy: |${BLACKJACK_RESULT.source}`));
  // A hand can be over with the deal; if it isn't, another Space brings it to its end.
  if (!texts.some((text) => BLACKJACK_RESULT.test(text))) await casino.press("Space");
  return numberIn(await casino.advanceUntil(BLACKJACK_RESULT), BLACKJACK_RESULT);
}

async function playRoulette(casino: CasinoDriver): Promise<number> {
  await casino.takeSeat("rl");
  const { x = 0, z = 0 } = rouletteCells.get("d2") ?? {};
  await casino.clickAt({ x, y: FELT_HEIGHT, z });
  expect(await casino.advance()).toContain("2nd 12 · pays 2:1 · put 25 on it (25 there)");
  // An agent's own spin may have to end first.
  await expect
    .poll(() => casino.press("Space", 1), { timeout: 30_000 })
    .toContain("No more bets: the ball is rolling");
  const number = numberIn(await casino.advanceUntil(ROULETTE_RESULT, 1), ROULETTE_RESULT);
  // The second dozen is 13 to 24 and pays 2:1, so 25 chips win 50 or are lost.
  return number >= 13 && number <= 24 ? 50 : -25;
}

async function playSlot(casino: CasinoDriver): Promise<number> {
  await casino.takeSeat("sl2");
  await casino.press("Space", 2.6);
  // A spin costs 10: "WIN 30" makes 20, and no such line makes 0 - 10 = -10.
  return numberIn(await casino.advance(), /^WIN \d/) - 10;
}

test("a hand, a spin, a slot and a drink add up, and chips left on the felt come back", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: quiet }));
  const casino = await openCasino(page);
  await casino.walkIn();

  let net = 0;
  for (const play of [playBlackjack, playSlot, playRoulette]) {
    net += await play(casino);
    // Checked after each game, so a wrong sum points to the game that caused it.
    expect(await casino.press("Escape", 0.6)).toContain(counter(1000 + net));
  }

  await casino.takeSeat("hb0");
  await casino.press("4");
  await casino.press("Enter", 2.6);
  // The drink costs 20 chips, so the counter falls from 1000 to 980, plus the net of the games.
  expect(await casino.press("Escape")).toEqual(expect.arrayContaining([counter(980 + net), "COSMOPOLITAN"]));

  await casino.advance(0.6);
  await casino.takeSeat("rl");
  // The E that took the seat is still held, and must not bet on even.
  await page.evaluate(() =>
    document.body.dispatchEvent(
      new KeyboardEvent("keydown", { code: "KeyE", key: "e", repeat: true, bubbles: true }),
    ),
  );
  // One bet of 25 is down: 980 - 25 = 955. A second bet from the held key would make it less.
  expect(await casino.press("r")).toContain(counter(955 + net));
  await page.getByRole("navigation").getByRole("button", { name: "Dashboard", exact: true }).click();
  // The casino has to be torn down before the save is read, since the chips on the felt go back on
  // leaving.
  await expect.poll(() => page.evaluate(() => window.stageProbe.countContexts())).toBe(0);
  // The abandoned bet is returned and counts as no round. Staked are 25 + 10 + 25 = 60; the drink
  // isn't part of it.
  expect(await storedSave(page)).toMatchObject({
    chips: 980 + net,
    stats: { rounds: 3, staked: 60, returned: 60 + net },
  });
});

test("tickets outlast a reload and settle, and the cashier refills whoever lost all", async ({
  start,
  open,
}) => {
  const market = {
    conditionId: "derby",
    title: "Owls vs. Foxes",
    outcomes: ["Owls", "Foxes"],
    ask: 40,
    bid: 38,
  };
  const methods = {
    terminalDiscover: { reply: { rows: [market] } },
    terminalMarket: { reply: { market } },
  };
  const app = await start({ scenario: { ...quiet, methods } });
  const page = await open(app);
  let casino = await openCasino(page);
  await casino.walkIn();
  await casino.takeSeat("sbW");
  await casino.advanceUntil(/^MARKETS 1–/);
  // The minus keys bring the first stake down to 5, and the equals keys raise the second to the
  // remaining 995, which leaves 0 chips.
  for (const key of "- - 1 Enter 2 = = = = = = = Enter".split(" ")) await casino.press(key);
  expect(await casino.advance()).toEqual(expect.arrayContaining(["0 chips", "2 open tickets"]));

  const resolved = { ...market, status: "closed", resolvedOutcome: "yes" };
  app.setScenario({ ...quiet, methods: { terminalMarket: { reply: { market: resolved } } } });
  casino = await openCasino(page);
  await casino.walkIn();
  // The first outcome won: 5 chips at 40 cents pay 5 / 0.40 = 12.5, rounded down to 12.
  await expect.poll(async () => (await storedSave(page)).chips, { timeout: 30_000 }).toBe(12);
  expect(await casino.advance(0.5)).toEqual(
    expect.arrayContaining(["🎫 ticket won: Owls · +12 chips", "🎫 ticket lost: Foxes", counter(12)]),
  );

  await casino.takeSeat("cgA");
  expect(await casino.press("r")).toContain(counter(1000));
  // A second press with a full purse must do nothing; the single refill in the save below proves
  // it.
  await casino.press("r");

  // A window that closes writes the save once more, with the chips from the felt.
  await casino.press("Escape", 0.6);
  await casino.takeSeat("rl");
  await casino.press("r");
  // With the old save gone, whatever is found after the reload was written while the page closed.
  await page.evaluate((key) => localStorage.removeItem(key), CASINO_SAVE_KEY);
  await page.reload();
  // The price of 62 for the second outcome is 100 minus the bid of 38.
  expect(await storedSave(page)).toMatchObject({
    chips: 1000,
    refills: 1,
    tickets: [
      { stake: 5, priceCents: 40, status: "won" },
      { stake: 995, priceCents: 62, status: "lost" },
    ],
  });
});
