/*
 * Deals hands at the poker table from scripted signals and forecasts, and reads the texts painted
 * in the scene. A signal is played by the personas, while forecasts from two or more agents on one
 * market bring the agents to the table instead. The last test works with places on the screen, to
 * tell whether the camera or the walker has moved.
 */
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { MAX_AGENTS } from "#model/agents/agentRecord";
import type { ToolCallEvent } from "#model/engine/events";
import { TABLE_MEMBERS } from "#views/poker/cast/tableMembers";
import { seatPosition } from "#views/poker/room/layout";
import { button, configure, isPressed } from "./harness/controls";
import { openLiveView } from "./harness/liveView";
import { test } from "./harness/liveViewTest";
import { makeAgents, makeToolCall } from "./harness/makeAgents";

const quiet: Scenario = { seed: 7, rhythm: false, pastDays: 0 };
const poker = { view: "poker" };
/**
 * Has the form of a real id, 32 bytes in hex. Both forecasts carry it, which puts them on the same
 * market and so in the same hand.
 */
const conditionId = `0x${"a".repeat(64)}`;
const title = "Will the Lakers win tonight?";
/** Of someone seated, in metres. */
const HEAD_HEIGHT = 1.4;

/**
 * The figures come back in the painted texts: 60 as "60¢", 12_400 as "$12K", 12 as "edge 12.0" and
 * 70 as "conf 70%". It is a function so that createdAt is the time of sending and not of loading
 * the module.
 */
function signalling(): Scenario {
  const figures = { priceCents: 60, dollarValue: 12_400, edgePts: 12, confidence: 70 };
  const signal = { id: 90_000_001, source: "whale", ticker: "lakers", title, direction: "yes", traded: true };
  const data = { ...signal, ...figures, createdAt: new Date().toISOString() };
  return { ...quiet, events: [{ name: "signal:new", data }] };
}

/**
 * The fields come last and override the defaults, so a call can differ in agent and fair price
 * while market and mid price stay equal.
 */
function forecasting(fields: Partial<ToolCallEvent>): Scenario {
  const call = { tool: "record_forecast", summary: "Forecast", conditionId, title, midCents: 55, ...fields };
  return { ...quiet, events: [{ name: "mcp:toolCall", data: makeToolCall(call) }] };
}

test("the personas play a signal to the bot's verdict, and celebrate a big win", async ({ start, open }) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  await configure(page, { accountMode: "live" });
  const table = await openLiveView(page, poker);
  expect(await table.read()).toEqual(expect.arrayContaining(["practice", "GREED", "DEALER PELKO"]));
  // No agent has made a forecast yet, so their table can't be chosen, and the button's title gives
  // the count.
  expect(await button(page, "Your agents").isDisabled()).toBe(true);
  expect(await button(page, "Your agents").getAttribute("title")).toMatch(/\(0 so far\)$/);

  app.setScenario(signalling());
  await table.advanceUntil(/^YES @ 60¢$/);
  expect(await table.read(8)).toEqual(
    expect.arrayContaining([
      "🐋 $12K whale  ·  edge 12.0  ·  conf 70%",
      expect.stringMatching(/^THE QUANT: /),
      "4 – 2",
      "BOT CALLS",
      expect.stringMatching(/^♠ #\d BOT CALLS 4–2 · Lakers win$/),
    ]),
  );

  // A scenario replaces the one before it, so the signal is not sent again with the win.
  app.setScenario({ ...quiet, triggers: ["win"] });
  await table.advanceUntil(/^💰 PAYDAY \+\$\d/);
  await table.advanceUntil(/^WON \+\$\d/);
});

test("one forecaster isn't enough for a table; two play their calls against the price", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  const table = await openLiveView(page, poker);

  app.setScenario(forecasting({ agentId: "default", fairCents: 62 }));
  await table.advanceUntil(/^🎯 Heron · Lakers win fair 62¢$/);
  // A persona is still seated: one forecast is announced but doesn't change who plays.
  expect(await table.read()).toContain("GREED");

  // Against the mid price of 55¢, Heron's 62¢ is above and Scout's 48¢ below, so the two disagree.
  // That gives "SPLIT" and the range from 48¢ to 62¢.
  app.setScenario(forecasting({ agentId: "scout", agentName: "Scout", fairCents: 48 }));
  await table.advanceUntil(/^HIGH STAKES · YOUR AGENTS$/);
  const hand = await table.read(10);
  expect(hand).toEqual(
    expect.arrayContaining([
      "Heron · 62¢",
      "Scout · 48¢",
      "> fair 48¢ · mid was 55¢",
      "SPLIT",
      "2 calls · fair 48¢–62¢",
    ]),
  );
  expect(hand).not.toContain("GREED");
});

