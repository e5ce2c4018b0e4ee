/*
 * Plays scenarios to the penthouse view and reads back the texts that its scene paints. Each test
 * opens the view on a quiet engine, then configures agents or sets a new scenario, and advances
 * the scene until a text shows that the change has arrived. The checks after such a wait rely on
 * that moment, so the order of the steps matters.
 */
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { MAX_AGENTS } from "#model/agents/agentRecord";
import type { ToolCallEvent } from "#model/engine/events";
import { DESK_HEIGHT } from "#views/penthouse/layout";
import { placeDesks } from "#views/penthouse/rules/deskPlaces";
import { button, configure, isPressed } from "./harness/controls";
import { openLiveView } from "./harness/liveView";
import { test } from "./harness/liveViewTest";
import { makeAgents, makeToolCall } from "./harness/makeAgents";

const quiet: Scenario = { seed: 7, rhythm: false, pastDays: 0 };
const penthouse = { view: "penthouse" };

/**
 * Fields left out are filled in by makeToolCall, so a test names just those that it checks.
 */
const calling = (fields: Partial<ToolCallEvent>): Scenario => ({
  ...quiet,
  events: [{ name: "mcp:toolCall", data: makeToolCall(fields) }],
});

test("without agents the built-in one sleeps at its desk, and wakes as the client that calls through it", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  const office = await openLiveView(page, penthouse);
  // The texts pile up over the polls: the four expected ones need not be painted at the same
  // moment, and the set drops repeats.
  const shown = new Set<string>();
  const watchOn = async () => {
    for (const text of await office.read(1)) shown.add(text);
    return [...shown];
  };
  // The desk is awake until the engine has said that no run of Autopilot is in progress.
  await expect
    .poll(watchOn)
    .toEqual(
      expect.arrayContaining([
        expect.stringMatching(/Default · 💤$/),
        "AGENTS OFF",
        "1 desk",
        "Quiet floor — no agent has called yet",
      ]),
    );

  await configure(page, { mcpEnabled: true });
  app.setScenario(
    calling({ tool: "place_order", outcome: "refused", summary: "BUY 900", reason: "Too big" }),
  );
  await office.advanceUntil(/^⛔ refused: Too big$/);
  const painted = await office.watch(5);
  // On the desk's screen and on the wall, which lay out their lists differently.
  const toolXs = painted.filter(({ text }) => text === "place_order").map(({ x }) => x);
  // A repaint in the same place adds nothing to the set, so two values mean two places. A missing
  // list would give 1.
  expect(new Set(toolXs).size).toBe(2);
  expect(painted.map(({ text }) => text)).toEqual(
    expect.arrayContaining(["Heron · PAPER", "refused: Too big · BUY 900", "1 refused"]),
  );
  // Read anew, because what was painted before the call may still have said that agents are off.
  expect(await office.read(3)).not.toEqual(expect.arrayContaining(["AGENTS OFF"]));
});

test("an agent's forecast reaches its record, its live order waits on the wall, and a win is a payday", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  const office = await openLiveView(page, penthouse);
  const mcpAgents = makeAgents(2).map((agent) =>
    agent.id === "agent1" ? { ...agent, mode: "live" as const } : agent,
  );
  await configure(page, { mcpAgents, mcpEnabled: true, mcpTradeMode: "live", accountMode: "live" });
  await office.advanceUntil(/Agent 1 · ● LIVE$/);

  app.setScenario({ ...quiet, triggers: ["approval"] });
  const forecast = (await office.advanceUntil(/^fair \S+ vs /)).join("\n");
  // With a line such as "fair 62¢ vs 55¢" this takes "62¢" and "55¢", and the record is then
  // searched for "62¢ / 55¢". The m flag lets ^ match at each of the joined lines.
  const [, fair, mid] = /^fair (\S+) vs (\S+)/m.exec(forecast) ?? [];
  await office.advanceUntil(/^🛎 needs you · /);
  // Only the scoreboard brings this note, and its next poll is a minute away.
  await office.advanceUntil(/^\d+ settled$/);
  // Several paints of the row may be caught while watching, but they must share one height: a
  // second y would mean that the forecast was recorded twice, and none that it is missing.
  const recordRows = (await office.watch(3.5)).filter(({ text }) => text === `${fair} / ${mid}`);
  expect(new Set(recordRows.map(({ y }) => y)).size).toBe(1);

  app.setScenario({ ...quiet, triggers: ["approval", "win"] });
  await office.advanceUntil(/^PAYDAY!$/);
  await office.advanceUntil(/^🏆 PAYDAY \+\$\d/);
});

test("among twelve desks one is followed, the tour cuts to a caller, and a walker leans in and leaves", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  const office = await openLiveView(page, penthouse);
  const mcpAgents = makeAgents(MAX_AGENTS).map((agent, index) => ({
    ...agent,
    name: `Agent ${index}`,
    emoji: "🦊",
  }));
  await configure(page, { mcpAgents, mcpEnabled: true });
  await office.advanceUntil(/^12 desks$/);
  const tagOf = (index: number) => `🦊 Agent ${index} · PAPER`;
  await office.read(2);
  expect(await office.read()).toEqual(expect.arrayContaining(mcpAgents.map((_, index) => tagOf(index))));

  // The desks are in the order of the agents, so index 6 is the desk under tagOf(6). The place is
  // on the floor, and DESK_HEIGHT lifts the click to the desk.
  const { x = 0, z = 0 } = placeDesks(MAX_AGENTS)[6] ?? {};
  await office.clickAt({ x, y: DESK_HEIGHT, z });
  await button(page, /^Back · following agent 6's desk/).waitFor();
  expect(await office.read()).not.toContain(tagOf(6));

  // dispatchEvent skips Playwright's checks for a visible, steady and uncovered button, which a
  // plain click would wait for.
  await button(page, "Cinematic").dispatchEvent("click");
  app.setScenario(calling({ agentId: "agent3", summary: "Read the rain market" }));
  await office.advanceUntil(/^🔎 Read the rain market$/);
  expect(await office.read()).not.toContain(tagOf(3));

  await button(page, "Walk").dispatchEvent("click");
  await office.advanceUntil(/^walk into the elevator to leave$/);
  // Walking has taken the camera over, so the tour must be off without a click on its own button.
  expect(await isPressed(page, "Cinematic")).toBe(false);
  // The durations here fit the room's layout: 1.8 has to end within reach of Agent 9's desk, and
  // the 3 backwards has to end in the elevator, which switches Walk off. Moving desks or changing
  // the walking speed means new numbers.
  await office.press("KeyW", 1.8);
  expect(await office.read()).toContain("E · lean in at Agent 9's desk");
  await office.press("KeyE", 0.7);
  expect(await office.read()).toContain("E or step away · stand up");
  // Escape ends the leaning but not the walk: the offer to lean in is back, and the next key still
  // moves the walker.
  await page.keyboard.press("Escape");
  expect(await office.read()).toContain("E · lean in at Agent 9's desk");
  await office.press("KeyS", 3);
  await expect.poll(() => isPressed(page, "Walk")).toBe(false);
});
