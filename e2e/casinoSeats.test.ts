import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { CASINO_SAVE_KEY, type CasinoSave } from "#views/casino/games/casinoSave";
import { type CasinoDriver, openCasino } from "./harness/casino";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

const quiet: Scenario = { seed: 7, rhythm: false };
const BLACKJACK_RESULT = /^(Blackjack!|Bust|Dealer busts|Dealer wins|You win) [+−]\d+$|^Push/;
const ROULETTE_RESULT = /^\d+ (RED|BLACK|GREEN)$/;

function storedSave(page: Page): Promise<CasinoSave> {
  return page.evaluate((key) => JSON.parse(localStorage.getItem(key) ?? "null"), CASINO_SAVE_KEY);
}

/** The chip counter's line. */
const counter = (chips: number) => `${chips.toLocaleString("en-US")} chips`;

function numberIn(texts: string[], line: RegExp): number {
  const [digits = "0"] = texts.find((text) => line.test(text))?.match(/[+−]?[\d,]+/) ?? [];
  return Number(digits.replace("−", "-").replace(",", ""));
}

/** Each game starts with its usual bet. They return what the picture says was won or lost. */
async function playBlackjack(casino: CasinoDriver): Promise<number> {
  await casino.takeSeat("bj0");
  expect(await casino.press("Space")).toContain(counter(975));
  const texts = await casino.advanceUntil(new RegExp(`^strategy: |${BLACKJACK_RESULT.source}`));
  if (!texts.some((text) => BLACKJACK_RESULT.test(text))) await casino.press("Space");
  return numberIn(await casino.advanceUntil(BLACKJACK_RESULT), BLACKJACK_RESULT);
}

async function playRoulette(casino: CasinoDriver, page: Page): Promise<number> {
  await casino.takeSeat("rl");
  // The camera looks at the middle of the felt.
  const canvas = page.locator(".live-view-canvas:not(.is-away)");
  const { x = 0, y = 0, width = 0, height = 0 } = (await canvas.boundingBox()) ?? {};
  await page.mouse.click(x + width / 2, y + height / 2);
  expect(await casino.advance()).toContain("2nd 12 · pays 2:1 · put 25 on it (25 there)");
  await casino.press("Space", 5);
  const number = numberIn(await casino.advanceUntil(ROULETTE_RESULT), ROULETTE_RESULT);
  return number >= 13 && number <= 24 ? 50 : -25;
}

async function playSlot(casino: CasinoDriver): Promise<number> {
  await casino.takeSeat("sl2");
  await casino.press("Space", 2.6);
  return numberIn(await casino.advance(), /^WIN \d/) - 10;
}

test("a hand, a spin, a slot and a drink add up, and chips left on the felt come back", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: quiet }));
  await passOnboarding(page);
  const casino = await openCasino(page);
  await casino.walkIn();

  let net = 0;
  for (const play of [playBlackjack, playSlot, playRoulette]) {
    net += await play(casino, page);
    expect(await casino.press("Escape", 0.6)).toContain(counter(1000 + net));
  }

  await casino.takeSeat("hb0");
  await casino.press("4");
  await casino.press("Enter", 2.6);
  expect(await casino.press("Escape")).toEqual(expect.arrayContaining([counter(980 + net), "COSMOPOLITAN"]));

  await casino.advance(0.6);
  await casino.takeSeat("rl");
  expect(await casino.press("r")).toContain(counter(955 + net));
  await page.getByRole("navigation").getByRole("button", { name: "Dashboard", exact: true }).click();
  await expect.poll(() => page.evaluate(() => window.stageProbe.countContexts())).toBe(0);
  expect(await storedSave(page)).toMatchObject({
    chips: 980 + net,
    stats: { rounds: 3, staked: 60, returned: 60 + net },
  });
});

test("tickets outlast a reload and settle, and the cashier refills whoever lost all", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  await passOnboarding(page);
  let casino = await openCasino(page);
  await casino.walkIn();
  await casino.takeSeat("sbW");
  await casino.advanceUntil(/^MARKETS 1–/);
  for (const key of "- - 1 Enter 2 = = = = = = = Enter".split(" ")) await casino.press(key);
  expect(await casino.advance()).toEqual(expect.arrayContaining(["0 chips", "2 open tickets"]));

  const { tickets } = await storedSave(page);
  expect(tickets).toMatchObject([
    { side: "yes", stake: 5 },
    { side: "no", stake: 995 },
  ]);
  const [{ conditionId, title, label, priceCents }] = tickets as [(typeof tickets)[number]];
  const paid = Math.floor(500 / priceCents);
  const market = { conditionId, title, status: "closed", resolvedOutcome: "yes", sources: {}, unknowns: [] };
  app.setScenario({ ...quiet, methods: { terminalMarket: { reply: { market } } } });
  casino = await openCasino(page);
  await casino.walkIn();
  await expect.poll(async () => (await storedSave(page)).chips, { timeout: 30_000 }).toBe(paid);
  expect(await casino.advance(0.5)).toEqual(
    expect.arrayContaining([`🎫 ticket won: ${label} · +${paid} chips`, counter(paid)]),
  );

  await casino.takeSeat("cgA");
  await casino.press("r");
  expect(await casino.press("r")).toEqual(
    expect.arrayContaining([counter(1000), "The cage tops up stacks under 50"]),
  );
  expect(await storedSave(page)).toMatchObject({
    chips: 1000,
    refills: 1,
    tickets: [{ status: "won" }, { status: "lost" }],
  });
});