test("six of twelve agents sit, and hand the table to the personas in the middle of a hand", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { ...quiet, rhythm: true } });
  const page = await open(app);
  await configure(page, { mcpAgents: makeAgents(MAX_AGENTS), mcpEnabled: true });
  const countForecasters = () =>
    page.evaluate(async () => (await window.tavrek.ai.scoreboard(200))?.byAgent.length);
  // More than six forecasters are needed, or the limit of six seats would not be tested. A missing
  // scoreboard yields undefined, which fails the comparison, and the poll tries again.
  await expect.poll(countForecasters, { timeout: 60_000 }).toBeGreaterThan(6);
  // From here on the engine is quiet, so that new calls don't disturb the hand that is looked at.
  app.setScenario(quiet);
  const table = await openLiveView(page, poker);
  await table.advanceUntil(/^> fair \d+¢/);
  expect(await isPressed(page, "Your agents")).toBe(true);
  // A seat's label ends in a price such as "· 62¢", or in a dash when there is none, and both
  // count as seated.
  expect((await table.read()).filter((text) => / · (\d+¢|—)$/.test(text))).toHaveLength(6);

  // The wait above ended on a line of the agents' hand, so the switch falls in the middle of it.
  // Once a persona is painted, no such line may be left.
  await button(page, "Personas").dispatchEvent("click");
  await table.advanceUntil(/^PANIC$/);
  expect((await table.read()).join("\n")).not.toMatch(/^> fair/m);
  expect(await page.evaluate(() => localStorage.getItem("tavrek.council.seats"))).toBe("personas");
});

test("the tour closes in on a hand, a player is followed, and a walker finds the door", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  const table = await openLiveView(page, poker);
  await table.advanceUntil("DEALER PELKO");
  // Taken before the camera moves, as the point that dealerShift measures from, in pixels. A shift
  // of 60 across and 80 down gives 100, which is not yet enough for the checks below.
  const dealer = await table.placeOf("DEALER PELKO");
  /** Infinite once a close-up has left the dealer out. */
  const dealerShift = () =>
    table.placeOf("DEALER PELKO").then(
      ({ x, y }) => Math.hypot(x - dealer.x, y - dealer.y),
      () => Number.POSITIVE_INFINITY,
    );

  await button(page, "Cinematic").dispatchEvent("click");
  app.setScenario(signalling());
  await table.advanceUntil(/^YES @ 60¢$/);
  // Each poll moves the scene on by half a second and then measures, so a close-up that lasts a
  // short while is still caught.
  const shiftSoon = () => table.read(0.5).then(dealerShift);
  await expect.poll(shiftSoon, { interval: 50, timeout: 60_000 }).toBeGreaterThan(100);
  await page.keyboard.press("Escape");
  await expect.poll(() => isPressed(page, "Cinematic")).toBe(false);

  await table.read(3);
  // The seat is looked up by name, so a new seating order doesn't break the click. HEAD_HEIGHT
  // raises the point from the floor to the player.
  await table.clickAt({ ...seatPosition(TABLE_MEMBERS.indexOf("panic")), y: HEAD_HEIGHT });
  const back = button(page, /^Back · following panic/);
  await back.waitFor();
  await table.read(2);
  expect(await dealerShift()).toBeGreaterThan(100);

  await button(page, "Walk").dispatchEvent("click");
  // Walking also ends the following, and the button that leads back goes with it.
  await back.waitFor({ state: "detached" });
  await table.press("a", 2.65);
  await table.press("w", 4);
  // Shows that the first stretch ends short of the door. Without this check, leaving too early
  // would look like success. The durations depend on the room's layout.
  expect(await isPressed(page, "Walk")).toBe(true);
  await table.press("w", 2.5);
  await expect.poll(() => isPressed(page, "Walk")).toBe(false);
});
