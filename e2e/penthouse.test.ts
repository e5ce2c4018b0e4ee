import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Scenario } from "#engine/protocol/scenario";
import { MAX_AGENTS } from "#model/agents/agentRecord";
import type { ToolCallEvent } from "#model/engine/events";
import { button, configure, isPressed } from "./harness/controls";
import { makeAgents, makeToolCall } from "./harness/makeAgents";
import { placeOf, read, watch } from "./harness/stageProbe";
import { test } from "./harness/test";
import { holdKey, openHeldScene, prepareLiveView, watchUntil } from "./harness/watchScene";

const quiet: Scenario = { seed: 7, rhythm: false, pastDays: 0 };
/** Where the calls screen of a desk and that of the wall write a tool's name. */
const TOOL_X = { desk: 70, wall: 270 };

const calling = (fields: Partial<ToolCallEvent>): Scenario => ({
  ...quiet,
  events: [{ name: "mcp:toolCall", data: makeToolCall(fields) }],
});

/** From then on the scene's time passes only when the test says so. */
async function openPenthouse(page: Page): Promise<void> {
  await prepareLiveView(page, "penthouse");
  await openHeldScene(page);
}

test("without agents the built-in one sleeps at its desk, and wakes as the client that calls through it", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  await openPenthouse(page);
  expect(await read(page, 5)).toEqual(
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
  await watchUntil(page, /^⛔ refused: Too big$/);
  const painted = await watch(page, 5);
  const toolXs = painted.filter(({ text }) => text === "place_order").map(({ x }) => x);
  expect(new Set(toolXs)).toEqual(new Set([TOOL_X.desk, TOOL_X.wall]));
  expect(painted.map(({ text }) => text)).toEqual(
    expect.arrayContaining(["Heron · PAPER", "refused: Too big · BUY 900", "1 refused"]),
  );
  expect(await read(page, 3)).not.toEqual(expect.arrayContaining(["AGENTS OFF"]));
});

test("an agent's forecast reaches its record, its live order waits on the wall, and a win is a payday", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  await openPenthouse(page);
  const mcpAgents = makeAgents(2).map((agent) =>
    agent.id === "agent1" ? { ...agent, mode: "live" as const } : agent,
  );
  await configure(page, { mcpAgents, mcpEnabled: true, mcpTradeMode: "live", accountMode: "live" });
  await watchUntil(page, /Agent 1 · ● LIVE$/);

  app.setScenario({ ...quiet, triggers: ["approval"] });
  const [, fair, mid] = /^fair (\S+) vs (\S+)/.exec(await watchUntil(page, /^fair \S+ vs /)) ?? [];
  await watchUntil(page, /^🛎 needs you · /);
  // Only the scoreboard brings this note, and its next poll is a minute away.
  await watchUntil(page, /^\d+ settled$/);
  const recordRows = (await watch(page, 3.5)).filter(({ text }) => text === `${fair} / ${mid}`);
  expect(new Set(recordRows.map(({ y }) => y)).size).toBe(1);

  app.setScenario({ ...quiet, triggers: ["approval", "win"] });
  await watchUntil(page, /^PAYDAY!$/);
  await watchUntil(page, /^🏆 PAYDAY \+\$\d/);
});

test("among twelve desks one is followed, the tour cuts to a caller, and a walker leans in and leaves", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: quiet });
  const page = await open(app);
  await openPenthouse(page);
  const mcpAgents = makeAgents(MAX_AGENTS).map((agent, index) => ({
    ...agent,
    name: `Agent ${index}`,
    emoji: "🦊",
  }));
  await configure(page, { mcpAgents, mcpEnabled: true });
  await watchUntil(page, /^12 desks$/);
  const tagOf = (index: number) => `🦊 Agent ${index} · PAPER`;
  await read(page, 2);
  expect(await read(page)).toEqual(expect.arrayContaining(mcpAgents.map((_, index) => tagOf(index))));

  const tag = await placeOf(page, tagOf(6));
  await page.mouse.click(tag.x + 30, tag.y + 40);
  await button(page, /^Back · following agent 6's desk/).waitFor();
  expect(await read(page)).not.toContain(tagOf(6));

  await button(page, "Cinematic").dispatchEvent("click");
  app.setScenario(calling({ agentId: "agent3", summary: "Read the rain market" }));
  await watchUntil(page, /^🔎 Read the rain market$/);
  expect(await read(page)).not.toContain(tagOf(3));

  await button(page, "Walk").dispatchEvent("click");
  await watchUntil(page, /^walk into the elevator to leave$/);
  expect(await isPressed(page, "Cinematic")).toBe(false);
  await holdKey(page, "KeyW", 1.8);
  expect(await read(page)).toContain("E · lean in at Agent 9's desk");
  await holdKey(page, "KeyE", 0.7);
  expect(await read(page)).toContain("E or step away · stand up");
  await page.keyboard.press("Escape");
  expect(await read(page)).toContain("E · lean in at Agent 9's desk");
  await holdKey(page, "KeyS", 3);
  await expect.poll(() => isPressed(page, "Walk")).toBe(false);
});
